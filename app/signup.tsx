import { useLocalSearchParams } from 'expo-router';
import { SignupScreen } from '@/components/session/SignupScreen';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';

export default function SignupRoute() {
  const { returnTo } = useLocalSearchParams();
  return <SignupScreen returnRoute={normaliseAuthReturnRoute(returnTo)} />;
}
