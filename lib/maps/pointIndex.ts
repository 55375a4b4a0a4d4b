import { readNumber } from '@/lib/api/read';
import { isLatitude, isLongitude, type LngLat } from './geo';

interface PointFeature {
  geometry: { coordinates: readonly unknown[] };
}

/** Features by square cells of so many degrees, so that a query looks only where its box lies. */
export interface GeoPointIndex<Feature extends PointFeature> {
  cellSize: number;
  /** From "column:row" to the features of that cell, in the order in which they came. */
  cells: Map<string, Feature[]>;
}

const DEFAULT_CELL_DEGREES = 0.2;

const asNumber = (value: unknown) => (typeof value === 'number' ? value : readNumber(value));

export function buildGeoPointIndex<Feature extends PointFeature>(
  features: readonly Feature[],
  cellSize = DEFAULT_CELL_DEGREES,
): GeoPointIndex<Feature> {
  const size = Number.isFinite(cellSize) && cellSize > 0 ? cellSize : DEFAULT_CELL_DEGREES;
  const cells = new Map<string, Feature[]>();
  for (const feature of features) {
    const coordinates = feature.geometry?.coordinates;
    if (!Array.isArray(coordinates) || coordinates.length < 2) continue;
    const lng = asNumber(coordinates[0]);
    const lat = asNumber(coordinates[1]);
    if (!isLongitude(lng) || !isLatitude(lat)) continue;
    const key = `${Math.floor(lng / size)}:${Math.floor(lat / size)}`;
    const cell = cells.get(key);
    if (cell) cell.push(feature);
    else cells.set(key, [feature]);
  }
  return { cellSize: size, cells };
}

/** The features inside the box between two opposite corners, edges included, cell by cell from the west. */
export function queryGeoPointIndex<Feature extends PointFeature>(
  { cellSize, cells }: GeoPointIndex<Feature>,
  corner: LngLat,
  opposite: LngLat,
): Feature[] {
  const [west, east] = ends(corner?.[0], opposite?.[0]);
  const [south, north] = ends(corner?.[1], opposite?.[1]);
  const found: Feature[] = [];
  if (!Number.isFinite(west + east + south + north)) return found;

  const [firstColumn, lastColumn] = [Math.floor(west / cellSize), Math.floor(east / cellSize)];
  const [firstRow, lastRow] = [Math.floor(south / cellSize), Math.floor(north / cellSize)];

  const take = (column: number, row: number, cell: Feature[] | undefined) => {
    if (!cell) return;
    // Only a cell on the box's edge can hold features outside it.
    if (column > firstColumn && column < lastColumn && row > firstRow && row < lastRow) {
      for (const feature of cell) found.push(feature);
      return;
    }
    for (const feature of cell) {
      const { coordinates } = feature.geometry;
      const lng = asNumber(coordinates[0]) as number;
      const lat = asNumber(coordinates[1]) as number;
      if (lng >= west && lng <= east && lat >= south && lat <= north) found.push(feature);
    }
  };

  const covered = (lastColumn - firstColumn + 1) * (lastRow - firstRow + 1);
  if (covered <= cells.size) {
    for (let column = firstColumn; column <= lastColumn; column++) {
      for (let row = firstRow; row <= lastRow; row++) take(column, row, cells.get(`${column}:${row}`));
    }
    return found;
  }
  // A box far larger than the data: walk the cells that there are.
  const inside = [...cells.entries()]
    .map(([key, cell]) => ({ place: key.split(':').map(Number) as [number, number], cell }))
    .filter(
      ({ place: [column, row] }) =>
        column >= firstColumn && column <= lastColumn && row >= firstRow && row <= lastRow,
    )
    .sort((a, b) => a.place[0] - b.place[0] || a.place[1] - b.place[1]);
  for (const { place, cell } of inside) take(...place, cell);
  return found;
}

function ends(a: unknown, b: unknown): [number, number] {
  const [from, to] = [asNumber(a) ?? Number.NaN, asNumber(b) ?? Number.NaN];
  return from < to ? [from, to] : [to, from];
}
