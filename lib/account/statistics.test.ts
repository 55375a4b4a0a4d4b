import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  type AccountStatsActivity,
  computeAccountStatsFigures,
  effortOf,
  normaliseAccountStatsActivities,
} from './statistics';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 2, 31, 12) }));
afterEach(() => void vi.useRealTimers());

const read = (...activities: object[]) =>
  normaliseAccountStatsActivities({ activities: activities.map((each, id) => ({ id, ...each })) });
const figuresOf = (...activities: object[]) => computeAccountStatsFigures(read(...activities))!;
const ids = (activities: AccountStatsActivity[]) => activities.map(({ id }) => id).join('');

test('entries without an id are left out, and unreadable figures are none', () => {
  const odd = [
    { id: ' ' },
    { id: null },
    [7],
    null,
    { id: ' a ', distance: '12.5', ascent: -3, createdAt: 'soon' },
  ];
  expect(normaliseAccountStatsActivities({ activities: odd })).toEqual([
    {
      id: 'a',
      name: 'Activity',
      distance: 12.5,
      ascent: null,
      duration: null,
      activityType: 'hiking',
      createdAt: '',
    },
  ]);
  expect(computeAccountStatsFigures(read())).toBeNull();
});

test('the pace is the mean of the paces of those activities that have one', () => {
  const walks = [
    { distance: 1000, duration: 600 },
    { distance: 10_000, duration: 3000 },
    { distance: 100, duration: 5 },
    { distance: 5000 },
  ];
  const figures = figuresOf(...walks);
  expect(figures).toMatchObject({ avgPaceSec: 450, bestPace: 300, worstPace: 600, paceCount: 2 });
  expect(figures.avgDistKm).toBeCloseTo(16.1 / 4);
  expect(ids(figures.topFast)).toBe('10');
});

test('rankings hold ten at most, and equals stay in the order of the list', () => {
  const figures = figuresOf(...Array.from({ length: 12 }, () => ({ distance: 500 })), { distance: 900 });
  expect(ids(figures.topDist)).toBe('12012345678');
  expect(ids(figures.topElev)).toBe('');
});

test('the charts hold the last six months by the calendar of the phone, also on the 31st', () => {
  const walks = [
    { createdAt: new Date(2025, 1, 28, 23, 30).toISOString(), distance: 400, duration: 4500, ascent: 90 },
    { createdAt: new Date(2024, 1, 28).toISOString(), distance: 9000 },
  ];
  const { mDist, mTime, mPace, totalDistKm } = figuresOf(...walks);
  expect(mDist.map(({ label }) => label)).toEqual(['OCT', 'NOV', 'DEC', 'JAN', 'FEB', 'MAR']);
  expect(mDist.map(({ display }) => display)).toEqual(['', '', '', '', '0km', '']);
  expect(mTime[4]).toMatchObject({ key: '2025-01', value: 1.25, display: '1.3h' });
  expect(mPace[4]).toMatchObject({ value: 11_250, display: '187:30' });
  expect(totalDistKm).toBe(9.4);
});

test('ten kilometres and 500 metres up are 1050 kcal and 167 flights of stairs', () => {
  expect(effortOf(10, 500)).toEqual({ kcal: 1050, flights: 167 });
});
