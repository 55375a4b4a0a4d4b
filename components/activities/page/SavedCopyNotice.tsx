import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { View } from 'react-native';
import { Notice } from '@/components/ui/Notice';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';

interface Props {
  /** The page shows the phone's saved copy. */
  isSaved: boolean;
  /** Why the last load failed. */
  error: unknown;
}

export function SavedCopyNotice({ isSaved, error }: Props) {
  const session = useSession();
  // After a failed refresh, only a signed-in user has a saved copy: the phone keeps none for visitors.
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
