import Award from 'lucide-react-native/icons/award';
import BookMarked from 'lucide-react-native/icons/book-marked';
import ImageIcon from 'lucide-react-native/icons/image';
import Pencil from 'lucide-react-native/icons/pencil';
import Trophy from 'lucide-react-native/icons/trophy';
import User from 'lucide-react-native/icons/user';
import Zap from 'lucide-react-native/icons/zap';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { type FollowKind, FollowListModal } from '@/components/people/FollowListModal';
import { useAppTheme } from '@/components/ui/AppTheme';
import { Press } from '@/components/ui/Press';
import type { AccountSummary } from '@/lib/account/summary';
import { textColourOn } from '@/lib/ui/colour';
import { countWithNoun, formatCount, formatDate, nounFor } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ProfileCard } from './ProfileCard';
import { ProfileQuickActions } from './ProfileQuickActions';

const openFromHere = (route: string) => () => navigation.push(`${route}?from=mytrails`);

const ACTIONS = [
  { label: 'Summits', Icon: Trophy, onPress: openFromHere('/account/hills') },
  { label: 'Challenges', Icon: Award, onPress: () => navigation.push('/challenges') },
  { label: 'GPX', Icon: BookMarked, onPress: openFromHere('/account/gpx') },
  { label: 'Stats', Icon: Zap, onPress: openFromHere('/account/activity') },
  { label: 'Memories', Icon: ImageIcon, onPress: openFromHere('/account/memories') },
];

interface Props {
  summary: AccountSummary;
  /** On the profile page, the card shows more text, but no buttons: the page has them. */
  isProfilePage?: boolean;
}

/** The user's own profile card, above their trails or on their profile page. */
export function OwnProfileCard({ summary: { profile, counters }, isProfilePage = false }: Props) {
  const { accent, accentBorder } = useAppTheme();
  const badgeColour = isProfilePage ? colours.action : accent;
  const [people, setPeople] = useState<FollowKind | null>(null);
  const since = formatDate(profile.memberSince, 'YYYY');
  const { totalDistKm, uniqueHillsCount, followerCount, followingCount } = counters;
  return (
    <ProfileCard
      name={profile.name}
      image={profile.image}
      record={profile}
      Icon={User}
      location={profile.location || 'United Kingdom'}
      bio={profile.bio}
      {...(isProfilePage && { bioLines: 4, note: since ? `Member since ${since}` : undefined })}
      badge={
        <Press
          aria-label="Edit profile"
          hitSlop={9}
          onPress={() => navigation.push('/settings')}
          style={[styles.edit, { backgroundColor: badgeColour }]}
        >
          <Pencil size={13} color={textColourOn(badgeColour)} />
        </Press>
      }
      figures={[
        { label: 'KM', value: formatCount(totalDistKm) },
        { label: nounFor(uniqueHillsCount, 'Hill'), value: formatCount(uniqueHillsCount) },
        {
          label: nounFor(followerCount, 'Follower'),
          value: formatCount(followerCount),
          spoken: countWithNoun(followerCount, 'follower'),
          onPress: () => setPeople('followers'),
        },
        {
          label: 'Following',
          value: formatCount(followingCount),
          spoken: `${followingCount} following`,
          onPress: () => setPeople('following'),
        },
      ]}
    >
      {!isProfilePage && <ProfileQuickActions actions={ACTIONS} accent={accent} borderColor={accentBorder} />}
      <FollowListModal kind={people} onClose={() => setPeople(null)} />
    </ProfileCard>
  );
}

const styles = StyleSheet.create({
  edit: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
  },
});
