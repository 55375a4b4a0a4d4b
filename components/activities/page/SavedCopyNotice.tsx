import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { Notice } from '@/components/ui/Notice';
import { colours } from '@/lib/ui/theme';

interface Props {
  /** The page shows the phone's own copy. */
  isSaved: boolean;
  error: unknown;
}

export function SavedCopyNotice({ isSaved, error }: Props) {
  if (!isSaved) return null;
  return error ? (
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
  );
}
