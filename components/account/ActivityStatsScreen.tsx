import Activity from 'lucide-react-native/icons/activity';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useGoBack } from '@/components/navigation/useGoBack';
import { IconTile } from '@/components/ui/IconTile';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { activityOverview, loadActivityOverview } from '@/lib/account/activityOverview';
import { STATISTICS_OUTDATED_BY } from '@/lib/account/statistics';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { EffortPanel } from './EffortPanel';
import { StatCard } from './StatCard';

/** The user's all-time figures. Each opens a page of its own. */
export function ActivityStatsScreen() {
  const load = useLoad('statistics', loadActivityOverview, { outdatedBy: STATISTICS_OUTDATED_BY });
  const overview = load.value && activityOverview(load.value);
  const activities = overview && countWithNoun(overview.count, 'activity', 'activities');
  return (
    <LoadedPage
      load={load}
      failure="Your activity statistics could not be loaded."
      header={
        <PageHeader
          icon={<IconTile Icon={Activity} colour={colours.leaf} size={36} />}
          title="Activity Stats"
          subtitle={overview && `${activities} · ${countWithNoun(overview.summits, 'summit')} logged`}
          onBack={useGoBack()}
          backLabel="Back"
        />
      }
    >
      {(value) => {
        const { distanceKm, ascentM, count, durationSecs, time, climbM, longestKm, pace, averageKm } =
          activityOverview(value);
        return (
          <ScrollView contentContainerStyle={styles.content}>
            <View style={styles.cards}>
              <StatCard
                type="distance"
                label="Total Distance"
                value={`${distanceKm.toFixed(1)} km`}
                sub={`avg ${averageKm} km / activity`}
              />
              <StatCard
                type="elevation"
                label="Total Elevation"
                value={`${formatCount(ascentM)} m`}
                sub="cumulative ascent"
              />
              <StatCard
                type="time"
                label="Total Time"
                value={time}
                sub={countWithNoun(count, 'activity', 'activities')}
              />
              <StatCard type="pace" label="Avg Pace" value={pace} sub="per km · tap for details" />
              <StatCard
                type="climb"
                label="Biggest Climb"
                value={`${formatCount(climbM)} m`}
                sub="single activity"
              />
              <StatCard
                type="longest"
                label="Longest Route"
                value={`${longestKm.toFixed(1)} km`}
                sub="single activity"
              />
            </View>
            <EffortPanel {...{ distanceKm, ascentM, durationSecs, pace }} />
          </ScrollView>
        );
      }}
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, padding: 16, paddingBottom: 32 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
