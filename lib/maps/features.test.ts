import { expect, it } from 'vitest';
import {
  normaliseMapFeatureCollection,
  normaliseMapFeatureProperties,
  normaliseMapFellFeatureCollection,
} from './features';

const collection = (...features: unknown[]) => ({ type: 'FeatureCollection', features });
const line = (count: number) => ({
  geometry: { type: 'LineString', coordinates: Array.from({ length: count }, (_, i) => [-3 + i / 100, 54]) },
});

it('reads the hills of a catalogue with rubbish in it', () => {
  const point = (...coordinates: unknown[]) => ({ type: 'Point', coordinates });
  const catalogue = collection(
    null,
    'hill',
    {
      id: 7,
      geometry: point('-3.21', '54.45', 978),
      properties: { name: ' Scafell Pike ', metres: 978, deep: {} },
    },
    { geometry: point(-3.2, 54.4), properties: { name: 42 } },
    { geometry: point(-3.2, 95), properties: { name: 'Too far north' } },
    { geometry: { type: 'LineString', coordinates: [] }, properties: { name: 'A line' } },
    { geometry: point(-3.2, 54.4), properties: JSON.parse('{"name":"Odd","__proto__":"x"}') },
  );
  const { features } = normaliseMapFellFeatureCollection(catalogue);
  expect(features[0]).toEqual({
    type: 'Feature',
    id: 7,
    geometry: { type: 'Point', coordinates: [-3.21, 54.45] },
    properties: { name: 'Scafell Pike', metres: 978 },
  });
  expect(features.map((hill) => hill.properties.name)).toEqual(['Scafell Pike', 'Odd']);
  expect(Object.getPrototypeOf(features[1]?.properties)).toBe(Object.prototype);
  expect(normaliseMapFellFeatureCollection({ type: 'Feature' }).features).toEqual([]);
});

it('stops when the coordinate budget is spent, by rejected shapes too', () => {
  const lines = collection(line(4), line(4), line(4));
  expect(normaliseMapFeatureCollection(lines, { maxCoordinatePairs: 10 }).features).toHaveLength(2);

  const openRing = {
    geometry: {
      type: 'Polygon',
      coordinates: [
        [
          [0, 0],
          [1, 1],
          [2, 2],
        ],
      ],
    },
  };
  expect(
    normaliseMapFeatureCollection(collection(openRing, line(2)), { maxCoordinatePairs: 4 }).features,
  ).toEqual([]);
});

it('keeps altitudes and refuses shapes that it does not know', () => {
  const shapes = collection(
    {
      id: '',
      geometry: { type: 'Point', coordinates: [null, null, '12'] },
      properties: { list: [1, {}, 'a'] },
    },
    { id: true, geometry: { type: 'Point', coordinates: [1, 2, 'high'] } },
    { geometry: { type: 'constructor', coordinates: [1, 2] } },
  );
  expect(normaliseMapFeatureCollection(shapes).features).toEqual([
    {
      type: 'Feature',
      id: '',
      geometry: { type: 'Point', coordinates: [0, 0, 12] },
      properties: { list: [1, 'a'] },
    },
    { type: 'Feature', geometry: { type: 'Point', coordinates: [1, 2] }, properties: {} },
  ]);
});

it('reads properties whose names differ in blanks only', () => {
  const value = JSON.parse('{"__proto__": 1, " __proto__ ": 2, "a": {"toString": 1}}');
  expect(Object.entries(normaliseMapFeatureProperties(value)!)).toEqual([['__proto__', 2]]);
});
