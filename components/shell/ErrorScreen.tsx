import type { ErrorBoundaryProps } from 'expo-router';
import { Button } from '@/components/ui/Button';
import { FullScreenNotice } from '@/components/ui/FullScreenNotice';
import { signOut } from '@/lib/session/signOut';

/** Replaces a screen that throws an error while it is rendered. */
export function ErrorScreen({ retry }: ErrorBoundaryProps) {
  // If signing out fails, this screen stays, and the user can press the button again.
  const returnToSignIn = () =>
    retry()
      .then(signOut, signOut)
      .catch(() => {});
  return (
    <FullScreenNotice
      title="Scarrowden hit a rough patch"
      message="Your saved activities are safe. Try this screen again, or return to sign in and continue from there."
      cardBorder="rgba(239,68,68,0.3)"
    >
      <Button label="Try again" spoken="Try this screen again" onPress={() => void retry()} />
      <Button kind="quiet" label="Return to sign in" onPress={() => void returnToSignIn()} />
    </FullScreenNotice>
  );
}
