import { asObject, boundedObjectArray, readNumber, readText } from '@/lib/api/read';
import { distanceM, isLatitude, isLongitude, type LatLng, type LngLat } from '@/lib/geo';
import { evenlySample } from './routePositions';
import type { RouteWaypoint } from './waypoints';
import { extractFellWaypointMeta, generateWaypointId } from './waypoints';

const MAX_HILLS = 500;
const HILL_WITHIN_M = 300;
const MAX_WAYPOINTS = 12;
const MIN_GAP_M = 400;
/** A stretch between two marks gets a turning point if it's this long and bends this far. */
const TURN = { leastIndexes: 5, leastLengthM: 1500, leastBendM: 150, depth: 2 };

type Hill = Omit<RouteWaypoint, 'id'>;

interface Mark {
  index: number;
  /** Missing for a turning point. */
  anchor?: { name: string; hill?: Hill };
}

/** The hills that were summited on an activity. Hills without a position are left out. */
export function readBaggedFells(list: unknown): Hill[] {
  return boundedObjectArray(list, MAX_HILLS).flatMap((entry) => {
    const inner = asObject(entry.fell);
    const [lat, lng] = [readNumber(entry.lat ?? inner.lat), readNumber(entry.lng ?? inner.lng)];
    if (!isLatitude(lat) || !isLongitude(lng)) return [];
    const hill = { ...entry, ...inner, metres: entry.metres ?? inner.metres };
    const name = readText(entry.name ?? inner.name, 500) ?? 'Waypoint';
    return [{ ...extractFellWaypointMeta(hill), name, lat, lng, isFell: true }];
  });
}

const at = (line: LngLat[], index: number): LatLng => {
  const [lng, lat] = line[index] as LngLat;
  return { lng, lat };
};

function nearestIndex(line: LngLat[], place: LatLng): { index: number; distance: number } {
  let nearest = { index: 0, distance: Infinity };
  for (let index = 0; index < line.length; index++) {
    const distance = distanceM(at(line, index), place);
    if (distance < nearest.distance) nearest = { index, distance };
  }
  return nearest;
}

/** How far a point lies from the straight line between two others. */
function bendM(point: LatLng, from: LatLng, to: LatLng): number {
  const [x, y] = [to.lng - from.lng, to.lat - from.lat];
  const length = x * x + y * y;
  const share = length === 0 ? 0 : ((point.lng - from.lng) * x + (point.lat - from.lat) * y) / length;
  const held = Math.max(0, Math.min(1, share));
  return distanceM(point, { lng: from.lng + held * x, lat: from.lat + held * y });
}

function turningPoints(line: LngLat[], from: number, to: number, depth: number): number[] {
  const [start, end] = [at(line, from), at(line, to)];
  if (depth === 0 || to - from < TURN.leastIndexes) return [];
  const apart = distanceM(start, end);
  let farthest = { index: from, bend: 0 };
  for (let index = from + 1; index < to; index++) {
    const bend = bendM(at(line, index), start, end);
    if (bend > farthest.bend) farthest = { index, bend };
  }
  // A loop ends where it begins. Its length can't be measured from end to end, so a wide bend counts too.
  const isLong = apart >= TURN.leastLengthM || farthest.bend > apart;
  if (!isLong || farthest.bend < TURN.leastBendM) return [];
  return [
    ...turningPoints(line, from, farthest.index, depth - 1),
    farthest.index,
    ...turningPoints(line, farthest.index, to, depth - 1),
  ];
}

/** Creates waypoints for a track that was recorded without any: its ends, its hills, and where it turns. */
export function generateActivityWaypoints(line: LngLat[], hills: Hill[]): RouteWaypoint[] {
  if (line.length < 2) return [];
  const reached = hills
    .map((hill) => ({ hill, ...nearestIndex(line, hill) }))
    .filter(({ distance }) => distance <= HILL_WITHIN_M)
    .map(({ hill, index }): Mark => ({ index, anchor: { name: hill.name, hill } }));
  const ends: Mark[] = [
    { index: 0, anchor: { name: 'Start' } },
    { index: line.length - 1, anchor: { name: 'End' } },
  ];
  const anchors = [ends[0]!, ...reached, ends[1]!]
    .sort((a, b) => a.index - b.index)
    .filter(({ index }, i, all) => index !== all[i - 1]?.index);

  const marks = anchors.flatMap((mark, i) => {
    const next = anchors[i + 1];
    const turns = next ? turningPoints(line, mark.index, next.index, TURN.depth) : [];
    return [mark, ...turns.map((index): Mark => ({ index }))];
  });
  const spaced: Mark[] = [];
  for (const mark of marks) {
    const before = spaced.at(-1);
    const isFar = !before || distanceM(at(line, before.index), at(line, mark.index)) >= MIN_GAP_M;
    if (mark.anchor || isFar) spaced.push(mark);
  }
  const turns = spaced.filter(({ anchor }) => !anchor);
  const kept = new Set(evenlySample(turns, Math.max(0, MAX_WAYPOINTS - (spaced.length - turns.length))));
  return spaced
    .filter((mark) => mark.anchor || kept.has(mark))
    .map(({ index, anchor }) => ({
      id: generateWaypointId(),
      name: anchor?.name ?? 'Waypoint',
      ...at(line, index),
      ...anchor?.hill,
    }));
}
