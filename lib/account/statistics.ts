import { type ActivityTypeKey, normalizeActivityType } from '@/lib/activityTypes';
import { asObject, asText, readDateText, readNumber } from '@/lib/api/read';
import { id, type Read, rawText, recordReader } from '@/lib/api/record';
import { activityChanged } from '@/lib/changes/activityEdits';
import { summitChanges } from '@/lib/changes/summitLogged';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { formatDate, formatDuration, formatMinutes, roundHalfUp } from '@/lib/ui/format';

interface PacedActivity extends AccountStatsActivity {
  paceSecPerKm: number;
}

export interface StatTypeTotals {
  type: ActivityTypeKey;
  /** Kilometres. */
  dist: number;
  elev: number;
  dur: number;
  count: number;
}

export interface StatMonthBucket {
  /** The year and the month, with January as 00. */
  key: string;
  label: string;
  value: number;
  /** The text above the month's bar. */
  display: string;
}

const MAX_ACTIVITIES = 50_000;
const MAX_RANKED = 10;
/** A shorter walk doesn't count for the pace. */
const SHORTEST_PACED_M = 100;
const MONTHS = 6;

function readOptionalNumber(value: unknown): number | null {
  const figure = readNumber(value);
  return figure !== undefined && figure >= 0 ? figure : null;
}

const readActivity = recordReader(
  {
    id,
    name: rawText(500, 'Activity'),
    /** Metres. Null when unknown, which counts as 0 in all totals. */
    distance: readOptionalNumber,
    ascent: readOptionalNumber,
    /** Seconds. */
    duration: readOptionalNumber,
    activityType: (value) => normalizeActivityType(asText(value)),
    createdAt: (value) => readDateText(value) ?? '',
  },
  'id',
);

export type AccountStatsActivity = Read<typeof readActivity>;

export function normaliseAccountStatsActivities(body: unknown): AccountStatsActivity[] {
  const { activities } = asObject(body);
  if (!Array.isArray(activities)) return [];
  return activities
    .filter((entry) => typeof entry === 'object' && entry !== null)
    .slice(0, MAX_ACTIVITIES)
    .map(readActivity)
    .filter((activity) => activity !== null);
}

/** After any of these signals, a total or a ranking may have changed. */
export const STATISTICS_OUTDATED_BY = [...summitChanges, activityChanged];

export async function loadAccountStats(signal: AbortSignal): Promise<AccountStatsActivity[]> {
  const body = await fetchJsonAsUser('/account/stats', { signal });
  if (body === null) throw new Error('Invalid activity statistics response');
  return normaliseAccountStatsActivities(body);
}

export const fmtPace = formatMinutes;

export const fmtDur = formatDuration;

export const fmtDate = (text: string): string => formatDate(text || null) ?? 'Date unavailable';

const monthKey = (date: Date) => `${date.getFullYear()}-${String(date.getMonth()).padStart(2, '0')}`;

/** The current month and the five before it, oldest first. */
const last6Months = (): StatMonthBucket[] =>
  Array.from({ length: MONTHS }, (_, at) => {
    const now = new Date();
    // Step back from the 1st. From the 31st, a shorter month would be skipped.
    const month = new Date(now.getFullYear(), now.getMonth() - (MONTHS - 1 - at), 1);
    return { key: monthKey(month), label: formatDate(month, 'MMM')!.toUpperCase(), value: 0, display: '' };
  });

/** Seconds per kilometre. Null if the distance or the duration is unknown, or the distance too short. */
function paceOf({ distance, duration }: AccountStatsActivity): number | null {
  if (!distance || !duration || distance <= SHORTEST_PACED_M) return null;
  return duration / (distance / 1000);
}

type Figure = 'distance' | 'ascent' | 'duration';

/** The greatest items, found without sorting the whole list. Equal ones keep their order. */
function greatest<Item>(items: Item[], measure: (item: Item) => number): Item[] {
  const top: { item: Item; value: number }[] = [];
  for (const item of items) {
    const value = measure(item);
    const last = top.at(-1);
    if (top.length === MAX_RANKED && last && value <= last.value) continue;
    const at = top.findIndex((other) => other.value < value);
    top.splice(at < 0 ? top.length : at, 0, { item, value });
    if (top.length > MAX_RANKED) top.pop();
  }
  return top.map(({ item }) => item);
}

const ranked = (activities: AccountStatsActivity[], figure: Figure) =>
  greatest(
    activities.filter((activity) => activity[figure]),
    (activity) => activity[figure]!,
  );

function byType(activities: AccountStatsActivity[]): StatTypeTotals[] {
  const totals = new Map<ActivityTypeKey, StatTypeTotals>();
  for (const { activityType: type, distance, ascent, duration } of activities) {
    const sum = totals.get(type) ?? { type, dist: 0, elev: 0, dur: 0, count: 0 };
    totals.set(type, sum);
    sum.dist += (distance ?? 0) / 1000;
    sum.elev += ascent ?? 0;
    sum.dur += duration ?? 0;
    sum.count += 1;
  }
  return [...totals.values()].sort((a, b) => b.dist - a.dist);
}

