import { readNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { readLngLat } from './features';

interface PointFeature {
  geometry: { coordinates: readonly unknown[] };
}

/**
 * Features sorted by the cells of a square grid: column by column from the west, and each column from the south. To
 * search a box, one run of the arrays per column is enough.
 */
interface GeoPointIndex<Feature extends PointFeature> {
  cellSize: number;
  features: Feature[];
  /** The cell of each feature. */
  cells: Float64Array;
  /** The longitude and latitude of each feature, one after the other. */
  positions: Float64Array;
}

const DEFAULT_CELL_DEGREES = 0.2;

/** Combines column and row in one number, which sorts by column and then by row. */
const ROWS = 2 ** 26;
const cellKey = (column: number, row: number) => column * ROWS + row;

export function buildGeoPointIndex<Feature extends PointFeature>(
  features: readonly Feature[],
  cellSize = DEFAULT_CELL_DEGREES,
): GeoPointIndex<Feature> {
  const size = Number.isFinite(cellSize) && cellSize > 0 ? cellSize : DEFAULT_CELL_DEGREES;
  const placed: { feature: Feature; lng: number; lat: number; cell: number }[] = [];
  for (const feature of features) {
    const place = readLngLat(feature.geometry?.coordinates);
    if (!place) continue;
    const [lng, lat] = place;
    placed.push({ feature, lng, lat, cell: cellKey(Math.floor(lng / size), Math.floor(lat / size)) });
  }
  placed.sort((a, b) => a.cell - b.cell);
  return {
    cellSize: size,
    features: placed.map(({ feature }) => feature),
    cells: Float64Array.from(placed, ({ cell }) => cell),
    positions: Float64Array.from(placed.flatMap(({ lng, lat }) => [lng, lat])),
  };
}

/** Binary search from `start` for the first index whose cell isn't below the given one. */
function firstFrom(cells: Float64Array, cell: number, start: number): number {
  let end = cells.length;
  while (start < end) {
    const middle = (start + end) >> 1;
    if ((cells[middle] as number) < cell) start = middle + 1;
    else end = middle;
  }
  return start;
}

/** The features inside the box between two opposite corners, edges included. */
export function queryGeoPointIndex<Feature extends PointFeature>(
  { cellSize, features, cells, positions }: GeoPointIndex<Feature>,
  corner: LngLat,
  opposite: LngLat,
): Feature[] {
  const found: Feature[] = [];
  const [a, b] = [readNumber(corner?.[0]), readNumber(opposite?.[0])];
  const [c, d] = [readNumber(corner?.[1]), readNumber(opposite?.[1])];
  if (a === undefined || b === undefined || c === undefined || d === undefined) return found;
  const [west, east] = [Math.min(a, b), Math.max(a, b)];
  const [south, north] = [Math.min(c, d), Math.max(c, d)];

  const [firstRow, lastRow] = [Math.floor(south / cellSize), Math.floor(north / cellSize)];
  const lastColumn = Math.floor(east / cellSize);
  let at = 0;
  for (let column = Math.floor(west / cellSize); column <= lastColumn; column++) {
    at = firstFrom(cells, cellKey(column, firstRow), at);
    const end = cellKey(column, lastRow);
    for (; at < cells.length && (cells[at] as number) <= end; at++) {
      const lng = positions[2 * at] as number;
      const lat = positions[2 * at + 1] as number;
      if (lng >= west && lng <= east && lat >= south && lat <= north) found.push(features[at] as Feature);
    }
  }
  return found;
}
