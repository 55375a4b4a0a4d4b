import { activityTypeLabel, normalizeActivityType, ROUTING_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { formatDistance, formatDuration, roundHalfUp } from '@/lib/ui/format';

/** The planned line's figures, in metres and seconds. */
export interface RouteStats {
  distance: number;
  duration: number;
  ascent: number;
  descent: number;
  difficulty: string;
  /** Heights along the line. */
  elevationProfile?: number[];
  elevationUnavailable?: true;
  /** The track's heights, kept until those of its closing leg have been loaded. */
  pendingLoopBaseProfile?: number[];
}

interface Pace {
  speedKph: number;
  ascentMinPer100m: number;
}

const PLANNER_ACTIVITY_PACE = {
  Hiking: { speedKph: 4, ascentMinPer100m: 15 },
  Walking: { speedKph: 5, ascentMinPer100m: 12 },
  Running: { speedKph: 10, ascentMinPer100m: 8 },
  'Trail Running': { speedKph: 8, ascentMinPer100m: 10 },
  'Dog Walk': { speedKph: 4.5, ascentMinPer100m: 12 },
  Canicross: { speedKph: 9, ascentMinPer100m: 9 },
} satisfies Record<string, Pace>;

/** The activity that a route is planned for, by the label that users see. */
export type PlannerActivityType = keyof typeof PLANNER_ACTIVITY_PACE;
export const PLANNER_ACTIVITY_TYPES = Object.keys(PLANNER_ACTIVITY_PACE) as PlannerActivityType[];

/** Activities that aren't done on foot are planned as hikes. */
export function normalizePlannerActivityType(value: unknown): PlannerActivityType {
  const key = normalizeActivityType(value);
  return ROUTING_ACTIVITY_TYPE_KEYS.some((known) => known === key)
    ? (activityTypeLabel(key) as PlannerActivityType)
    : 'Hiking';
}

export const paceOf = (activityType: unknown): Pace =>
  PLANNER_ACTIVITY_PACE[normalizePlannerActivityType(activityType)];

const kilometres = (metres: number) => metres / 1000;

/** The walking time in seconds, from distance and ascent. */
function paceSeconds(distanceKm: number, ascentM: number, activityType: string): number {
  const { speedKph, ascentMinPer100m } = paceOf(activityType);
  return roundHalfUp(((distanceKm / speedKph) * 60 + (ascentM / 100) * ascentMinPer100m) * 60);
}

/** An estimate for when the ascent isn't known: 15 m per kilometre. */
const usualAscentM = (distanceM: number): number => roundHalfUp(kilometres(distanceM) * 15);

/** The walking time in seconds. Estimates the ascent if it's missing. */
export function estimateRouteDuration(distanceM: number, ascentM: number, activityType: string): number {
  const distanceKm = Math.max(0.01, kilometres(distanceM));
  return paceSeconds(distanceKm, ascentM > 0 ? ascentM : usualAscentM(distanceKm * 1000), activityType);
}

const DIFFICULTIES = [
  { belowKm: 5, belowAscentM: 200, name: 'Very Easy' },
  { belowKm: 10, belowAscentM: 400, name: 'Easy' },
  { belowKm: 15, belowAscentM: 700, name: 'Medium' },
  { belowKm: 25, belowAscentM: 1200, name: 'Hard' },
];

export const getDifficulty = (distanceM: number, ascentM: number): string =>
  DIFFICULTIES.find(({ belowKm, belowAscentM }) => kilometres(distanceM) < belowKm && ascentM < belowAscentM)
    ?.name ?? 'Very Hard';

/** The total ascent and descent of a profile, in whole metres. */
function calcElevationStats(profile: number[]) {
  let [ascent, descent] = [0, 0];
  for (let i = 1; i < profile.length; i++) {
    const rise = (profile[i] as number) - (profile[i - 1] as number);
    if (rise > 0) ascent += rise;
    else descent -= rise;
  }
  return { ascent: roundHalfUp(ascent), descent: roundHalfUp(descent), profile };
}

/** The figures of a line whose heights are known. */
export function figuresOfProfile(
  distance: number,
  elevationProfile: number[],
  activityType: PlannerActivityType,
): RouteStats {
  const { ascent, descent } = calcElevationStats(elevationProfile);
  return {
    distance,
    duration: paceSeconds(kilometres(distance), ascent, activityType),
    ascent,
    descent,
    difficulty: getDifficulty(distance, ascent),
    elevationProfile,
  };
}

/** The figures of a line until its heights are known. */
export const figuresWithoutHeights = (distance: number): RouteStats => ({
  distance,
  duration: 0,
  ascent: 0,
  descent: 0,
  difficulty: 'Unknown',
  elevationUnavailable: true,
});

/** The figures of the same line for another activity. */
export const figuresFor = (stats: RouteStats, activityType: PlannerActivityType): RouteStats =>
  stats.elevationUnavailable
    ? stats
    : { ...stats, duration: paceSeconds(kilometres(stats.distance), stats.ascent, activityType) };

/** "1hr 30min", "2hr" and "20min". */
export const formatRouteDuration = (seconds: number): string =>
  formatDuration(seconds, { h: 'hr', m: 'min', isRounded: true });

interface KnownFigures {
  distance: number | null;
  ascent: number | null;
  duration: number | null;
}

/** The known figures of a saved route, such as "12.3 km", "↑ 640m", "4hr 5min". */
export const parsePlannedRouteStats = ({ distance, ascent, duration }: KnownFigures): string[] => [
  ...(distance ? [formatDistance(distance, { m: 'm' })] : []),
  ...(ascent ? [`↑ ${roundHalfUp(ascent)}m`] : []),
  ...(duration ? [formatRouteDuration(duration)] : []),
];
