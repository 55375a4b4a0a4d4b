import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import { formatCount, roundHalfUp } from '@/lib/ui/format';
import { type AccountStatsActivity, fmtDate, type StatTypeTotals } from './statistics';

export interface ComparisonRow {
  label: string;
  /** How much of the bar is filled, from 0 to 1. */
  share: number;
  display: string;
  /** Without it, the bar has the page's own colour. */
  colour?: string;
}

export interface RankedActivity {
  id: string;
  name: string;
  valuePrimary: string;
  valueSub: string;
}

export const MAX_TYPES = 5;
export const SNOWDON_M = 1085;

type Goal = [name: string, size: number];

export const JOURNEYS_KM: Goal[] = [
  ['London → Edinburgh', 666],
  ["Land's End → John O'Groats", 1407],
  ['Coast to Coast (Wainwright)', 307],
  ['Lake District Round', 250],
];
export const MOUNTAINS_M: Goal[] = [
  ['Snowdon (1,085 m)', SNOWDON_M],
  ['Ben Nevis (1,345 m)', 1345],
  ['Mont Blanc (4,808 m)', 4808],
  ['Mount Everest (8,849 m)', 8849],
];
export const ONE_CLIMB_M: Goal[] = [
  ['Snowdon (1,085 m)', SNOWDON_M],
  ['Ben Nevis (1,345 m)', 1345],
  ['Scafell Pike (978 m)', 978],
];
export const ONE_WALK_KM: Goal[] = [
  ['Helvellyn Circular (~14 km)', 14],
  ['Scafell Pike via Wasdale (~12 km)', 12],
  ['Coast to Coast Day 1 (~24 km)', 24],
  ['Bob Graham Round (~106 km)', 106],
];

export const km = (value: number, decimals = 1) => `${value.toFixed(decimals)} km`;
export const metres = (value: number) => `${formatCount(value)} m`;
const percent = (share: number) => `${Math.min(100, roundHalfUp(share * 100))}%`;
export const share = (value: number, whole: number) =>
  whole > 0 ? Math.min(1, Math.max(0, value / whole)) : 0;

export const compareWithGoals = (value: number, goals: Goal[]): ComparisonRow[] =>
  goals.map(([label, size]) => ({ label, share: share(value, size), display: percent(value / size) }));

export const compareActivityTypes = (
  types: StatTypeTotals[],
  measure: (type: StatTypeTotals) => number,
  whole: number,
  display: (value: number) => string,
): ComparisonRow[] =>
  types.slice(0, MAX_TYPES).map((totals) => ({
    label: activityTypeLabel(totals.type),
    colour: activityTypeColor(totals.type),
    share: share(measure(totals), whole),
    display: display(measure(totals)),
  }));

export const rank = <Activity extends AccountStatsActivity>(
  activities: Activity[],
  valuePrimary: (activity: Activity) => string,
  valueSub = ({ createdAt }: Activity) => fmtDate(createdAt),
): RankedActivity[] =>
  activities.map((activity) => ({
    id: activity.id,
    name: activity.name,
    valuePrimary: valuePrimary(activity),
    valueSub: valueSub(activity),
  }));

export const byDistance = (activities: AccountStatsActivity[]) =>
  rank(activities, ({ distance }) => km((distance ?? 0) / 1000));
export const byAscent = (activities: AccountStatsActivity[]) =>
  rank(activities, ({ ascent }) => metres(ascent ?? 0));

export const nameAndDate = (activity: AccountStatsActivity | undefined) =>
  activity ? `${activity.name} · ${fmtDate(activity.createdAt)}` : null;
