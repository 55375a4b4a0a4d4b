// Generates the high ground of the practice map. There is no elevation model for it. So this assumes that the
// ground rises around known summits and along the ridge paths between them, and falls towards lakes, rivers
// and roads. That is accurate enough for the map's tint, which is its only use. The output is committed. Run
// this again after changing the hills or lines: node scripts/makeUpland.mjs
import { writeFileSync } from 'node:fs';
import { contours } from 'd3-contour';
import { register } from 'tsx/esm/api';

register();
const { knownHills } = await import('../service/country/hills.ts');
const { isOnLand } = await import('../service/country/land.ts');
const { groundLayers, UPLAND_LEVELS_M } = await import('../service/country/ground.ts');

const OUTPUT = new URL('../service/data/upland.geo.json', import.meta.url);
const [WEST, SOUTH, EAST, NORTH] = [-10.7, 49.9, 1.9, 60.95];
const ACROSS = 0.008;
const DOWN = 0.0048;
const KM_PER_DEGREE = 111.195;
const columns = Math.round((EAST - WEST) / ACROSS);
const rows = Math.round((NORTH - SOUTH) / DOWN);

/** Calls `visit` with every grid cell near a place, and with its distance in km. */
function around([lng, lat], reachKm, visit) {
  const kmPerLng = KM_PER_DEGREE * Math.cos((lat * Math.PI) / 180);
  const column = (lng - WEST) / ACROSS;
  const row = (lat - SOUTH) / DOWN;
  const [wide, high] = [reachKm / kmPerLng / ACROSS, reachKm / KM_PER_DEGREE / DOWN];
  for (let y = Math.max(0, Math.ceil(row - high)); y <= Math.min(rows - 1, row + high); y++) {
    for (let x = Math.max(0, Math.ceil(column - wide)); x <= Math.min(columns - 1, column + wide); x++) {
      const km = Math.hypot((x - column) * ACROSS * kmPerLng, (y - row) * DOWN * KM_PER_DEGREE);
      if (km <= reachKm) visit(y * columns + x, km);
    }
  }
}

const heights = new Float64Array(columns * rows);
const raise = (place, metres, spread = 1) => {
  const widthKm = (1.1 + metres * 0.0026) * spread;
  around(place, widthKm * 3, (cell, km) => {
    heights[cell] += (metres * Math.exp(-((km / widthKm) ** 1.3))) ** 4;
  });
};
for (const { position, metres } of knownHills()) raise(position, metres);

// High hills stand on high ground, even if their neighbours aren't in the catalogue.
const plateau = new Float64Array(columns * rows);
for (const { position, metres } of knownHills()) {
  const widthKm = metres * 0.017;
  around(position, widthKm, (cell, km) => {
    plateau[cell] = Math.max(plateau[cell], metres * 0.34 * Math.exp(-((km / widthKm) ** 1.5)));
  });
}

const byPlace = new Map(knownHills().map((hill) => [hill.position.join(), hill.metres]));
for (const { geometry } of groundLayers.path()) {
  // Between two summits on the same path there is a ridge, a little lower than both.
  let last;
  for (const [at, place] of geometry.coordinates.entries()) {
    const metres = byPlace.get(place.join());
    if (!metres) continue;
    if (last && at - last.at < 90) {
      for (const between of geometry.coordinates.slice(last.at + 2, at - 1)) {
        raise(between, Math.min(metres, last.metres) * 0.82, 0.6);
      }
    }
    last = { at, metres };
  }
}
for (const [cell, height] of heights.entries()) heights[cell] = (height + plateau[cell] ** 4) ** 0.25;

const carve = (places, depth, widthKm) => {
  const least = new Map();
  for (const place of places) {
    around(place, widthKm * 2.5, (cell, km) => least.set(cell, Math.min(km, least.get(cell) ?? km)));
  }
  for (const [cell, km] of least) heights[cell] *= 1 - depth * Math.exp(-((km / widthKm) ** 2));
};
for (const { geometry } of groundLayers.water()) carve(geometry.coordinates[0], 0.6, 0.9);
for (const { geometry } of groundLayers.river()) carve(geometry.coordinates, 0.45, 0.8);
for (const { geometry } of groundLayers.road()) carve(geometry.coordinates, 0.35, 0.7);

for (let y = 0; y < rows; y++) {
  for (let x = 0; x < columns; x++) {
    const cell = y * columns + x;
    if (heights[cell] > 100 && !isOnLand([WEST + x * ACROSS, SOUTH + y * DOWN])) heights[cell] = 0;
  }
}

const place = ([x, y]) => [
  Number((WEST + (x - 0.5) * ACROSS).toFixed(4)),
  Number((SOUTH + (y - 0.5) * DOWN).toFixed(4)),
];
const features = contours()
  .size([columns, rows])
  .thresholds(UPLAND_LEVELS_M)(heights)
  .map(({ value, coordinates }) => ({
    type: 'Feature',
    properties: { metres: value },
    geometry: {
      type: 'MultiPolygon',
      coordinates: coordinates
        .filter(([ring]) => ring.length > 12)
        .map((polygon) => polygon.map((ring) => ring.map(place))),
    },
  }));
const text = JSON.stringify({ type: 'FeatureCollection', features }).replaceAll(
  '{"type":"Feature",',
  '\n{"type":"Feature",',
);
writeFileSync(OUTPUT, `${text}\n`);
console.log(`upland.geo.json: ${Math.round(text.length / 1000)} kB`);
