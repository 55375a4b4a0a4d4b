import { expect, test } from 'vitest';
import { normaliseSummitLogPage } from './summitLog';

const hills = (count: number) => Array.from({ length: count }, (_, id) => ({ id, name: `Hill ${id}` }));

test.each([
  [{ hasMore: true, page: 2, nextPage: 2 }, 5, null],
  [{ hasMore: true, page: 3 }, 5, 4],
  [{ hasMore: true, page: 3 }, 0, null],
  [{ hasMore: 'true', nextPage: 4 }, 5, null],
  [{ hasMore: true, page: 2.5 }, 5, 8],
])('after %j with %i hills comes page %s', (pagination, count, nextPage) => {
  const page = normaliseSummitLogPage({ fells: hills(count), pagination }, 7)!;
  expect(page.pagination).toMatchObject({ hasMore: nextPage !== null, nextPage });
});

test('a page keeps sound hills and lists only', () => {
  const page = normaliseSummitLogPage({
    fells: [
      { id: 0, name: ' Skiddaw ', isMunro: 1, isWainwright: true, metres: '931' },
      { id: 1, name: ' ' },
      { name: 'x' },
    ],
    classProgress: [
      { key: 'isMunro', label: 'Munro', count: 40, total: 30, color: '#ABC' },
      { key: 'isMunro', label: 'Munro', count: 1, total: 0 },
    ],
    uniqueCount: 42,
  })!;
  expect(page.fells).toHaveLength(1);
  expect(page.fells[0]).toMatchObject({
    id: '0',
    name: 'Skiddaw',
    metres: 931,
    isMunro: false,
    isWainwright: true,
  });
  expect(page.classProgress).toEqual([{ key: 'isMunro', label: 'Munro', count: 30, total: 30, color: null }]);
  expect(page).toMatchObject({ name: 'User', locked: false, pagination: { total: 42 } });
  expect(normaliseSummitLogPage([])).toBeNull();
});
