import EyeOff from 'lucide-react-native/icons/eye-off';
import Link from 'lucide-react-native/icons/link';
import Pencil from 'lucide-react-native/icons/pencil';
import Scissors from 'lucide-react-native/icons/scissors';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import UserPlus from 'lucide-react-native/icons/user-plus';
import { View } from 'react-native';
import { useMoveToBin } from '@/components/activities/useMoveToBin';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { MenuRow } from '@/components/ui/MenuRow';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { activityPath, highlight, togglePrivate } from '@/lib/activities/requests';
import { shareLink } from '@/lib/activities/sharing';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';

interface Props {
  activity: ActivityCardItem;
  onClose: () => void;
  /** For a private activity, which has no public link. */
  onSendPrivately: () => void;
  onStitch: () => void;
}

const TRY_AGAIN = 'Please check your connection and try again.';

/** The menu that owners have on their cards. Render it only while it is open. */
export function OwnerMenu({ activity, onClose, onSendPrivately, onStitch }: Props) {
  const { id, name, isPrivate, hasGpx } = activity;
  const session = useSession();
  const privacy = useAction(togglePrivate, { failure: { title: 'Privacy not updated', message: TRY_AGAIN } });
  const star = useAction(
    async () => {
      await highlight(id);
      void dialog.tell('Done', 'Activity highlight status updated.');
    },
    { failure: { title: 'Highlight not updated', message: TRY_AGAIN } },
  );
  const link = useAction(() => shareLink(id, name), {
    failure: { title: 'Could not open sharing', message: 'Please try again.', overridesErrorMessage: true },
  });
  const bin = useMoveToBin(id, {
    title: 'Move Activity to Bin',
    message: 'This activity will move to Recently Deleted, where you can restore it for 7 days.',
    failure: { title: 'Activity not deleted', message: TRY_AGAIN },
  });
  const then = (action: () => unknown) => () => {
    onClose();
    void action();
  };
  return (
    <BottomSheet visible title={name} titleLines={1} closeLabel="Close activity menu" onClose={onClose}>
      <View>
        <MenuRow
          Icon={Pencil}
          label="Edit"
          onPress={then(() => navigation.push(activityPath(id, '/edit')))}
        />
        <MenuRow
          Icon={Link}
          label={isPrivate ? 'Share privately' : 'Share link'}
          onPress={then(isPrivate ? onSendPrivately : link.run)}
        />
        <MenuRow
          Icon={EyeOff}
          label={isPrivate ? 'Make Public' : 'Hide (Private)'}
          onPress={then(() => privacy.run(activity))}
        />
        <MenuRow Icon={Star} colour={colours.warning} label="Add to Highlights" onPress={then(star.run)} />
        <MenuRow
          Icon={UserPlus}
          label="Add Participant"
          onPress={then(() => navigation.push(activityPath(id, '/add-participant')))}
        />
        {session?.role === 'admin' && hasGpx && (
          <MenuRow Icon={Scissors} colour={colours.blue} label="Stitch Activity" onPress={then(onStitch)} />
        )}
        <MenuRow Icon={Trash} isDanger label="Delete" onPress={then(bin.run)} />
      </View>
    </BottomSheet>
  );
}
