import type { Position } from 'geojson';
import { expect, it } from 'vitest';
import { boundsOf, type LngLat } from '@/lib/geo';
import { BUNDLED_MAP_OVERLAYS, styleWithBundledMapOverlays } from './bundledOverlays';

const collection = (path: string) => BUNDLED_MAP_OVERLAYS.get(path)!;

const countBy = (path: string, property: string) => {
  const counts: Record<string, number> = {};
  for (const { properties } of collection(path).features) {
    counts[properties![property]] = (counts[properties![property]] ?? 0) + 1;
  }
  return counts;
};

it('ships labels of countries, parks and hill areas, and of the lakes of the Lake District', () => {
  expect([...BUNDLED_MAP_OVERLAYS.keys()]).toEqual([
    '/national-parks-labels.geojson',
    '/lake-district-lakes.geojson',
    '/map-boundaries/scarrowden-land-fallback.geojson',
  ]);
  expect(countBy('/national-parks-labels.geojson', 'tier')).toEqual({ country: 4, region: 14, area: 24 });
  expect(countBy('/lake-district-lakes.geojson', 'labelRank')).toEqual({ major: 10, lake: 7, tarn: 4 });
});

it('ships the land, the British islands first, as closed outlines', () => {
  const { features } = collection('/map-boundaries/scarrowden-land-fallback.geojson');
  const outlines = features.map(({ properties, geometry }) => {
    if (geometry.type !== 'Polygon' && geometry.type !== 'MultiPolygon') throw new Error(geometry.type);
    const polygons = geometry.type === 'Polygon' ? [geometry.coordinates] : geometry.coordinates;
    const rings = polygons.flat() as Position[][];
    for (const ring of rings) expect(ring[0]).toEqual(ring.at(-1));
    const box = boundsOf(rings.flat() as LngLat[])!.map((edge) => Number(edge.toFixed(1)));
    return [properties!.iso_a3, rings.length, rings.flat().length, box];
  });
  expect(outlines.slice(0, 4)).toEqual([
    ['JEY', 1, 9, [-2.2, 49.2, -2, 49.3]],
    ['GGY', 1, 7, [-2.6, 49.4, -2.5, 49.5]],
    ['IMN', 1, 15, [-4.8, 54.1, -4.3, 54.4]],
    ['GBR', 23, 986, [-8.1, 50, 1.7, 60.8]],
  ]);
  expect(outlines.slice(4).map(([code]) => code)).toContain('IRL');
});

const HOST = 'https://scarrowden.example';

it.each([
  ['/lake-district-lakes.geojson', true],
  [`${HOST}/lake-district-lakes.geojson`, true],
  ['/lake-district-lakes.geojson?v=2', false],
  ['/Lake-district-lakes.geojson', false],
  ['https://elsewhere.example/lake-district-lakes.geojson', false],
])('source %s is shipped: %s', (data, isShipped) => {
  const lakes = { type: 'FeatureCollection', features: [] };
  const style = { version: 8, sources: { lakes: { type: 'geojson', data, tolerance: 1 }, base: {} } };
  const result = styleWithBundledMapOverlays(style, new Map([['/lake-district-lakes.geojson', lakes]]), HOST);
  if (!isShipped) expect(result).toBe(style);
  else {
    const sources = { lakes: { type: 'geojson', data: lakes, tolerance: 1 }, base: {} };
    expect(result).toEqual({ version: 8, sources });
  }
});
