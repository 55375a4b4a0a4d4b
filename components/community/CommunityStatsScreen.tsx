import { useLocalSearchParams } from 'expo-router';
import Activity from 'lucide-react-native/icons/activity';
import Lock from 'lucide-react-native/icons/lock';
import { StyleSheet, View } from 'react-native';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { StatTile } from '@/components/ui/StatTile';
import { formatKm, hidesTotals, loadProfile } from '@/lib/community/publicProfile';
import { firstParam } from '@/lib/navigation/params';
import { nounFor } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';

/** Four totals of another walker. */
export function CommunityStatsScreen() {
  const walkerId = firstParam(useLocalSearchParams().id);
  const load = useLoad(`statistics of ${walkerId}`, (signal) => loadProfile(walkerId, signal));
  const title = load.isLoading ? 'Activity Stats' : `${load.value?.name ?? 'User'}'s Stats`;
  return (
    <LoadedPage
      load={load}
      failure="Could not load activity stats."
      header={
        <PageHeader
          icon={<Activity size={20} color={colours.leaf} />}
          title={title}
          backLabel="Back"
          onBack={() => navigation.back('/(tabs)')}
        />
      }
    >
      {(profile) =>
        hidesTotals(profile) ? (
          <EmptyState Icon={Lock} title="Activity Stats Hidden" />
        ) : (
          <View style={styles.tiles}>
            <View style={styles.row}>
              <StatTile
                label="Distance"
                value={`${formatKm(profile.stats.distanceKm)} km`}
                color={colours.leaf}
              />
              <StatTile
                label={nounFor(profile.stats.hillCount, 'Summit')}
                value={String(profile.stats.hillCount)}
                color={colours.warning}
              />
            </View>
            <View style={styles.row}>
              <StatTile
                label="Elevation"
                value={`${formatKm(profile.stats.elevationKm)} km`}
                color={colours.sky}
              />
              <StatTile
                label={nounFor(profile.routeCount, 'Adventure')}
                value={String(profile.routeCount)}
                color={colours.violet}
              />
            </View>
          </View>
        )
      }
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  tiles: { gap: 10, padding: 16 },
  row: { flexDirection: 'row', gap: 10 },
});
