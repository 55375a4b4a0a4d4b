import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import MapPin from 'lucide-react-native/icons/map-pin';
import RouteIcon from 'lucide-react-native/icons/route';
import UserPlus from 'lucide-react-native/icons/user-plus';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { avatarColor } from '@/components/people/avatarColor';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { TapArea } from '@/components/ui/TapArea';
import { Text } from '@/components/ui/Text';
import { followFromList, useFollowStatus } from '@/lib/community/follows';
import type { WalkerCard } from '@/lib/community/walkers';
import { withOpacity } from '@/lib/ui/colour';
import { formatCount, nounFor } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { navigation } from '@/platform/navigation';

/** A walker in the search results or suggestions. Tapping the card opens their profile. */
export function UserCard({ user }: { user: WalkerCard }) {
  const { id, name, image, location, bio, followerCount, routeCount, isSecondDegree } = user;
  const [newCount, setNewCount] = useState<number>();
  const open = () => navigation.push(`/profile/${encodeURIComponent(id)}`);
  return (
    // Not a button, because it contains the Follow button. Screen readers use the name's link instead.
    <TapArea onPress={open} style={styles.card}>
      <Avatar image={image} name={name} size={52} colour={avatarColor(id)} />
      <View style={styles.texts}>
        <View style={[styles.line, styles.wraps]}>
          <Press role="link" aria-label={`Open ${name}'s profile`} onPress={open} style={styles.name}>
            <Text numberOfLines={2} look="name">
              {name}
            </Text>
          </Press>
          {isSecondDegree && (
            <Text numberOfLines={1} style={styles.mutual}>
              MUTUAL
            </Text>
          )}
        </View>
        {!!location && (
          <View style={styles.line}>
            <MapPin size={12} color={colours.muted} />
            <Text numberOfLines={1} style={styles.small}>
              {location}
            </Text>
          </View>
        )}
        {!!bio && (
          <Text numberOfLines={2} style={styles.bio}>
            {bio}
          </Text>
        )}
        <View style={styles.figures}>
          <Figure Icon={Users} count={newCount ?? followerCount} noun="follower" />
          <Figure Icon={RouteIcon} count={routeCount} noun="route" />
        </View>
      </View>
      <FollowControl user={user} onFollowed={setNewCount} />
    </TapArea>
  );
}

const Figure = ({ Icon, count, noun }: { Icon: LucideIcon; count: number; noun: string }) => (
  <View style={styles.line}>
    <Icon size={12} color={colours.muted} />
    <Text style={styles.small}>
      <Text style={styles.count}>{formatCount(count)}</Text> {nounFor(count, noun)}
    </Text>
  </View>
);

interface FollowProps {
  user: WalkerCard;
  onFollowed: (followerCount: number | undefined) => void;
}

function FollowControl({ user: { id, name, followStatus }, onFollowed }: FollowProps) {
  const status = useFollowStatus(id, followStatus);
  const follow = useAction(async () => onFollowed(await followFromList(id)), {
    failure: { title: 'Could not update follow', message: 'Please try again.' },
  });
  if (!status) {
    return (
      <Button
        size="small"
        Icon={UserPlus}
        label="Follow"
        spoken={`Follow ${name}`}
        onPress={follow.run}
        style={styles.follow}
      />
    );
  }
  return (
    <View style={styles.chip}>
      <Check size={13} color={colours.leaf} />
      <Text style={styles.chipText}>{status === 'accepted' ? 'Following' : 'Requested'}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    // With large text on a small phone, the button moves below the name, which would otherwise be cut off.
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 12,
    padding: 12,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 120, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  wraps: { flexWrap: 'wrap' },
  name: { flexShrink: 1 },
  mutual: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: 'hidden',
    color: colours.sky,
    backgroundColor: withOpacity(colours.sky, 0.14),
    fontSize: 10,
    fontWeight: '800',
  },
  small: { flexShrink: 1, color: colours.muted, fontSize: 13 },
  count: { color: colours.soft, fontWeight: '600' },
  bio: { color: colours.soft, fontSize: 13, lineHeight: 18 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, marginTop: 2 },
  follow: { alignSelf: 'center', paddingHorizontal: 12 },
  chip: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderRadius: 12,
    backgroundColor: withOpacity(colours.leaf, 0.1),
  },
  chipText: { color: colours.leaf, fontSize: 13, fontWeight: '700' },
});
