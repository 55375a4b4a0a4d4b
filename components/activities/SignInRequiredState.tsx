import LogIn from 'lucide-react-native/icons/log-in';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';

interface Props {
  title: string;
  message: string;
  onSignIn: () => void;
}

/** Shown in place of a screen that needs a signed-in user. */
export const SignInRequiredState = ({ title, message, onSignIn }: Props) => (
  <EmptyState
    Icon={ShieldCheck}
    title={title}
    text={message}
    button={<Button Icon={LogIn} label="Sign in to continue" onPress={onSignIn} />}
  />
);
