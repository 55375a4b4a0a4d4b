import { expect, test } from 'vitest';
import { filterLists, readListLibrary } from './listLibrary';

const list = (title: string, more: object) => ({ id: 1, slug: title.toLowerCase(), title, ...more });
const titles = (lists: { title: string }[]) => lists.map(({ title }) => title);

test('lists come by progress, then by how well they are known, and without what can’t be shown', () => {
  const lists = readListLibrary({
    classifications: [
      list('Tump', { totalFells: 100 }),
      list('Munro', { totalFells: 282, rank: 2 }),
      list('Wainwright', { count: '214', rank: 1 }),
      list('Ethel', { totalFells: 10, baggedFells: 5 }),
      list(' ', { totalFells: 10 }),
      { title: 'No number', slug: 'x', id: 'x' },
      'nothing',
    ],
  });
  expect(titles(lists)).toEqual(['Ethel', 'Wainwright', 'Munro', 'Tump']);
  expect(lists[1]).toMatchObject({ totalFells: 214, countries: ['England'] });
});

test('lists are found by country and text, and empty ones are left out', () => {
  const lists = readListLibrary({
    classifications: [
      list('Munro', { totalFells: 282, countries: ['Scotland', 'Northern Ireland'] }),
      list('Ármunro', { totalFells: 3, countries: ['Wales'] }),
      list('Hewitt', { totalFells: 5, description: 'Not the munros', countries: 'all' }),
      list('Munro Top', { totalFells: 0 }),
    ],
  });
  expect(titles(filterLists(lists, 'All', ' MUNRO'))).toEqual(['Ármunro', 'Hewitt', 'Munro']);
  expect(titles(filterLists(lists, 'Wales', 'munro'))).toEqual(['Ármunro', 'Hewitt']);
});
