import { expect, test } from 'vitest';
import { type StatDetail, statDetail } from './statDetails';
import { computeAccountStatsFigures, normaliseAccountStatsActivities } from './statistics';

const figuresOf = (...activities: object[]) =>
  computeAccountStatsFigures(
    normaliseAccountStatsActivities({ activities: activities.map((each, id) => ({ id, ...each })) }),
  )!;
const rowsOf = (detail: StatDetail | null, title: string) => {
  const card = detail?.cards.find((each) => each.title === title);
  return card && 'rows' in card ? card.rows : [];
};
const displays = (detail: StatDetail | null, title: string) =>
  rowsOf(detail, title).map(({ display }) => display);

test('a thousand kilometres are more than three of the journeys and most of the longest', () => {
  const detail = statDetail('distance', figuresOf({ distance: 1_000_000 }));
  expect(displays(detail, 'Journey Equivalents')).toEqual(['100%', '71%', '100%', '100%']);
  expect(detail?.hero.line).toBe('across 1 activity');
});

test('a mountain climbed whole is told in times, others in percent', () => {
  const detail = statDetail('elevation', figuresOf({ ascent: 1085 }));
  expect(displays(detail, 'Mountain Equivalents')).toEqual(['1.0×', '81%', '23%', '12%']);
  expect(detail?.ranking.activities).toMatchObject([
    { valuePrimary: '1,085 m', valueSub: 'Date unavailable' },
  ]);
});

test('the bars of paces run from the quickest to the slowest, and without any pace there is no page', () => {
  const paces = [550, 950, 150].map((duration, at) => ({
    distance: 1000,
    duration,
    activityType: ['hiking', 'walking', 'running'][at],
  }));
  const shares = rowsOf(statDetail('pace', figuresOf(...paces)), 'Average Pace by Activity Type').map(
    ({ label, share }) => [label, share],
  );
  expect(shares).toEqual([
    ['Hiking (1 act)', 0.5],
    ['Walking (1 act)', 0],
    ['Running (1 act)', 1],
  ]);
  expect(statDetail('pace', figuresOf({ distance: 90, duration: 60 }))).toBeNull();
});
