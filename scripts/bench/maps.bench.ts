import KDBush from 'kdbush';
import type { LngLat } from '@/lib/geo';
import { normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { buildGeoPointIndex, queryGeoPointIndex } from '@/lib/maps/pointIndex';
import { cleanStyleForMapLibre } from '@/lib/maps/styleCleaning';
import { time } from './time';

const HILLS = 20_000;

const times = (value: number, baseline: number) => `${(value / baseline).toFixed(2)} ×`;

const catalogue = JSON.stringify({
  type: 'FeatureCollection',
  features: Array.from({ length: HILLS }, (_, i) => ({
    type: 'Feature',
    id: i,
    geometry: {
      type: 'Point',
      coordinates: [-8 + ((i * 7919) % 10007) / 1000, 50 + ((i * 104729) % 9973) / 1000],
    },
    properties: {
      name: `Hill ${i}`,
      slug: `hill-${i}`,
      metres: 300 + (i % 900),
      area: 'Highlands',
      isMunro: i % 9 === 0,
    },
  })),
});
const parse = time(21, () => JSON.parse(catalogue));
const read = time(21, () => normaliseMapFellFeatureCollection(JSON.parse(catalogue)));
console.log(
  `reading ${HILLS} hills: ${read.toFixed(1)} ms, ${times(read, parse)} JSON.parse of the same text`,
);

const { features } = normaliseMapFellFeatureCollection(JSON.parse(catalogue));
const box: [LngLat, LngLat] = [
  [-3.4, 54.3],
  [-2.9, 54.7],
];
const [[west, south], [east, north]] = box;
const index = buildGeoPointIndex(features);
const tree = new KDBush(features.length);
for (const { geometry } of features) tree.add(...geometry.coordinates);
tree.finish();

const repeat = (work: () => unknown) => () => {
  for (let i = 0; i < 200; i++) work();
};
const query = time(
  51,
  repeat(() => queryGeoPointIndex(index, ...box)),
);
const loop = time(
  11,
  repeat(() =>
    features.filter(({ geometry: { coordinates } }) => {
      const [lng, lat] = coordinates;
      return lng >= west && lng <= east && lat >= south && lat <= north;
    }),
  ),
);
const kdbush = time(
  51,
  repeat(() => tree.range(west, south, east, north).map((i) => features[i])),
);
console.log(
  `finding the hills on a screen: ${times(query, loop)} a plain loop, ${times(query, kdbush)} kdbush`,
);

const style = {
  version: 8,
  sources: { scarrowden: { type: 'vector', tiles: ['/tiles/{z}/{x}/{y}'] } },
  layers: Array.from({ length: 300 }, (_, i) => ({
    id: `layer ${i}`,
    type: i % 3 ? 'line' : 'symbol',
    source: 'scarrowden',
    'source-layer': 'paths',
    filter: ['all', ['==', ['get', 'class'], 'path'], ['>=', ['zoom'], i % 16]],
    layout: { 'text-font': ['Noto Sans Bold'], 'text-field': ['get', 'name'] },
    paint: { 'line-width': ['interpolate', ['linear'], ['zoom'], 8, 1, 16, 4], 'line-dasharray': 2 },
  })),
};
const clean = time(51, () => cleanStyleForMapLibre(style, null));
console.log(`cleaning a style of 300 layers: ${clean.toFixed(2)} ms, ${times(clean, 16)} a frame`);
