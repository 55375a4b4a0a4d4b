import BookOpen from 'lucide-react-native/icons/book-open';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Lock from 'lucide-react-native/icons/lock';
import Scissors from 'lucide-react-native/icons/scissors';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BADGE_ICONS } from '@/components/activities/badgeIcons';
import { StravaMark } from '@/components/activities/StravaMark';
import { Avatar } from '@/components/people/Avatar';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityOrigin, cardBadge } from '@/lib/activities/cardContent';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { formatActivityDateLabel } from '@/lib/activities/labels';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { navigation } from '@/platform/navigation';

interface Props {
  activity: ActivityCardItem;
  colour: string;
  onMenu: () => void;
}

/** The top of a card: the user, the date, the type, and where the activity came from. */
export function CardHeader({ activity, colour, onMenu }: Props) {
  const { user, startTime, createdAt, isPrivate, isOwner, name } = activity;
  const session = useSession();
  const { badge, isJournal } = cardBadge(activity);
  const BadgeIcon = badge && BADGE_ICONS[badge.key];
  const origin = activityOrigin(activity);
  const date = useUpToDate(() => formatActivityDateLabel(startTime || createdAt));

  function openProfile() {
    const isMe = session?.userId === user?.id;
    navigation.push(isMe ? '/(tabs)/mytrails' : `/profile/${encodeURIComponent(user?.id ?? '')}`);
  }

  return (
    <View style={styles.header}>
      <Press
        aria-label={`View ${user?.name ?? 'member'} profile`}
        disabled={!user?.id}
        onPress={openProfile}
        style={styles.person}
      >
        <Avatar image={user?.image} name={user?.name ?? 'Explorer'} colour={colour} />
        <View style={styles.texts}>
          <Text numberOfLines={1} look="item">
            {user?.name ?? 'Explorer'}
          </Text>
          <View style={styles.tags}>
            <Text style={styles.tag}>{date}</Text>
            {BadgeIcon && <Tag icon={<BadgeIcon size={12} color={badge.color} />} label={badge.label} />}
            {isJournal && (
              <>
                <Text aria-hidden style={styles.tag}>
                  /
                </Text>
                <Tag icon={<BookOpen size={12} color={colours.violet} />} label="Journal" />
              </>
            )}
            {origin === 'stitched' && (
              <Tag icon={<Scissors size={12} color={colours.muted} />} label="Stitched" />
            )}
            {origin === 'strava' && <Tag icon={<StravaMark />} label="Strava" colour={colours.strava} />}
            {isPrivate && <Tag icon={<Lock size={12} color={colours.muted} />} label="Private" />}
          </View>
        </View>
      </Press>
      {isOwner && <IconButton Icon={EllipsisVertical} label={`More options for ${name}`} onPress={onMenu} />}
    </View>
  );
}

function Tag({ icon, label, colour }: { icon: ReactNode; label: string; colour?: string }) {
  return (
    <View style={styles.tagBox}>
      {icon}
      <Text style={[styles.tag, colour !== undefined && { color: colour }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingLeft: 14,
    paddingTop: 12,
    paddingRight: 4,
  },
  person: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 11, opacity: 1 },
  texts: { flex: 1, gap: 2 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10, rowGap: 2 },
  tagBox: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  tag: { color: colours.muted, fontSize: 12.5, lineHeight: 17 },
});
