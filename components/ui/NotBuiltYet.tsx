import { useRouter } from 'expo-router';
import Hammer from 'lucide-react-native/icons/hammer';
import { useState } from 'react';
import { signOut as endSession } from '@/lib/session/signOut';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { Button } from './Button';
import { FullScreenNotice } from './FullScreenNotice';
import { TopoBackground } from './TopoBackground';

/** Stands in for a screen that a later version brings. */
export function NotBuiltYet() {
  const router = useRouter();
  const [canGoBack] = useState(() => router.canGoBack());
  // The screens that have this button are among those that are missing.
  const signOut = useAction(endSession, {
    failure: { title: 'Could not sign out', message: 'Please try again.' },
  });
  return (
    <FullScreenNotice
      backdrop={<TopoBackground />}
      icon={<Hammer size={28} color={colours.muted} strokeWidth={1.8} />}
      title="Not built yet"
      message="This screen comes with a later version of Scarrowden."
    >
      {canGoBack && <Button label="Go back" onPress={() => router.back()} />}
      <Button kind="quiet" label="Sign out" disabled={signOut.isBusy} onPress={signOut.run} />
    </FullScreenNotice>
  );
}
