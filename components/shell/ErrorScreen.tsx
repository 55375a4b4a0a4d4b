import type { ErrorBoundaryProps } from 'expo-router';
import { Button } from '@/components/ui/Button';
import { FullScreenNotice } from '@/components/ui/FullScreenNotice';
import { signOut } from '@/lib/session/signOut';

/** Takes the place of any screen that fails while it is being drawn. */
export function ErrorScreen({ retry }: ErrorBoundaryProps) {
  // When the session can't be ended the screen stays, and the button can be pressed again.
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
