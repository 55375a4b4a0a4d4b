import { LoginForm } from './LoginForm';
import { SessionCheck } from './SessionCheck';
import { useSessionCheck } from './useSessionCheck';

interface Props {
  /** Where the walker was going when the app asked who they are. */
  returnRoute: string | null;
}

export function LoginScreen({ returnRoute }: Props) {
  const isChecking = useSessionCheck(returnRoute);
  return isChecking ? <SessionCheck /> : <LoginForm returnRoute={returnRoute} />;
}
