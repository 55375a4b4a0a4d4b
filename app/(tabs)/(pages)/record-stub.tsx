import { Redirect } from 'expo-router';

export default function RecordStub() {
  return <Redirect href="/(tabs)/record" />;
}
