import type { Position } from './grid';

export const METRES_PER_DEGREE = 111_195;

/** Precise enough for distances of up to a day's walk. */
export function metresBetween([lng, lat]: Position, [toLng, toLat]: Position): number {
  const east = (toLng - lng) * Math.cos(((lat + toLat) / 2) * (Math.PI / 180));
  return Math.hypot(east, toLat - lat) * METRES_PER_DEGREE;
}

/** The place at this distance and bearing. The bearing is in radians, clockwise from north. */
export function placeTowards([lng, lat]: Position, metres: number, bearing: number): Position {
  const degrees = metres / METRES_PER_DEGREE;
  const east = (degrees * Math.sin(bearing)) / Math.cos((lat * Math.PI) / 180);
  return [lng + east, lat + degrees * Math.cos(bearing)];
}
