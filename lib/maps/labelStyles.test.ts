import { expect, it } from 'vitest';
import { getFellWaypointRingSize, NATIVE_FELL_TIERS } from './labelStyles';

it('places the names and rings of every tier', () => {
  expect(NATIVE_FELL_TIERS.map((tier) => tier.toff)).toEqual([
    2.06, 1.95, 1.95, 1.87, 1.72, 1.7, 1.56, 1.41, 1.45,
  ]);
  expect(NATIVE_FELL_TIERS.map((tier) => getFellWaypointRingSize(tier.sz))).toEqual([
    47, 44, 44, 39, 36, 33, 30, 27, 26,
  ]);
});
