import { useLocalSearchParams } from 'expo-router';
import Mountain from 'lucide-react-native/icons/mountain';
import Timer from 'lucide-react-native/icons/timer';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconTile } from '@/components/ui/IconTile';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { statDetail } from '@/lib/account/statDetails';
import {
  type AccountStatsFigures,
  computeAccountStatsFigures,
  loadAccountStats,
  STATISTICS_OUTDATED_BY,
} from '@/lib/account/statistics';
import { firstParam } from '@/lib/navigation/params';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { StatDetailView } from './StatDetailView';
import { readStatDetailType, STAT_DETAIL_TYPES } from './statDetailTypes';

/** Computes the figures once per answer, not at every render: there may be fifty thousand activities. */
const loadFigures = async (signal: AbortSignal): Promise<AccountStatsFigures | null> =>
  computeAccountStatsFigures(await loadAccountStats(signal));

/** One statistic in full: how it compares, how it grew, and the activities behind it. */
export function StatDetailScreen() {
  const type = readStatDetailType(firstParam(useLocalSearchParams().type));
  const { title, Icon, colour } = STAT_DETAIL_TYPES[type];
  const load = useLoad('statistics', loadFigures, { outdatedBy: STATISTICS_OUTDATED_BY });
  return (
    <LoadedPage
      load={load}
      failure={{
        always: 'Your activity statistics could not be loaded. Check your connection and try again.',
      }}
      header={
        <PageHeader
          icon={<IconTile Icon={Icon} colour={colour} size={36} />}
          title={title}
          onBack={() => navigation.back('/account/activity')}
          backLabel="Back"
        />
      }
    >
      {(figures) => {
        if (!figures) return <EmptyState Icon={Mountain} title="No activity data yet." />;
        const detail = statDetail(type, figures);
        return detail ? (
          <StatDetailView detail={detail} colour={colour} />
        ) : (
          <EmptyState
            Icon={Timer}
            title="No Pace Data Yet"
            text="Pace is calculated from GPS-tracked activities with both distance and duration recorded."
          />
        );
      }}
    </LoadedPage>
  );
}
