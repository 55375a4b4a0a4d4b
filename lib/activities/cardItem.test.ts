import { expect, test } from 'vitest';
import { normaliseActivityCardItem, normaliseActivityCardItems } from './cardItem';
import { activityBadge, formatActivityDateLabel, isJournalActivity } from './labels';
import { normaliseTraceSegments } from './trace';

const read = (entry: object) => normaliseActivityCardItem({ id: 7, ...entry })!;

test('an entry of a feed is read field by field, whatever it holds', () => {
  expect(normaliseActivityCardItems([[], null, { id: ' ' }, { id: true }, { id: 0 }])).toMatchObject([
    {
      id: '0',
      name: 'Untitled activity',
      description: null,
      distance: 0,
      createdAt: '',
      startTime: null,
      isLiked: false,
      tracePoints: [],
      traceSegments: null,
      user: null,
    },
  ]);
  expect(
    read({ isLiked: 1, isSaved: 'true', likeCount: '3.9', temperature: null, distance: -5 }),
  ).toMatchObject({
    isLiked: false,
    isSaved: false,
    likeCount: 3,
    temperature: null,
    distance: 0,
  });
});

test.each([
  ['1,2', 12],
  ['12.5k', 12_500],
  ['1.2M', 1_200_000],
  ['5 steps', 0],
  [812.7, 812],
  [-4, 0],
])('%j steps are %i', (steps, expected) => {
  expect(read({ steps }).steps).toBe(expected);
});

test('a place that is missing is nowhere, not in the Gulf of Guinea', () => {
  const item = read({
    tracePoints: [[null, null], ['54.5', '-3.1'], [91, 0], [0, 181], [54], ['', '']],
    fellPoints: [
      { lat: null, lng: -3 },
      { lat: 54.5, lng: -3.1, icon: 4 },
    ],
  });
  expect(item.tracePoints).toEqual([[54.5, -3.1]]);
  expect(item.fellPoints).toEqual([{ lat: 54.5, lng: -3.1 }]);
});

test('one damaged point, and a track counts as one without gaps', () => {
  const [a, b] = [[[54, -3]], [[55, -4]]];
  expect(normaliseTraceSegments([a, b])).toEqual([a, b]);
  for (const damaged of [[a], [a, []], [a, [[null, 0]]], Array(101).fill(a)])
    expect(normaliseTraceSegments(damaged)).toBeNull();
  const half = Array(10_000).fill([54, -3]);
  expect(normaliseTraceSegments([half, half])).toHaveLength(2);
  expect(normaliseTraceSegments([half, half, a])).toBeNull();
});

test('hills keep their lists, colours only when they are some', () => {
  const [fell] = read({
    fellNames: [
      { name: ' Helvellyn ', color: ' #FF0000 ', height: null, isWainwright: '1', isMunro: 'True' },
    ],
  }).fellNames;
  expect(fell).toEqual({ name: 'Helvellyn', slug: null, color: '#FF0000', height: null, isWainwright: true });
  expect(read({ fellNames: [{ name: 'A', color: '#ff00' }, { name: ' ' }] }).fellNames).toMatchObject([
    { color: null },
  ]);
});

test('an activity without a user gets the fallback member', () => {
  const me = { id: 4, name: ' ', image: null };
  const walker = { id: '4', name: 'Scarrowden member', image: null };
  expect(normaliseActivityCardItem({ id: 1, user: [] }, me)?.user).toEqual(walker);
  expect(normaliseActivityCardItem({ id: 1, user: { name: 'Ann' } }, me)?.user?.name).toBe('Ann');
});

test('a journal is one by its type or its source', () => {
  expect(isJournalActivity({ activityType: ' Journal ' })).toBe(true);
  expect(isJournalActivity({ activityType: 'hiking', sourceId: 'journal' })).toBe(true);
  expect(isJournalActivity({ sourceId: 'Journal' })).toBe(false);
  expect(activityBadge('journal')?.label).toBe('Journal');
  expect(activityBadge('walk')?.label).toBe('Walking');
  expect(activityBadge('')).toBeNull();
});

test.each([
  [new Date(2027, 2, 1, 9, 5), 'Today at 09:05'],
  [new Date(2027, 1, 28, 18, 2), 'Yesterday at 18:02'],
  [new Date(2027, 1, 27, 18, 2), '27 Feb 2027 18:02'],
  [new Date(2027, 2, 2, 7, 0), '2 Mar 2027 07:00'],
])('%s is "%s"', (date, label) => {
  expect(formatActivityDateLabel(date.toISOString(), new Date(2027, 2, 1, 0, 30))).toBe(label);
  expect(formatActivityDateLabel('someday')).toBe('');
});
