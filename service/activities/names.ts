import { clockAt } from '../country/clock';

/** The words for activity types in generated names. */
export const ACTIVITY_WORDS = new Map([
  ['hiking', 'hike'],
  ['walking', 'walk'],
  ['running', 'run'],
  ['trail_running', 'trail run'],
  ['dog_walk', 'dog walk'],
  ['canicross', 'canicross run'],
  ['indoor_climbing', 'indoor climb'],
  ['outdoor_climbing', 'climb'],
  ['unknown', 'activity'],
]);

const DAY_PARTS: [untilHour: number, name: string][] = [
  [5, 'Night'],
  [12, 'Morning'],
  [17, 'Afternoon'],
  [21, 'Evening'],
  [24, 'Night'],
];

/** Names the activity after its hills, or after the time of day when it has none. */
export function suggestName(activityType: string, startMs: number, fells: string[]): string {
  const [first, second, ...others] = fells;
  if (first && second)
    return others.length ? `${first}, ${second} and ${others.length} more` : `${first} and ${second}`;
  const what = ACTIVITY_WORDS.get(activityType) ?? 'activity';
  if (first) return `${first} ${what}`;
  const { hour } = clockAt(startMs);
  return `${DAY_PARTS.find(([until]) => hour < until)![1]} ${what}`;
}
