import { useNavigation } from 'expo-router';
import Activity from 'lucide-react-native/icons/activity';
import Award from 'lucide-react-native/icons/award';
import Ban from 'lucide-react-native/icons/ban';
import Check from 'lucide-react-native/icons/check';
import FolderOpen from 'lucide-react-native/icons/folder-open';
import ImageIcon from 'lucide-react-native/icons/image';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Trophy from 'lucide-react-native/icons/trophy';
import UserPlus from 'lucide-react-native/icons/user-plus';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ProfileCard, type ProfileFigure } from '@/components/account/ProfileCard';
import { ProfileQuickActions } from '@/components/account/ProfileQuickActions';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { type FollowKind, FollowListModal } from '@/components/people/FollowListModal';
import { useBlock } from '@/components/people/useBlock';
import { useAppTheme } from '@/components/ui/AppTheme';
import { Button } from '@/components/ui/Button';
import { follow, unfollow } from '@/lib/community/follows';
import { formatKm, hidesTotals, type PublicProfile } from '@/lib/community/publicProfile';
import { findOrCreateConversation } from '@/lib/messages/findOrCreateConversation';
import { withQuery } from '@/lib/navigation/params';
import { countWithNoun, nounFor } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';

interface Props {
  walkerId: string;
  profile: PublicProfile;
  onChange: (changes: Partial<PublicProfile>) => void;
}

const FOLLOW_BUTTONS = {
  none: { label: 'Follow', spoken: 'Follow', kind: 'main', Icon: UserPlus },
  pending: { label: 'Requested', spoken: 'Cancel follow request to', kind: 'outline', Icon: Check },
  accepted: { label: 'Following', spoken: 'Unfollow', kind: 'outline', Icon: Check },
} as const;

/**
 * The top of another walker's profile: who they are, buttons to follow, message and block them, and links to
 * their other pages.
 */
export function PublicProfileCard({ walkerId, profile, onChange }: Props) {
  const { name, followStatus, followerCount, followingCount, stats, visibility } = profile;
  const { accent, accentBorder } = useAppTheme();
  const [people, setPeople] = useState<FollowKind | null>(null);
  const screen = useNavigation();
  const leave = useRunWhenFocused();

  const toggleFollow = useAction(
    async () => {
      const { status, followerCount: count } = await (followStatus ? unfollow : follow)(walkerId);
      onChange({ followStatus: status, ...(count !== undefined && { followerCount: count }) });
    },
    {
      failure: { title: 'Could not update follow', message: 'Please try again.' },
      skipsAlertOnceClosed: true,
    },
  );
  const message = useAction(
    async () => {
      const id = await findOrCreateConversation(walkerId);
      // If the user has opened another screen in the meantime, they stay there.
      if (screen.isFocused()) navigation.push(`/messages?conversationId=${id}`);
    },
    {
      failure: { title: 'Could not open messages', message: 'Please try again.' },
      skipsAlertOnceClosed: true,
    },
  );
  const block = useBlock({ id: walkerId, name }, () => {
    void dialog.tell('Member blocked', `${name} has been blocked.`);
    leave(() => navigation.back('/(tabs)'));
  });

  const button = FOLLOW_BUTTONS[followStatus ?? 'none'];
  const totals: ProfileFigure[] = [
    { label: 'KM', value: formatKm(stats.distanceKm) },
    { label: nounFor(stats.hillCount, 'Hill'), value: String(stats.hillCount) },
  ];
  const page = (rest: string) => () => navigation.push(`/profile/${rest}/${encodeURIComponent(walkerId)}`);
  return (
    <ProfileCard
      name={name}
      image={profile.image}
      record={profile}
      location={profile.location}
      bio={profile.bio}
      bioLines={3}
      figures={[
        ...(hidesTotals(profile) ? [] : totals),
        {
          label: nounFor(followerCount, 'Follower'),
          value: String(followerCount),
          spoken: countWithNoun(followerCount, 'Follower'),
          onPress: () => setPeople('followers'),
        },
        {
          label: 'Following',
          value: String(followingCount),
          spoken: `${followingCount} Following`,
          onPress: () => setPeople('following'),
        },
      ]}
      buttons={
        <>
          <View style={styles.buttons}>
            <Button
              size="small"
              kind={button.kind}
              Icon={button.Icon}
              label={button.label}
              spoken={`${button.spoken} ${name}`}
              isBusy={toggleFollow.isBusy}
              onPress={toggleFollow.run}
              style={styles.button}
            />
            <Button
              size="small"
              kind="outline"
              Icon={MessageCircle}
              label={message.isBusy ? 'Opening…' : 'Message'}
              spoken={`Message ${name}`}
              isBusy={message.isBusy}
              onPress={message.run}
              style={styles.button}
            />
          </View>
          <Button
            size="small"
            kind="quiet"
            colour={colours.error}
            Icon={Ban}
            label={block.isBusy ? 'Blocking…' : 'Block member'}
            spoken={`Block ${name}`}
            isBusy={block.isBusy}
            onPress={block.run}
            style={styles.block}
          />
        </>
      }
    >
      <ProfileQuickActions
        accent={accent}
        borderColor={accentBorder}
        actions={[
          { label: 'Summits', Icon: Trophy, disabled: !visibility.summitLog, onPress: page('hills') },
          {
            label: 'Challenges',
            Icon: Award,
            disabled: !visibility.challenges || !visibility.activityStats,
            onPress: () => navigation.push(withQuery('/challenges', { userId: walkerId, name })),
          },
          { label: 'GPX', Icon: FolderOpen, disabled: !visibility.gpxLibrary, onPress: page('gpx') },
          { label: 'Stats', Icon: Activity, disabled: !visibility.activityStats, onPress: page('stats') },
          { label: 'Memories', Icon: ImageIcon, disabled: !visibility.memories, onPress: page('memories') },
        ]}
      />
      <FollowListModal kind={people} memberId={walkerId} onClose={() => setPeople(null)} />
    </ProfileCard>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 10, paddingHorizontal: 16 },
  button: { flex: 1 },
  // Set apart from the other buttons, so that nobody presses it by mistake.
  block: { alignSelf: 'center', marginVertical: 12 },
});
