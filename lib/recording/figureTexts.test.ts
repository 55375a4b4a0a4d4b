import { expect, test } from 'vitest';
import {
  averagePace,
  formatClimb,
  formatDescent,
  formatDuration,
  formatLongDistance,
  formatMetres,
  formatPace,
  formatSteps,
} from './figureTexts';

test.each([
  [formatPace(330), '5:30'],
  [formatPace(59.6), '1:00'],
  [formatPace(0), '0:00'],
  [formatPace(3600), '60:00'],
  [formatPace(3601), '—'],
  [formatPace(Number.NaN), '—'],
  [formatPace(averagePace(600, 50)), '—'],
  [formatPace(averagePace(600, 2000)), '5:00'],
  [formatSteps(1000), '1000'],
  [formatSteps(1001), '1.0k'],
  [formatMetres(0), '0m'],
  [formatMetres(null), '—'],
  [formatClimb(0), '+0m'],
  [formatClimb(-0.4), '+0m'],
  [formatClimb(-12.4), '-12m'],
  [formatClimb(-12.5), '-12m'],
  [formatDescent(640.5), '-641m'],
  [formatDescent(0.4), '0m'],
  [formatLongDistance(999.6), '1000 m'],
  [formatLongDistance(1500), '1.50 km'],
  [formatDuration(3725), '1h 2m'],
  [formatDuration(125), '2m 05s'],
])('a walk shows %s', (shown, expected) => {
  expect(shown).toBe(expected);
});
