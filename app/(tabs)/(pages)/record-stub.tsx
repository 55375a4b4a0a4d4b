import { Redirect } from 'expo-router';

export default function RecordStubRoute() {
  return <Redirect href="/(tabs)/record" />;
}
