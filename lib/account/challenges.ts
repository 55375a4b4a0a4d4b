import { asObject, readNumber } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { formatCount, formatThousands, nounFor, roundHalfUp } from '@/lib/ui/format';
import { ACTIVITIES_LADDER, ASCENT_LADDER, DISTANCE_LADDER, type Milestone, SUMMITS_LADDER } from './ladders';
import { getMilestoneProgress } from './milestones';

export interface ChallengeTotals {
  distKm: number;
  elevM: number;
  activityCount: number;
  summitCount: number;
}

const MAX = 1_000_000_000;
const MILES_PER_KM = 0.621371;
const KM_PER_MILE = 1.60934;

const clamp = (value: unknown) => Math.min(MAX, Math.max(0, readNumber(value) ?? 0));

/** Older versions of the service send the list of activities, but not their number. */
function countOf(routesCount: unknown, routes: unknown) {
  if (routesCount !== null && routesCount !== undefined) return routesCount;
  return Array.isArray(routes) ? routes.filter((route) => asObject(route).completed !== false).length : 0;
}

export function ownChallengeTotals(reply: unknown): ChallengeTotals {
  const { counters, routes } = asObject(reply);
  const { totalDistKm, totalElevationM, routesCount, uniqueHillsCount } = asObject(counters);
  return {
    distKm: clamp(totalDistKm),
    elevM: clamp(totalElevationM),
    activityCount: Math.floor(clamp(countOf(routesCount, routes))),
    summitCount: Math.floor(clamp(uniqueHillsCount)),
  };
}

/** Null when this walker hides their totals. */
export function walkerChallengeTotals(reply: unknown): ChallengeTotals | null {
  const { stats, visibility, routeCount, isPrivate, canViewContent } = asObject(reply);
  const { challenges, activityStats } = asObject(visibility);
  const isHidden = isPrivate === true && canViewContent !== true;
  if (challenges === false || activityStats === false || isHidden) return null;
  const { distanceKm, elevationKm, hillCount } = asObject(stats);
  return {
    distKm: clamp(distanceKm),
    elevM: clamp(clamp(elevationKm) * 1000),
    activityCount: Math.floor(clamp(routeCount)),
    summitCount: Math.floor(clamp(hillCount)),
  };
}

/** The totals of another walker or, for null, of the signed-in user. */
export async function loadChallengeTotals(
  walker: { id: string; name: string } | null,
  signal: AbortSignal,
): Promise<ChallengeTotals> {
  if (!walker) return ownChallengeTotals(await fetchJsonAsUser('/account/summary', { signal }));
  const totals = walkerChallengeTotals(
    await fetchJsonAsUser(`/users/${encodeURIComponent(walker.id)}`, { signal }),
  );
  if (!totals) throw new Error(`${walker.name} has chosen not to share challenge progress.`);
  return totals;
}

/** "3.5 km" for a distance, "978 m↑" or "3.5 km↑" for an ascent. */
function fmt(amount: number, unit: 'km' | 'm'): string {
  if (unit === 'km') return `${amount.toFixed(1)} km`;
  return amount >= 1000 ? `${(amount / 1000).toFixed(1)} km↑` : `${roundHalfUp(amount)} m↑`;
}

/** Amounts in badges. From 1000 on, they are whole numbers with thousands separators. */
export const formatThreshold = (amount: number) => (amount >= 1000 ? formatCount(amount) : String(amount));

/** One ladder of milestones, and how far a walker has come on it. */
export interface Challenge {
  title: string;
  stat: string;
  statLabel: string;
  /** In the ladder's own unit. */
  value: number;
  unit: string;
  badges: { targetValue: number; label: string; icon: string; desc: string; isUnlocked: boolean }[];
  passed: number;
  lastPassed: string | null;
  next: { label: string; remaining: string; pct: number } | null;
}

function place<Key extends string>(
  value: number,
  ladder: readonly Milestone<Key>[],
  key: Key,
  remainingText: (amount: number) => string,
) {
  const { passed, next, pct } = getMilestoneProgress(value, ladder, key);
  return {
    value,
    badges: ladder.map((rung) => ({ ...rung, targetValue: rung[key], isUnlocked: value >= rung[key] })),
    passed: passed.length,
    lastPassed: passed.at(-1)?.label ?? null,
    next: next && { label: next.label, remaining: remainingText(next[key] - value), pct },
  };
}

export type ChallengeKind = 'distance' | 'ascent' | 'activities' | 'summits';

export function challengesOf(totals: ChallengeTotals): Record<ChallengeKind, Challenge> {
  const { distKm, elevM, activityCount, summitCount } = totals;
  const more = (count: number) => `${formatCount(count)} more`;
  return {
    distance: {
      title: 'Distance Walked',
      stat: distKm.toFixed(1),
      statLabel: 'km total',
      unit: 'miles',
      ...place(distKm * MILES_PER_KM, DISTANCE_LADDER, 'miles', (miles) => fmt(miles * KM_PER_MILE, 'km')),
    },
    ascent: {
      title: 'Total Ascent',
      stat: formatThousands(elevM),
      statLabel: 'metres climbed',
      unit: 'm',
      ...place(elevM, ASCENT_LADDER, 'metres', (metres) => fmt(metres, 'm')),
    },
    activities: {
      title: 'Activities Logged',
      stat: String(activityCount),
      statLabel: nounFor(activityCount, 'adventure'),
      unit: 'count',
      ...place(activityCount, ACTIVITIES_LADDER, 'count', more),
    },
    summits: {
      title: 'Unique Summits',
      stat: String(summitCount),
      statLabel: nounFor(summitCount, 'fell summited', 'fells summited'),
      unit: 'count',
      ...place(summitCount, SUMMITS_LADDER, 'count', more),
    },
  };
}

/** A sentence that compares the totals with the highest milestone reached. Null before the first one. */
export function comparisonText(
  { distance, ascent }: Record<ChallengeKind, Challenge>,
  walkerName?: string,
): string | null {
  const who = walkerName ? `${walkerName} has` : "You've";
  if (ascent.lastPassed) return `${who} climbed the equivalent of ${ascent.lastPassed}!`;
  return distance.lastPassed && `${who} walked the equivalent of ${distance.lastPassed}!`;
}
