import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  daysFromToday,
  formatAge,
  formatCount,
  formatDate,
  formatDistance,
  formatDuration,
  formatMinutes,
} from './format';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2027, 2, 1, 0, 30) });
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  [formatDate(new Date(2024, 8, 5, 9, 5)), '5 Sep 2024'],
  [formatDate(new Date(2024, 8, 5, 9, 5), 'dddd DD MMMM, HH:mm'), 'Thursday 05 September, 09:05'],
  [formatDate('soon'), null],
  [formatDate(undefined), null],
  [formatDate(new Date(Number.NaN)), null],
  [formatCount(1234567.4), '1,234,567'],
  [formatCount(999), '999'],
  [formatMinutes(3725), '62:05'],
  [formatMinutes(59.6), '1:00'],
  [formatDuration(3570), '59m'],
  [formatDuration(7200), '2h 0m'],
  [formatDuration(3570, { isRounded: true }), '1h'],
  [formatDuration(5400, { h: 'hr', m: 'min', isRounded: true }), '1hr 30min'],
  [formatDistance(999.6), '1000 m'],
  [formatDistance(12_345), '12.3 km'],
  [formatDistance(90, { m: null }), '0.1 km'],
])('%s', (text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  [-600, {}, 'just now'],
  [59, { now: 'now' }, 'now'],
  [60, {}, '1m ago'],
  [86_399, { ending: '' }, '23h'],
  [400 * 86_400, { ending: '' }, '400d'],
  [7 * 86_400 - 1, { dateFromDay: 7 }, '6d ago'],
  [7 * 86_400, { dateFromDay: 7 }, '22 Feb'],
] as const)('%i seconds ago, %j, is %s', (seconds, form, expected) => {
  expect(formatAge(Date.now() - seconds * 1000, form)).toBe(expected);
});

test('a calendar day has as many hours as it has', () => {
  expect(daysFromToday(new Date(2027, 1, 28, 23, 59))).toBe(-1);
  expect(daysFromToday(new Date(2027, 2, 1, 23, 59))).toBe(0);
  expect(daysFromToday(new Date(2027, 2, 29, 0, 10), new Date(2027, 2, 28, 0, 30))).toBe(1);
  expect(daysFromToday('')).toBeNull();
});
