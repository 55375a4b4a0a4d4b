import { expect, it } from 'vitest';
import { seaLevelAt } from './seaLevel';

it.each([
  ['Scafell Pike', 54.454, -3.212, 53],
  ['Ben Nevis', 56.797, -5.004, 55],
  ['Mont Blanc', 45.833, 6.865, 53],
  ['the date line', -20, 180, 50],
  ['the south pole', -90, 0, -30],
])('knows the level of the sea at %s', (_, latitude, longitude, expected) => {
  expect(Math.abs(seaLevelAt(latitude, longitude) - expected)).toBeLessThan(6);
});
