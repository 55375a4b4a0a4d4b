import { expect, test } from 'vitest';
import { binCountdown, normaliseBin } from './bin';

const HOUR_MS = 3_600_000;

test.each([
  [0, '7 days until deleted', 0],
  [4 * 24 + 1, '3 days until deleted', 0.58],
  [6 * 24 + 1, '23h left', 0.86],
  [6 * 24 + 23.5, 'Deletes soon', 1],
  [9 * 24, 'Deletes soon', 1],
  [-24, '8 days until deleted', 0],
])('%d hours after its deletion an activity says "%s"', (hours, label, passed) => {
  const now = Date.UTC(2026, 4, 9);
  const countdown = binCountdown(new Date(now - hours * HOUR_MS).toISOString(), now);
  expect(countdown.countdownLabel).toBe(label);
  expect(countdown.passed).toBeCloseTo(passed, 2);
});

test('only activities with a number and a name can be brought back', () => {
  const binRoutes = [
    { id: '12', name: ' Round ' },
    { id: 0, name: 'x' },
    { id: 1.5, name: 'x' },
    { id: 3, name: ' ' },
  ];
  expect(normaliseBin({ binRoutes })).toMatchObject([{ id: '12', name: 'Round', distance: 0 }]);
  expect(normaliseBin(null)).toEqual([]);
});
