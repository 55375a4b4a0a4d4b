import { lazy } from './data';
import { METRES_PER_DEGREE } from './distances';
import type { Position } from './grid';
import { knownHills } from './hills';
import { isOnLand } from './land';

const VALLEY_M = 95;
/** Distance from the top at which a hill has lost most of its height. */
const HILL_M = 1150;
const FOOT_M = 7000;
const CELL_DEG = 0.1;

const cellOf = (lng: number, lat: number) => `${Math.floor(lng / CELL_DEG)},${Math.floor(lat / CELL_DEG)}`;

interface Rise {
  position: Position;
  metres: number;
}

/** For each cell, the hills that are close enough to raise its ground. */
const hillsByCell = lazy(() => {
  const cells = new Map<string, Rise[]>();
  for (const hill of knownHills()) {
    const [lng, lat] = hill.position;
    for (let dx = -2; dx <= 2; dx++) {
      for (let dy = -1; dy <= 1; dy++) {
        const cell = cellOf(lng + dx * CELL_DEG, lat + dy * CELL_DEG);
        const list = cells.get(cell) ?? [];
        cells.set(cell, list);
        list.push(hill);
      }
    }
  }
  return cells;
});

/** Small humps, so that valleys aren't perfectly flat. */
const humps = (east: number, north: number) =>
  12 * Math.sin(east / 340) * Math.cos(north / 410) + 22 * Math.sin(east / 1900 + 1) * Math.sin(north / 2300);

/** The ground's height in metres. Known hills are real, the ground between them is made up. */
export function heightAt([lng, lat]: Position): number {
  const perDegreeEast = METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180);
  let rise = 0;
  for (const { position, metres } of hillsByCell().get(cellOf(lng, lat)) ?? []) {
    const away = Math.hypot((position[0] - lng) * perDegreeEast, (position[1] - lat) * METRES_PER_DEGREE);
    if (away < FOOT_M) rise += (Math.max(0, metres - VALLEY_M) * Math.exp(-((away / HILL_M) ** 1.3))) ** 4;
  }
  const hilly = rise ** 0.25;
  if (hilly < 5 && !isOnLand([lng, lat])) return 0;
  const level = 1 / (1 + hilly / 60);
  return (
    Math.round((VALLEY_M + hilly + level * humps(lng * perDegreeEast, lat * METRES_PER_DEGREE)) * 10) / 10
  );
}
