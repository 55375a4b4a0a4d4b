import { useLocalSearchParams } from 'expo-router';
import { LoginScreen } from '@/components/session/LoginScreen';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';

export default function LoginRoute() {
  const { returnTo } = useLocalSearchParams();
  return <LoginScreen returnRoute={normaliseAuthReturnRoute(returnTo)} />;
}
