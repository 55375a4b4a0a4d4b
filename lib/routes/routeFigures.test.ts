import { expect, it } from 'vitest';
import { estimateRouteDuration } from './routeFigures';

it.each([
  ['Hiking', 10_000, 500, 13_500],
  ['Trail Run', 8000, 100, 4200],
  ['an activity of the future', 10_000, 500, 13_500],
  ['Hiking', 0, 0, 9],
])('expects a time for %s over %d m with %d m of climb', (activity, distance, ascent, seconds) =>
  expect(estimateRouteDuration(distance, ascent, activity)).toBe(seconds),
);
