import { expect, it } from 'vitest';
import { isBasemapPeakLabelLayer, planNativeLakeLabels } from './basemapLabels';
import type { MapFeatureCollection } from './features';

const lakes = (
  ...list: [id: string | number, name: string, lng: number, lat: number][]
): MapFeatureCollection => ({
  type: 'FeatureCollection',
  features: list.map(([id, name, ...coordinates]) => ({
    type: 'Feature',
    geometry: { type: 'Point', coordinates },
    properties: { id, name },
  })),
});

it.each([
  [{ type: 'symbol', id: 'sc/Moorland names' }, true],
  [{ type: 'symbol', id: 'x', 'source-layer': 'OS/Names/District/Topography' }, true],
  [{ type: 'symbol', id: 'uphill' }, false],
  [{ type: 'line', id: 'Hill' }, false],
])('knows the base map’s own names for hills: %o', (layer, expected) =>
  expect(isBasemapPeakLabelLayer(layer)).toBe(expected),
);

it('names only the lakes that the style leaves unnamed', () => {
  const label = (id: string, more = {}) => ({ layers: [{ id, type: 'symbol', ...more }], sources: {} });
  const curated = lakes(['c', 'Windermere', -2.94, 54.36]);
  const runtime = lakes(
    ['near', 'Windermere', -2.95, 54.36],
    ['far', 'Windermere', -2.94, 54.41],
    [3, 'Windermere', -2.94, 54.36],
  );
  const styleWithCurated = label('lake names', { source: 'lake-labels' });

  expect(planNativeLakeLabels(styleWithCurated, curated, runtime)).toEqual({
    mode: 'curated-basemap',
    filter: ['!', ['in', ['get', 'id'], ['literal', ['near']]]],
  });
  expect(planNativeLakeLabels(styleWithCurated, curated, lakes())).toEqual({ mode: 'runtime' });
  expect(planNativeLakeLabels(label('Sat/Labels/Water', { minzoom: 12 }), curated, runtime)).toEqual({
    mode: 'basemap',
    maxZoom: 12,
  });
  expect(
    planNativeLakeLabels(label('sc/labels/water/medium', { source: 'lake-labels' }), null, runtime),
  ).toEqual({
    mode: 'runtime',
  });
});

it('plans for a style and lakes that are damaged', () => {
  const broken = { toString: 1 };
  const layers = [
    null,
    { id: broken, type: 'symbol', source: broken },
    { id: 'lakes', type: 'symbol', source: 'lake-labels' },
  ];
  const features = [null, {}, { geometry: { type: 'Point' }, properties: { name: 'x' } }];
  const damaged = { type: 'FeatureCollection', features } as unknown as MapFeatureCollection;
  expect(planNativeLakeLabels({ layers } as never, damaged, damaged)).toEqual({ mode: 'runtime' });
});