/**
 * Returns a function that tells in which of the last six months a date lies. It compares timestamps, which is
 * far cheaper than working with calendar dates.
 */
function monthPositions() {
  const now = new Date();
  const starts = Array.from({ length: MONTHS + 1 }, (_, at) =>
    new Date(now.getFullYear(), now.getMonth() - (MONTHS - 1 - at), 1).getTime(),
  );
  return (date: string): number | null => {
    const time = Date.parse(date);
    if (!(time >= starts[0]! && time < starts[MONTHS]!)) return null;
    return starts.findLastIndex((start) => start <= time);
  };
}

/** The data for the charts of the last six months. */
function byMonth(activities: AccountStatsActivity[]) {
  const [mDist, mElev, mTime, mPace] = [last6Months(), last6Months(), last6Months(), last6Months()];
  const positionOf = monthPositions();
  const paces = mPace.map(() => ({ sum: 0, count: 0 }));
  for (const activity of activities) {
    const { createdAt, distance, ascent, duration } = activity;
    const at = positionOf(createdAt);
    if (at === null) continue;
    mDist[at]!.value += (distance ?? 0) / 1000;
    mElev[at]!.value += ascent ?? 0;
    mTime[at]!.value += (duration ?? 0) / 3600;
    const pace = paceOf(activity);
    if (pace === null) continue;
    paces[at]!.sum += pace;
    paces[at]!.count += 1;
  }
  for (const [at, { sum, count }] of paces.entries()) {
    if (count) Object.assign(mPace[at]!, { value: sum / count, display: fmtPace(sum / count) });
  }
  const show = (buckets: StatMonthBucket[], textOf: (value: number) => string) =>
    buckets.map((bucket) => ({ ...bucket, display: bucket.value > 0 ? textOf(bucket.value) : '' }));
  return {
    mDist: show(mDist, (km) => `${km.toFixed(0)}km`),
    mElev: show(mElev, (metres) => `${metres.toFixed(0)}m`),
    mTime: show(mTime, (hours) => `${hours.toFixed(1)}h`),
    mPace,
  };
}

const sumOf = (activities: AccountStatsActivity[], figure: Figure) =>
  activities.reduce((sum, activity) => sum + (activity[figure] ?? 0), 0);

/** The mean of the activities' own paces, so that a long slow day counts no more than a short run. */
function pacesOf(paced: PacedActivity[]) {
  let [sum, best, worst] = [0, Infinity, 0];
  for (const { paceSecPerKm } of paced) {
    sum += paceSecPerKm;
    best = Math.min(best, paceSecPerKm);
    worst = Math.max(worst, paceSecPerKm);
  }
  const count = paced.length;
  return count ? { count, mean: sum / count, best, worst } : { count, mean: null, best: null, worst: null };
}

/** Computes everything that the statistics show. Null for an empty list. */
export function computeAccountStatsFigures(activities: AccountStatsActivity[]) {
  const count = activities.length;
  if (count === 0) return null;
  const totalDistKm = sumOf(activities, 'distance') / 1000;
  const totalElevM = sumOf(activities, 'ascent');
  const totalDurSec = sumOf(activities, 'duration');
  const paced = activities.flatMap((activity) => {
    const paceSecPerKm = paceOf(activity);
    return paceSecPerKm === null ? [] : { ...activity, paceSecPerKm };
  });
  const types = byType(activities);
  const paces = pacesOf(paced);
  return {
    count,
    totalDistKm,
    totalElevM,
    totalDurSec,
    avgDistKm: totalDistKm / count,
    avgElevM: totalElevM / count,
    avgDurSec: totalDurSec / count,
    avgPaceSec: paces.mean,
    topDist: ranked(activities, 'distance'),
    topElev: ranked(activities, 'ascent'),
    elevationCount: activities.filter(({ ascent }) => ascent).length,
    topDur: ranked(activities, 'duration'),
    topFast: greatest(paced, ({ paceSecPerKm }) => -paceSecPerKm),
    byTypeArr: types,
    ...byMonth(activities),
    bestPace: paces.best,
    worstPace: paces.worst,
    paceCount: paces.count,
    paceByType: types.map(({ type }) => {
      const { count: pacedCount, mean } = pacesOf(paced.filter(({ activityType }) => activityType === type));
      return { type, count: pacedCount, pace: mean };
    }),
  };
}

export type AccountStatsFigures = NonNullable<ReturnType<typeof computeAccountStatsFigures>>;

const KCAL_PER_KM = 65;
const KCAL_PER_10_M_UP = 8;
const METRES_PER_FLIGHT = 3;

/** A rough estimate of the calories burned, and of the ascent in flights of stairs. */
export const effortOf = (distanceKm: number, ascentM: number) => ({
  kcal: roundHalfUp(distanceKm * KCAL_PER_KM + (ascentM / 10) * KCAL_PER_10_M_UP),
  flights: roundHalfUp(ascentM / METRES_PER_FLIGHT),
});
