import { useLocalSearchParams } from 'expo-router';
import { lazyScreen } from '@/components/navigation/lazyScreen';
import { firstParam } from '@/lib/navigation/params';

const GoogleAuthCallbackScreen = lazyScreen(
  async () => (await import('@/components/session/GoogleAuthCallbackScreen')).GoogleAuthCallbackScreen,
);

export default function GoogleAuthCallbackRoute() {
  const { code, error } = useLocalSearchParams();
  return <GoogleAuthCallbackScreen code={firstParam(code)} error={firstParam(error)} />;
}
