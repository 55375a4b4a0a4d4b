import { METRES_PER_DEGREE } from '../country/distances';
import type { Position } from '../country/grid';
import { lakes } from '../country/ground';
import { knownHills } from '../country/hills';
import { createNoise, layered } from './noise';

/** Hills that are further away are never drawn. */
export const SIGHT_M = 45_000;
const FOOT_OF_HILL_M = 6500;
const CELL_M = 2500;
/** All lakes in the pictures lie at this height, just below the valley floors. */
export const WATER_M = 95;
const VALLEY_M = 110;
/** Within this distance of a lake, the land slopes down to it. */
const SHORE_M = 1000;
const LAKES_SEEN_M = 16_000;

/** Like Math.abs, but without the sharp bend at 0, which would show as a line in the landscape. */
const soft = (value: number) => Math.sqrt(value * value + 0.004);

/** The ground around a place. Positions are in metres east and north of it. */
export interface Terrain {
  /** Height in metres; details smaller than `grainM` are left out. */
  heightAt: (east: number, north: number, grainM: number) => number;
  place: (position: Position) => [east: number, north: number];
}

/** Known hills have their real position and height. The ridges between them are made up. */
export function terrainAround([lng, lat]: Position): Terrain {
  const perDegreeEast = METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180);
  const place = (position: Position): [number, number] => [
    (position[0] - lng) * perDegreeEast,
    (position[1] - lat) * METRES_PER_DEGREE,
  ];
  const seed = Math.round(lat * 50) * 1000 + Math.round(lng * 50);
  const [bends, ridges] = [createNoise(seed), createNoise(seed + 1)];

  const hills = knownHills()
    .map((hill) => ({ place: place(hill.position), metres: hill.metres }))
    .filter(({ place: [east, north] }) => Math.hypot(east, north) < SIGHT_M + FOOT_OF_HILL_M);
  /** How high the made-up ground between the known hills may rise, in metres. */
  const wildness = 0.42 * Math.max(300, ...hills.map(({ metres }) => metres));
  const hillsByCell = new Map<number, Float64Array>();
  const cellOf = (column: number, row: number) => column * 4096 + row;
  const reach = Math.ceil((FOOT_OF_HILL_M + 600) / CELL_M);
  const gathered = new Map<number, number[]>();
  for (const {
    place: [east, north],
    metres,
  } of hills) {
    const [column, row] = [Math.floor(east / CELL_M), Math.floor(north / CELL_M)];
    for (let dx = -reach; dx <= reach; dx++) {
      for (let dy = -reach; dy <= reach; dy++) {
        const cell = cellOf(column + dx, row + dy);
        const list = gathered.get(cell) ?? [];
        gathered.set(cell, list);
        list.push(east, north, metres);
      }
    }
  }
  for (const [cell, list] of gathered) hillsByCell.set(cell, Float64Array.from(list));

  // Tarns are left out. They lie in the hills, far above the valley lakes.
  const waters = lakes()
    .filter(({ rank }) => rank !== 'tarn')
    .map(({ middle }) => {
      const knots = middle.map((knot) => [...place(knot.place), knot.widthM / 2] as const);
      const [east, north] = knots[knots.length >> 1]!;
      const reach =
        Math.max(...knots.map(([x, y, half]) => Math.hypot(x - east, y - north) + half)) + SHORE_M;
      return { knots, east, north, reach };
    })
    .filter(({ east, north }) => Math.hypot(east, north) < LAKES_SEEN_M);

  /** Metres to the nearest shore, negative on a lake. */
  function toShore(east: number, north: number) {
    let nearest = SHORE_M;
    for (const water of waters) {
      const { knots, reach } = water;
      if (Math.abs(east - water.east) > reach || Math.abs(north - water.north) > reach) continue;
      for (let at = 0; at < knots.length; at++) {
        const [x, y, half] = knots[at]!;
        const [x2, y2, half2] = knots[at + 1] ?? knots[at]!;
        const [dx, dy] = [x2 - x, y2 - y];
        const along = Math.min(
          1,
          Math.max(0, ((east - x) * dx + (north - y) * dy) / (dx * dx + dy * dy || 1)),
        );
        const distance = Math.hypot(east - x - along * dx, north - y - along * dy);
        nearest = Math.min(nearest, distance - half - along * (half2 - half));
      }
    }
    return nearest;
  }

  function heightAt(east: number, north: number, grainM: number) {
    const bentEast = east + 380 * bends(east / 1900, north / 1900);
    const bentNorth = north + 380 * bends(north / 1900 + 40, east / 1900 - 40);
    // Spurs and gullies: there is a crest wherever the noise crosses zero.
    const spur = 1 - soft(ridges(east / 1700, north / 1700));
    let rise = 0;
    const near = hillsByCell.get(cellOf(Math.floor(east / CELL_M), Math.floor(north / CELL_M)));
    if (near) {
      for (let at = 0; at < near.length; at += 3) {
        const dx = bentEast - near[at]!;
        const dy = bentNorth - near[at + 1]!;
        const distance = Math.sqrt(dx * dx + dy * dy + 40_000) - 200;
        if (distance > FOOT_OF_HILL_M) continue;
        const above = near[at + 2]! - VALLEY_M;
        const foot = 1 - distance / FOOT_OF_HILL_M;
        const height = above * foot * Math.exp(-distance / (1300 + 900 * spur));
        // Where two hills overlap, their heights partly add up, which makes a col.
        rise =
          rise > height
            ? rise + (0.12 * height * height) / (rise + 1)
            : height + (0.12 * rise * rise) / (height + 1);
      }
    }
    const layers = Math.max(1, Math.min(8, Math.floor(Math.log2(1400 / grainM))));
    const rough = layered(ridges, east / 1100, north / 1100, layers);
    const crests = 0.5 - soft(rough);
    const range = 1 - 2.2 * soft(bends(east / 6200 + 7, north / 6200));
    const rolling = 50 + 110 * (spur - 0.55) + 90 * rough;
    const between = wildness * Math.max(0, range) * (0.7 + 0.6 * crests) * Math.max(0, 1 - rise / 300);
    let height =
      VALLEY_M +
      rise * (0.86 + 0.34 * crests) +
      between +
      Math.max(-20, rolling) * (0.35 + Math.min(1, (rise + between) / 260));
    if (waters.length > 0) {
      const shore = toShore(east, north) + 60 * rough;
      if (shore < SHORE_M) {
        const up = Math.max(0, shore) / SHORE_M;
        height = WATER_M + (height - WATER_M) * up * up * (3 - 2 * up);
      }
    }
    return Math.max(height, WATER_M);
  }
  return { heightAt, place };
}
