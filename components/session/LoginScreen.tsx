import { LoginForm } from './LoginForm';
import { SessionLoading } from './SessionLoading';
import { useRedirectIfSignedIn } from './useRedirectIfSignedIn';

interface Props {
  /** The route to open after the sign-in: where the user was going when the app asked them to sign in. */
  returnRoute: string | null;
}

export function LoginScreen({ returnRoute }: Props) {
  const isChecking = useRedirectIfSignedIn(returnRoute);
  return isChecking ? <SessionLoading /> : <LoginForm returnRoute={returnRoute} />;
}
