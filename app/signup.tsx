import { useLocalSearchParams } from 'expo-router';
import { lazyScreen } from '@/components/navigation/lazyScreen';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';

const SignupScreen = lazyScreen(async () => (await import('@/components/session/SignupScreen')).SignupScreen);

export default function SignupRoute() {
  const { returnTo } = useLocalSearchParams();
  return <SignupScreen returnRoute={normaliseAuthReturnRoute(returnTo)} />;
}
