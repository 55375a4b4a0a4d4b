import { useLocalSearchParams } from 'expo-router';
import Activity from 'lucide-react-native/icons/activity';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { ActivityCard } from '@/components/activities/card/ActivityCard';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { activityEdits } from '@/lib/changes/activityEdits';
import { followsChanged } from '@/lib/changes/followsChanged';
import {
  isProfileHidden,
  loadProfile,
  loadProfileActivities,
  type PublicProfile,
} from '@/lib/community/publicProfile';
import { firstParam } from '@/lib/navigation/params';
import { useSession } from '@/lib/session/useSession';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { PublicProfileCard } from './PublicProfileCard';

const SHOWN_AT_ONCE = 20;

/** Another walker's profile. With the user's own id, it opens My Trails instead. */
export function UserProfileScreen() {
  const walkerId = firstParam(useLocalSearchParams().id);
  const session = useSession();
  const isOwn = session?.userId === walkerId;
  useEffect(() => {
    if (isOwn) navigation.closeAndOpen('/mytrails');
  }, [isOwn]);
  return session === undefined || isOwn ? null : <Profile key={walkerId} walkerId={walkerId} />;
}

function Profile({ walkerId }: { walkerId: string }) {
  const load = useLoad(
    `profile ${walkerId}`,
    async (signal) => {
      if (!walkerId) throw new Error('Profile not found.');
      const [profile, activities] = await Promise.all([
        loadProfile(walkerId, signal),
        loadProfileActivities(walkerId, signal),
      ]);
      return { profile, activities };
    },
    { outdatedElsewhereBy: [followsChanged] },
  );
  const change = (changes: Partial<PublicProfile>) =>
    load.change(({ profile, activities }) => ({ profile: { ...profile, ...changes }, activities }));
  return (
    <LoadedPage
      load={load}
      failure="This profile could not be loaded."
      header={
        <>
          <TopoBackground />
          <PageHeader title={load.value?.profile.name ?? ''} onBack={() => navigation.back('/(tabs)')} />
        </>
      }
    >
      {({ profile, activities }) => (
        <Activities
          activities={activities}
          isHidden={isProfileHidden(profile)}
          top={<PublicProfileCard walkerId={walkerId} profile={profile} onChange={change} />}
        />
      )}
    </LoadedPage>
  );
}

interface ActivitiesProps {
  activities: Awaited<ReturnType<typeof loadProfileActivities>>;
  isHidden: boolean;
  top: React.ReactElement;
}

function Activities({ activities, isHidden, top }: ActivitiesProps) {
  const { count, more } = useShowMore(SHOWN_AT_ONCE);
  const all = useItemsWithEdits(activityEdits, activities);
  return (
    <FlatList
      data={all.slice(0, count)}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ActivityCard activity={item} />}
      initialNumToRender={3}
      maxToRenderPerBatch={3}
      windowSize={5}
      contentContainerStyle={styles.list}
      ListHeaderComponent={top}
      ListEmptyComponent={
        <EmptyState
          Icon={Activity}
          title={isHidden ? 'This profile is private.' : 'No public activities yet.'}
        />
      }
      ListFooterComponent={
        count < all.length ? (
          <Button
            kind="outline"
            label="Show more activities"
            spoken="Show more public activities"
            onPress={more}
          />
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({ list: { flexGrow: 1, gap: 14, padding: 12, paddingBottom: 32 } });
