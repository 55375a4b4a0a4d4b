import { expect, test } from 'vitest';
import { readHillListFell } from './hillRow';
import { hillPathFromList, listPathFromHill } from './listOrigin';

test('a hill’s page leads back to its list, and the list to where it was opened from', () => {
  const list = new URLSearchParams({ from: 'fells', backLabel: 'Fells' });
  const hill = readHillListFell({ id: 1, name: 'Ben Nevis', slug: 'ben-nevis' })!;
  const [path, query] = hillPathFromList(hill, 'munro', (name) => list.get(name) ?? '').split('?');
  expect(path).toBe('/fell/ben-nevis');
  const page = new URLSearchParams(query);
  expect(listPathFromHill((name) => page.get(name) ?? '')).toBe(
    '/classification/munro?from=fells&backLabel=Fells',
  );
  expect(listPathFromHill(() => '')).toBe('/fells');
});
