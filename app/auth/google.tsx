import { useLocalSearchParams } from 'expo-router';
import { lazyScreen } from '@/components/navigation/lazyScreen';

const GoogleAuthCallbackScreen = lazyScreen(
  async () => (await import('@/components/session/GoogleAuthCallbackScreen')).GoogleAuthCallbackScreen,
);

// A link may repeat a parameter.
const firstParam = (value: string | string[] | undefined) => [value].flat()[0] ?? '';

export default function GoogleAuthCallbackRoute() {
  const { code, error } = useLocalSearchParams<{ code?: string; error?: string }>();
  return <GoogleAuthCallbackScreen code={firstParam(code)} error={firstParam(error)} />;
}
