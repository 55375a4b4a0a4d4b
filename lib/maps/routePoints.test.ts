import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { sanitizeRoutePoints } from './routePoints';
import { previewMapUrl, routeMapLabel } from './staticMaps';

/** A walk north-east in steps of about 10 m. It starts at Wasdale Head unless told otherwise. */
const walk = (count: number, [lng, lat]: LngLat = [-3.297, 54.4665]): LngLat[] =>
  Array.from({ length: count }, (_, i) => [lng + i * 0.0001, lat + i * 0.00006]);

const withStrays = (points: LngLat[], at: number, ...strays: LngLat[]) =>
  points.toSpliced(at, strays.length, ...strays);
const far: LngLat = [-3.9, 54.46];

it.each([
  ['a clean walk', walk(10), walk(10)],
  ['latitude first', walk(10).map(([lng, lat]): LngLat => [lat, lng]), walk(10)],
  ['a walk on Kilimanjaro', walk(10, [37.35, -3.07]), walk(10, [37.35, -3.07])],
  [
    'two stray fixes in a row, which may be real',
    withStrays(walk(10), 5, far, far),
    withStrays(walk(10), 5, far, far),
  ],
  ['a stray start', withStrays(walk(10), 0, far), walk(10).slice(1)],
  ['broken positions', [[Number.NaN, 1] as LngLat, ...walk(4)], walk(4)],
  ['two points, unchecked', [far, [500, 500] as LngLat], [far, [500, 500]]],
])('cleans %s', (_, route, expected) => expect(sanitizeRoutePoints(route)).toEqual(expected));

it('drops one stray fix on a long walk', () => {
  expect(sanitizeRoutePoints(withStrays(walk(50), 25, far))).not.toContainEqual(far);
});

it('sends at most 80 points, the ends among them', () => {
  const address = new URL(previewMapUrl(walk(10), '#f97316', { width: 300, height: 900 }));
  expect(address.searchParams.get('points')?.split(';')[0]).toBe('54.466500,-3.297000');
  expect(address.search).toMatch(/&colour=%23f97316&w=320&h=720&arrow=open-chevron-v1$/);
  const long = new URL(previewMapUrl(walk(500), '#f97316', { width: 300, height: 900 }));
  expect(long.searchParams.get('points')?.split(';')).toHaveLength(80);
});

it.each([
  [12345, 2, 'Route map, 12.3 kilometre route, 2 summits marked'],
  [0, 1, 'Route map, 1 summit marked'],
])('speaks of %s m and %i summits', (distance, summits, label) =>
  expect(routeMapLabel(distance, summits)).toBe(label),
);
