import { expect, test } from 'vitest';
import {
  type ChallengeTotals,
  challengesOf,
  comparisonText,
  ownChallengeTotals,
  walkerChallengeTotals,
} from './challenges';

const NOTHING: ChallengeTotals = { distKm: 0, elevM: 0, activityCount: 0, summitCount: 0 };
const having = (totals: Partial<ChallengeTotals>) => challengesOf({ ...NOTHING, ...totals });

test('a new walker stands at the foot of all four ladders', () => {
  const challenges = having({});
  expect(Object.values(challenges).map(({ passed, badges, next }) => [passed, badges.length, next])).toEqual([
    [0, 20, { label: 'Length of Windermere', remaining: '16.9 km', pct: 0 }],
    [0, 10, { label: 'Scafell Pike', remaining: '978 m↑', pct: 0 }],
    [0, 9, { label: 'First Steps', remaining: '1 more', pct: 0 }],
    [0, 8, { label: 'First Summit', remaining: '1 more', pct: 0 }],
  ]);
  expect(comparisonText(challenges)).toBeNull();
});

test('a value equal to a threshold passes it, and the rest counts towards the next', () => {
  const { activities, distance, ascent } = having({ activityCount: 10, distKm: 1000, elevM: 1345 });
  expect(activities).toMatchObject({
    passed: 3,
    next: { label: 'Route Collector', remaining: '15 more', pct: 0 },
  });
  expect(distance).toMatchObject({ passed: 12, next: { remaining: '406.6 km' } });
  expect(distance.next!.pct).toBeCloseTo(7.8, 1);
  expect(ascent).toMatchObject({
    passed: 3,
    stat: '1.3k',
    next: { label: 'Mont Blanc', remaining: '3.5 km↑' },
  });
  expect(comparisonText(having({ distKm: 1000 }))).toBe("You've walked the equivalent of Length of UK!");
  expect(comparisonText(having({ distKm: 1000, elevM: 1345 }))).toMatch(
    /climbed the equivalent of Ben Nevis/,
  );
  expect(comparisonText(having({ distKm: 1000 }), 'Siân')).toBe(
    'Siân has walked the equivalent of Length of UK!',
  );
  expect(having({ activityCount: 500 }).activities).toMatchObject({ passed: 9, next: null });
});

test('totals of older services are counted from their lists', () => {
  const routes = [{}, { completed: false }, { completed: true }];
  expect(ownChallengeTotals({ counters: { totalDistKm: '12.5' }, routes })).toEqual({
    ...NOTHING,
    distKm: 12.5,
    activityCount: 2,
  });
});

const stats = { distanceKm: -5, elevationKm: 2.5, hillCount: 7.9 };

test.each([
  [{ stats }, { ...NOTHING, elevM: 2500, summitCount: 7 }],
  [{ stats, visibility: { challenges: false } }, null],
  [{ stats, visibility: { activityStats: false } }, null],
  [{ stats, isPrivate: true }, null],
  [
    { stats, isPrivate: true, canViewContent: true },
    { ...NOTHING, elevM: 2500, summitCount: 7 },
  ],
])('of another walker, %j shows %j', (reply, totals) => expect(walkerChallengeTotals(reply)).toEqual(totals));
