import { roundHalfUp } from '@/lib/ui/format';
import {
  type AccountStatsActivity,
  computeAccountStatsFigures,
  fmtPace,
  loadAccountStats,
} from './statistics';
import { type AccountSummary, loadAccountSummary } from './summary';

interface Loaded {
  summary: AccountSummary;
  activities: AccountStatsActivity[];
}

/** Fails if either request fails: with only one answer, the figures would contradict each other. */
export async function loadActivityOverview(signal: AbortSignal): Promise<Loaded> {
  const [summary, activities] = await Promise.all([loadAccountSummary(signal), loadAccountStats(signal)]);
  return { summary, activities };
}

/**
 * The user's all-time figures. The totals come from the account summary, as on every other screen. The rest
 * is computed from the list of activities.
 */
export function activityOverview({ summary, activities }: Loaded) {
  const { totalDistKm, totalElevationM, routesCount, uniqueHillsCount } = summary.counters;
  const figures = computeAccountStatsFigures(activities);
  const durationSecs = figures?.totalDurSec ?? 0;
  const paceSecs = roundHalfUp(figures?.avgPaceSec ?? 0);
  return {
    distanceKm: totalDistKm,
    ascentM: totalElevationM,
    count: routesCount,
    summits: uniqueHillsCount,
    averageKm: routesCount > 0 ? (totalDistKm / routesCount).toFixed(1) : '0',
    durationSecs,
    time: `${Math.floor(durationSecs / 3600)}h ${Math.floor(durationSecs / 60) % 60}m`,
    climbM: figures?.topElev[0]?.ascent ?? 0,
    longestKm: (figures?.topDist[0]?.distance ?? 0) / 1000,
    pace: paceSecs > 0 ? fmtPace(paceSecs) : '—',
  };
}
