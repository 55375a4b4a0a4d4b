import { metresBetween } from './distances';
import type { Position } from './grid';
import type { Hill } from './hills';

/** A walker who passes this close counts as having reached the top. */
const PASSED_WITHIN_M = 150;

interface PassedHill {
  hill: Hill;
  /** Index of the line's point that is closest to the top. */
  index: number;
}

/** The hills that a line crosses, in order. */
export function hillsAlong(line: Position[], hills: Hill[]): PassedHill[] {
  const lats = line.map(([, lat]) => lat);
  const lngs = line.map(([lng]) => lng);
  const range = (values: number[]) => [
    values.reduce((least, value) => Math.min(least, value), Infinity) - 0.01,
    values.reduce((most, value) => Math.max(most, value), -Infinity) + 0.01,
  ];
  const [[south = 0, north = 0], [west = 0, east = 0]] = [range(lats), range(lngs)];
  const passed: PassedHill[] = [];
  for (const hill of hills) {
    const [lng, lat] = hill.position;
    if (lat < south || lat > north || lng < west || lng > east) continue;
    let nearest = { index: -1, metres: PASSED_WITHIN_M };
    for (let index = 0; index < line.length; index++) {
      const metres = metresBetween(line[index]!, hill.position);
      if (metres < nearest.metres) nearest = { index, metres };
    }
    if (nearest.index >= 0) passed.push({ hill, index: nearest.index });
  }
  return passed.sort((a, b) => a.index - b.index);
}
