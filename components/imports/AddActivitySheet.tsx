import FileUp from 'lucide-react-native/icons/file-up';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { MenuRow } from '@/components/ui/MenuRow';
import { handleUpload } from '@/lib/imports/fileUploads';
import { loadStravaLink } from '@/lib/imports/stravaLink';
import { stravaSync } from '@/lib/imports/stravaSync';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';

interface Props {
  isOpen: boolean;
  onClose: () => void;
}

/** Lets the user add activities from files or from Strava. */
export function AddActivitySheet({ isOpen, onClose }: Props) {
  const { value: strava } = useLoad('strava', loadStravaLink, { reloadOnFocus: () => true });
  const choose = (start: () => Promise<void>) => () => {
    onClose();
    void start();
  };
  return (
    <BottomSheet visible={isOpen} onClose={onClose} title="Add Activity">
      <MenuRow
        Icon={FileUp}
        label="Upload activity files"
        text="Import GPX, FIT, TCX, or ZIP files from your device"
        onPress={choose(handleUpload)}
      />
      {strava?.connected && (
        <MenuRow
          Icon={RefreshCw}
          colour={colours.strava}
          label="Sync Strava"
          text="Import your latest Strava activities"
          onPress={choose(stravaSync.handleStravaSync)}
        />
      )}
      {strava?.available && !strava.connected && (
        <MenuRow
          Icon={RefreshCw}
          label="Connect Strava"
          spoken="Connect Strava in settings first"
          text="Connect Strava in Settings first"
          onPress={choose(() =>
            dialog.tell('Strava not connected', 'Connect Strava in Settings → Connected Apps.'),
          )}
        />
      )}
    </BottomSheet>
  );
}
