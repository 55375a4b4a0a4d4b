import type { LineString } from 'geojson';
import { lazy } from './data';
import { METRES_PER_DEGREE, metresBetween } from './distances';
import type { Position } from './grid';
import { groundLayers } from './ground';

/** Greatest distance in metres between two points of a way. Ways can only meet at their points. */
const STEP_M = { path: 60, lane: 60, road: 60, main: 100 };
/** Two ways meet where their points are this close. */
const JUNCTION_M = 60;
const CELL_DEG = 0.002;

export type WayKind = 'path' | 'lane' | 'road' | 'main';

const KINDS: WayKind[] = ['path', 'lane', 'road', 'main'];

interface Step {
  to: number;
  metres: number;
  kind: WayKind;
}

/** The network of all ways that can be walked: points, and the steps between them. */
export interface PathNetwork {
  places: Position[];
  steps: Step[][];
  /** The points around a place, nearest first. */
  near: (place: Position, withinM: number) => { at: number; metres: number }[];
}

/** Adds points to a line, so that neighbours are never further apart than `stepM`. */
export function withSteps(line: Position[], stepM: number): Position[] {
  return line.flatMap((place, i) => {
    const next = line[i + 1];
    if (!next) return [place];
    const count = Math.max(1, Math.ceil(metresBetween(place, next) / stepM));
    return Array.from({ length: count }, (_, k): Position => {
      const share = k / count;
      return [place[0] + (next[0] - place[0]) * share, place[1] + (next[1] - place[1]) * share];
    });
  });
}

const cellKey = (column: number, row: number) => column * 1e6 + row;

function createIndex(places: Position[]) {
  const cells = new Map<number, number[]>();
  const cellOf = ([lng, lat]: Position) =>
    [Math.floor((lng + 40) / CELL_DEG), Math.floor(lat / CELL_DEG)] as const;
  places.forEach((place, at) => {
    const key = cellKey(...cellOf(place));
    const cell = cells.get(key);
    if (cell) cell.push(at);
    else cells.set(key, [at]);
  });
  return (place: Position, withinM: number) => {
    const [column, row] = cellOf(place);
    const rows = Math.ceil(withinM / (CELL_DEG * METRES_PER_DEGREE));
    const columns = Math.ceil(rows / Math.cos((place[1] * Math.PI) / 180));
    const found: { at: number; metres: number }[] = [];
    for (let x = column - columns; x <= column + columns; x++) {
      for (let y = row - rows; y <= row + rows; y++) {
        for (const at of cells.get(cellKey(x, y)) ?? []) {
          const metres = metresBetween(places[at]!, place);
          if (metres <= withinM) found.push({ at, metres });
        }
      }
    }
    return found.sort((a, b) => a.metres - b.metres);
  };
}

/** Built from the lines that the map draws, without motorways. */
export const pathNetwork = lazy((): PathNetwork => {
  const places: Position[] = [];
  const steps: Step[][] = [];
  const wayOf: number[] = [];
  const join = (a: number, b: number, kind: WayKind) => {
    const metres = metresBetween(places[a]!, places[b]!);
    steps[a]!.push({ to: b, metres, kind });
    steps[b]!.push({ to: a, metres, kind });
  };
  const lines = [...groundLayers.path!(), ...groundLayers.road!()];
  for (const [way, { geometry, properties }] of lines.entries()) {
    const kind = KINDS.find((known) => known === properties!.kind);
    if (!kind) continue;
    const line = (geometry as LineString).coordinates as Position[];
    for (const [i, place] of withSteps(line, STEP_M[kind]).entries()) {
      places.push(place);
      steps.push([]);
      wayOf.push(way);
      if (i > 0) join(places.length - 2, places.length - 1, kind);
    }
  }
  const near = createIndex(places);
  for (const [at, place] of places.entries()) {
    const joined = new Set<number>();
    for (const { at: other } of near(place, JUNCTION_M)) {
      const way = wayOf[other]!;
      // Each point joins another way once. If the other point came first, it has made the junction already.
      if (way === wayOf[at] || joined.has(way)) continue;
      joined.add(way);
      if (other > at) join(at, other, 'path');
    }
  }
  return { places, steps, near };
});
