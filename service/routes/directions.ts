import type { Context } from 'hono';
import { type App, type Core, Refusal } from '../core/http';
import { asText, type Fields, readBody } from '../core/input';
import { metresBetween } from '../country/distances';
import type { Position } from '../country/grid';
import { heightAt } from '../country/heights';
import { legBetween, lengthOf, type Preference } from './search';

const MAX_WAYPOINTS = 31;
const MAX_LEG_HEIGHTS = 300;
const MAX_POINTS_OF_HEIGHTS = 100;
const HEIGHT_EVERY_M = 40;

/** Speeds in km/h. */
const SPEEDS = new Map([
  ['Running', 9],
  ['Trail Running', 7.5],
  ['Canicross', 8],
]);
const WALKING_KPH = 4;

export const readPosition = (value: unknown): Position | null => {
  if (!Array.isArray(value)) return null;
  const [lng, lat] = value;
  const isOnEarth =
    typeof lng === 'number' && typeof lat === 'number' && Math.abs(lng) <= 180 && Math.abs(lat) <= 90;
  return isOnEarth ? [lng, lat] : null;
};

export function readPositions(value: unknown, most: number): Position[] {
  const positions = Array.isArray(value) && value.length <= most ? value.map(readPosition) : [];
  if (positions.length < 2 || positions.includes(null)) {
    throw new Refusal(400, 'The points of this route could not be read.');
  }
  return positions as Position[];
}

export const readPreference = (value: unknown): Preference =>
  value === 'shortest' || value === 'balanced' ? value : 'trail';

/** Heights along a line, evenly spaced. */
export function profileOf(line: Position[], everyM = HEIGHT_EVERY_M): number[] {
  const total = lengthOf(line);
  const count = Math.max(2, Math.min(MAX_LEG_HEIGHTS, Math.round(total / everyM)));
  const heights: number[] = [];
  let [passed, at] = [0, 0];
  for (let k = 0; k < count; k++) {
    const wanted = (total * k) / (count - 1);
    let stepM = metresBetween(line[at]!, line[at + 1]!);
    while (at < line.length - 2 && passed + stepM < wanted) {
      passed += stepM;
      at += 1;
      stepM = metresBetween(line[at]!, line[at + 1]!);
    }
    const share = stepM > 0 ? Math.min(1, (wanted - passed) / stepM) : 0;
    const [from, to] = [line[at]!, line[at + 1]!];
    heights.push(heightAt([from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share]));
  }
  return heights;
}

function directions({ coordinates, activityType, routePriority }: Fields) {
  const waypoints = readPositions(coordinates, MAX_WAYPOINTS);
  const metresASecond = (SPEEDS.get(asText(activityType)) ?? WALKING_KPH) / 3.6;
  const legs = waypoints.slice(1).map((to, i) => {
    const line = legBetween(waypoints[i]!, to, readPreference(routePriority));
    if (!line) throw new Refusal(422, 'There is no walking route between these points.');
    return { line, distance: lengthOf(line) };
  });
  const distance = legs.reduce((sum, leg) => sum + leg.distance, 0);
  // All legs use the same spacing, because the heights come without distances.
  const everyM = Math.max(HEIGHT_EVERY_M, distance / 2000);
  return {
    geometry: { type: 'LineString', coordinates: legs.flatMap(({ line }, i) => (i ? line.slice(1) : line)) },
    distance,
    duration: distance / metresASecond,
    legs: legs.map((leg) => ({
      distance: leg.distance,
      duration: leg.distance / metresASecond,
      elevation: profileOf(leg.line, everyM),
    })),
  };
}

/** Reads a list such as "54.5,54.6". */
const readDegrees = (context: Context, name: string) =>
  (context.req.query(name) ?? '').split(',').map(Number);

export function registerDirections(app: App, { requireUser }: Core) {
  app.post('/api/mobile/route-directions', requireUser, async (context) =>
    context.json({ routes: [directions(await readBody(context))] }),
  );

  // Stands in for Open-Meteo's elevation service, in the same format.
  app.get('/v1/elevation', (context) => {
    const latitudes = readDegrees(context, 'latitude');
    const longitudes = readDegrees(context, 'longitude');
    const isSound =
      latitudes.length === longitudes.length &&
      latitudes.length <= MAX_POINTS_OF_HEIGHTS &&
      [...latitudes, ...longitudes].every(Number.isFinite);
    if (!isSound) return context.json({ error: true, reason: 'Parameters are not valid.' }, 400);
    return context.json({ elevation: latitudes.map((lat, i) => heightAt([longitudes[i]!, lat])) });
  });
}
