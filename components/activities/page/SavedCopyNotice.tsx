import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { View } from 'react-native';
import { Notice } from '@/components/ui/Notice';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';

interface Props {
  /** The page shows what an earlier visit has left. */
  isSaved: boolean;
  /** Why there is nothing newer. */
  error: unknown;
}

export function SavedCopyNotice({ isSaved, error }: Props) {
  const session = useSession();
  // The phone keeps what a member has seen, so that a failed refresh leaves them with its copy.
  if (!isSaved && !(error && session)) return null;
  const spoken = error
    ? 'Offline. Showing the saved copy of this activity.'
    : 'Showing the saved copy while Scarrowden checks for updates.';
  return (
    <View accessible aria-live="polite" aria-label={spoken}>
      {error ? (
        <Notice
          Icon={WifiOff}
          title="Available offline"
          text="Showing the activity already saved on this device."
        />
      ) : (
        <Notice
          Icon={RefreshCw}
          colour={colours.muted}
          title="Saved copy ready"
          text="Checking for the latest activity details…"
        />
      )}
    </View>
  );
}
