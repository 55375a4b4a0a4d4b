import type { LucideIcon } from 'lucide-react-native';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Pencil from 'lucide-react-native/icons/pencil';
import Scissors from 'lucide-react-native/icons/scissors';
import Send from 'lucide-react-native/icons/send';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { StitchModal } from '@/components/activities/StitchModal';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { ActivityDetail } from '@/lib/activities/activityDetail';
import { activityPath } from '@/lib/activities/requests';
import { publicLink } from '@/lib/activities/sharing';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { navigation } from '@/platform/navigation';
import { share } from '@/platform/share';
import { useIsAdmin } from './useIsAdmin';

interface Props {
  activity: ActivityDetail;
  onSend: () => void;
  onComments: () => void;
}

export function ActionRow({ activity, onSend, onComments }: Props) {
  const { id, name, isOwner, isPrivate, completed, hasGpx } = activity;
  const session = useSession();
  const isAdmin = useIsAdmin();
  const [stitchVisible, setStitchVisible] = useState(false);
  const leave = useRunWhenFocused();
  // Visitors have no friends here to send it to, so they share it with other apps.
  const shareOutside = useAction(() => share.text({ title: name, message: name, url: publicLink(id) }), {
    failure: { title: 'Could not open sharing', message: 'Please try again.', overridesErrorMessage: true },
  });
  return (
    <View style={styles.row}>
      {(isOwner || !isPrivate) && (
        <Action Icon={Send} label="Send" onPress={session ? onSend : shareOutside.run} />
      )}
      <Action Icon={MessageCircle} label="Comments" onPress={onComments} />
      {isOwner && (
        <Action
          Icon={Pencil}
          label={completed ? 'Edit Activity' : 'Edit Route'}
          onPress={() => navigation.push(activityPath(id, '/edit'))}
        />
      )}
      {isOwner && isAdmin && hasGpx && (
        <Action Icon={Scissors} label="Stitch" onPress={() => setStitchVisible(true)} />
      )}
      {stitchVisible && (
        <StitchModal
          routeId={id}
          onClose={() => setStitchVisible(false)}
          onSuccess={() => leave(() => navigation.backTo('/(tabs)/mytrails'))}
        />
      )}
    </View>
  );
}

function Action({ Icon, label, onPress }: { Icon: LucideIcon; label: string; onPress: () => void }) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.action}>
      <Icon size={19} color={colours.leaf} />
      <Text numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.label}>
        {label}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  action: {
    flex: 1,
    minHeight: 58,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    paddingHorizontal: 4,
    paddingVertical: 9,
    borderRadius: 14,
    backgroundColor: CHARCOAL_CARD,
  },
  label: { color: colours.soft, fontSize: 13, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
});
