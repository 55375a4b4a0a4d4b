import type { Position } from '../country/grid';
import type { Hill } from '../country/hills';
import { hillsAlong } from '../country/hillsAlong';

/** Speed in km/h, and minutes for each 100 m of climb. The app's planner uses the same values. */
const PACES = new Map([
  ['walking', [5, 12]],
  ['running', [10, 8]],
  ['trail_running', [8, 10]],
  ['dog_walk', [4.5, 12]],
  ['canicross', [9, 9]],
]);
const HIKING = [4, 15];

export function plannedSecs(activityType: string, distanceM: number, ascentM: number) {
  const [kph, minutesUp] = PACES.get(activityType) ?? HIKING;
  return Math.round((distanceM / kph!) * 3.6 + (ascentM / 100) * minutesUp! * 60);
}

export const waypointAt = (
  name: string,
  [lng, lat]: Position,
  hill?: Pick<Hill, 'metres' | 'slug' | 'lists'>,
) => ({
  name,
  lat,
  lng,
  ...(hill && { isFell: true, fellHeight: hill.metres, slug: hill.slug }),
  ...Object.fromEntries((hill?.lists ?? []).map(({ flag }) => [flag, true])),
});

/** The planner drops further waypoints, and would lose the end of the route with them. */
const MAX_WAYPOINTS = 30;

/** Waypoints for a line that has none: both ends, and the hills that it crosses. */
export const waypointsAlong = (line: Position[], hills: Hill[]) => [
  waypointAt('Start', line[0]!),
  ...hillsAlong(line, hills)
    .slice(0, MAX_WAYPOINTS - 2)
    .map(({ hill }) => waypointAt(hill.name, hill.position, hill)),
  waypointAt('Finish', line.at(-1)!),
];
