import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { buildGeoPointIndex, queryGeoPointIndex } from './pointIndex';

const at = (...coordinates: unknown[]) => ({ geometry: { coordinates } });

/** Hills spread over Britain. Their positions are calculated, so they are the same in every run. */
const hills = Array.from({ length: 3000 }, (_, i) =>
  at(-8 + ((i * 7919) % 10007) / 1000, 50 + ((i * 104729) % 9973) / 1000),
);

it.each<[string, LngLat, LngLat]>([
  ['a screen', [-3.3, 54.3], [-2.9, 54.6]],
  ['corners the other way round', [-2.9, 54.6], [-3.3, 54.3]],
  ['the whole earth', [-180, -90], [180, 90]],
  ['an edge', hills[5]?.geometry.coordinates as LngLat, hills[9]?.geometry.coordinates as LngLat],
  ['the sea', [20, 10], [21, 11]],
])('finds the same hills as a search through all of them: %s', (_, corner, opposite) => {
  const inside = hills.filter(({ geometry: { coordinates } }) =>
    [0, 1].every((axis) => {
      const [value, a, b] = [coordinates[axis] as number, corner[axis] as number, opposite[axis] as number];
      return value >= Math.min(a, b) && value <= Math.max(a, b);
    }),
  );
  const found = queryGeoPointIndex(buildGeoPointIndex(hills), corner, opposite);
  expect(new Set(found)).toEqual(new Set(inside));
  expect(found).toHaveLength(inside.length);
});

it('leaves out what has no place on earth, and answers a broken box with nothing', () => {
  const index = buildGeoPointIndex([at(181, 0), at(0, -91), at(1), at('x', 2), at('-3.1', '54.5')], -1);
  expect(queryGeoPointIndex(index, [-180, -90], [180, 90])).toEqual([at('-3.1', '54.5')]);
  expect(queryGeoPointIndex(index, [Number.NaN, 0], [180, 90])).toEqual([]);
});
