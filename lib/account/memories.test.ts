import { expect, test } from 'vitest';
import { scrollThumb, sectionAt } from '@/lib/ui/sectionScrollbar';
import { memoryMonths, normaliseMemories, searchMemories } from './memories';

const photo = (id: number, activityDate: string | null, change = {}) => ({
  id,
  url: `/api/photos/${id}/content`,
  createdAt: '2024-01-05T10:00:00Z',
  route: { id: 9, name: 'Over the tops', activityDate, hillNames: ['Ben Nevis'] },
  ...change,
});

test('only whole photos are kept', () => {
  const odd = [
    photo(0, null),
    photo(1, null, { createdAt: 'x' }),
    photo(2, null, { route: [] }),
    { ...photo(3, 'x'), id: '3' },
  ];
  expect(normaliseMemories(odd)).toMatchObject([{ id: 3, route: { activityDate: null } }]);
  expect(normaliseMemories({})).toEqual([]);
});

test('months come newest first and count all their photos, in whatever order the photos came', () => {
  const photos = normaliseMemories([
    photo(1, '2023-12-30T12:00:00Z'),
    photo(2, '2024-03-01T12:00:00Z'),
    photo(3, null),
    photo(4, '2024-03-09T12:00:00Z'),
  ]);
  const months = memoryMonths(photos, 3).map(({ monthLabel, count, photos: shown }) => [
    monthLabel,
    count,
    shown.length,
  ]);
  expect(months).toEqual([
    ['March 2024', 2, 1],
    ['January 2024', 1, 1],
    ['December 2023', 1, 1],
  ]);
});

test('a search finds whole words in every text of a photo', () => {
  const photos = normaliseMemories([photo(1, null), photo(2, null, { caption: 'Lunch' })]);
  const found = (query: string) => searchMemories(photos, query).length;
  expect(['  NEVIS ', 'lunch', '  ', 'over ben', '2024'].map(found)).toEqual([2, 1, 2, 0, 0]);
});

test('the thumb follows the list, and the list the finger', () => {
  const list = { height: 500, contentHeight: 5000, offset: 0 };
  expect(scrollThumb({ ...list, contentHeight: 500 })).toBeNull();
  expect(scrollThumb(list)).toMatchObject({ length: 52, top: 0, bubbleTop: 10 });
  const end = scrollThumb({ ...list, offset: 9999 })!;
  expect(end).toMatchObject({ top: 448, bubbleTop: 458 });
  expect([0, 500, 250].map(end.offsetFor)).toEqual([0, 4500, 2250]);

  const tops = new Map([
    ['c', 0],
    ['a', 900],
  ]);
  expect([0, 867, 868].map((offset) => sectionAt(['c', 'b', 'a'], tops, offset))).toEqual(['c', 'c', 'a']);
  expect(sectionAt([], tops, 0)).toBeNull();
});
