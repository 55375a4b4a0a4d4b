import { LoginForm } from './LoginForm';
import { SessionCheck } from './SessionCheck';
import { useSessionCheck } from './useSessionCheck';

interface Props {
  /** The route to open after the sign-in: where the user was going when the app asked them to sign in. */
  returnRoute: string | null;
}

export function LoginScreen({ returnRoute }: Props) {
  const isChecking = useSessionCheck(returnRoute);
  return isChecking ? <SessionCheck /> : <LoginForm returnRoute={returnRoute} />;
}
