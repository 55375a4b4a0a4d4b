import LogOut from 'lucide-react-native/icons/log-out';
import { MenuRow } from '@/components/ui/MenuRow';
import { signOut } from '@/lib/session/signOut';
import { useAction } from '@/lib/ui/useAction';

/** The state of `SignOutRow`, so that the sheet around it can stay open until the sign-out ends. */
export function useSignOut() {
  return useAction(signOut, { failure: { title: 'Could not sign out', message: 'Please try again.' } });
}

/** The last row of a menu. */
export const SignOutRow = ({ leaving }: { leaving: ReturnType<typeof useSignOut> }) => (
  <MenuRow
    isDanger
    Icon={LogOut}
    label={leaving.isBusy ? 'Signing out…' : 'Sign Out'}
    spoken="Sign out"
    isBusy={leaving.isBusy}
    onPress={leaving.run}
  />
);
