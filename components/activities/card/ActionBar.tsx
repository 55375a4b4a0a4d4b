import type { LucideIcon } from 'lucide-react-native';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Heart from 'lucide-react-native/icons/heart';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Share from 'lucide-react-native/icons/share-2';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { toggleLike, toggleSaved } from '@/lib/activities/requests';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

const LONG_PRESS_MS = 400;
const TRY_AGAIN = 'Please check your connection and try again.';

interface Props {
  activity: ActivityCardItem;
  onLikers: () => void;
  onComments: () => void;
  onShare: () => void;
}

export function ActionBar({ activity, onLikers, onComments, onShare }: Props) {
  const { name, isLiked, isSaved, likeCount } = activity;
  const session = useSession();
  const like = useAction(toggleLike, { failure: { title: 'Like not updated', message: TRY_AGAIN } });
  const save = useAction(toggleSaved, { failure: { title: 'Save not updated', message: TRY_AGAIN } });
  return (
    <View style={styles.bar}>
      <Action
        Icon={Heart}
        label={`${isLiked ? 'Unlike' : 'Like'} ${name}`}
        hint="Long press to see who liked this activity"
        text={likeCount > 0 ? String(likeCount) : undefined}
        isOn={isLiked}
        colour={colours.error}
        isBusy={like.isBusy}
        onPress={() => session && like.run(activity)}
        onLongPress={() => likeCount > 0 && onLikers()}
      />
      <Action Icon={MessageCircle} label={`Comment on ${name}`} onPress={onComments} />
      <Action
        Icon={Bookmark}
        label={isSaved ? `Remove ${name} from saved activities` : `Save ${name}`}
        isOn={isSaved}
        colour={colours.blue}
        isBusy={save.isBusy}
        onPress={() => session && save.run(activity)}
      />
      <View style={styles.spacer} />
      <Action Icon={Share} label={`Share ${name}`} text="Share" onPress={onShare} />
    </View>
  );
}

interface ActionProps {
  Icon: LucideIcon;
  label: string;
  hint?: string;
  text?: string;
  /** For buttons that are on or off, such as Like and Save. */
  isOn?: boolean;
  /** The colour while the button is on. The icon is then filled, too. */
  colour?: string;
  isBusy?: boolean;
  onPress: () => void;
  onLongPress?: () => void;
}

function Action({ Icon, label, hint, text, isOn, isBusy, onPress, onLongPress, ...props }: ActionProps) {
  const colour = isOn ? props.colour : undefined;
  return (
    <Press
      aria-label={label}
      accessibilityHint={hint}
      aria-pressed={isOn}
      aria-busy={isBusy}
      disabled={isBusy}
      delayLongPress={LONG_PRESS_MS}
      onPress={onPress}
      onLongPress={onLongPress}
      style={styles.action}
    >
      <Icon size={20} color={colour ?? colours.muted} fill={colour ?? 'none'} />
      {text && <Text style={[styles.text, isOn && { color: colour }]}>{text}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    // Wider than the gap between an icon and its number, so that these two belong together.
    gap: 16,
    marginHorizontal: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: CHARCOAL_BORDER,
  },
  action: {
    minWidth: 44,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
  },
  text: { color: colours.muted, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
  spacer: { flex: 1 },
});
