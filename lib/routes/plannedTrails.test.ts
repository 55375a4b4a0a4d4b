import { expect, it } from 'vitest';
import { normalisePlannedRouteLibrary } from './libraryRoutes';
import { choosePlannedTrails, regionsOf, toPlannedTrail } from './plannedTrails';
import { plannedTimeText, sharedTimeText } from './walkingTime';

const at = (lat: number, lng: number) => [
  [lng, lat],
  [lng + 0.001, lat],
];

const trails = normalisePlannedRouteLibrary([
  {
    id: 1,
    name: 'Round',
    distance: 9000,
    createdAt: '2026-05-01',
    mapPoints: at(54.5, -2.72),
    summitedFells: ['High Street'],
  },
  { id: 2, name: 'Écrin', distance: 12_000, createdAt: '2026-06-01', mapPoints: at(53, -4) },
  { id: 3, name: 'Zigzag' },
]).map(toPlannedTrail);

const chosen = (choice: Partial<Parameters<typeof choosePlannedTrails>[1]>) =>
  choosePlannedTrails(trails, { search: '', region: null, sort: 'added', ...choice }).map(({ id }) => id);

it('finds planned trails by name, hill and region, in each order', () => {
  expect(chosen({ search: '  ' })).toEqual([2, 1, 3]);
  expect(chosen({ search: 'high st' })).toEqual([1]);
  expect(chosen({ region: 'wales' })).toEqual([2]);
  expect(chosen({ sort: 'distance' })).toEqual([2, 1, 3]);
  expect(chosen({ sort: 'name' })).toEqual([2, 1, 3]);
  expect(regionsOf(trails).map(({ slug }) => slug)).toEqual(['lake-district', 'wales']);
});

it.each([
  [{ duration: 5400 }, '1h 30m', '1h 30m'],
  [{ distance: 10_000, ascent: 600, activityType: 'hiking' }, '~3h 51m', '~3h 30m'],
  [{ distance: 10_000, activityType: 'running' }, '~1h 20m', '~1h'],
  [{ distance: 99 }, null, null],
])('tells the time for %j', (way, planned, shared) => {
  const whole = { distance: null, ascent: null, duration: null, activityType: null, ...way };
  expect([plannedTimeText(whole), sharedTimeText(whole)]).toEqual([planned, shared]);
});
