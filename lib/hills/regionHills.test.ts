import { expect, test } from 'vitest';
import { asObject, readRecords } from '@/lib/api/read';
import { type HillListFell, readHillListFell } from './hillRow';
import { ALL_AREAS, areaOptions, filterHills, sortHills } from './regionHills';

const HILLS = readRecords(
  [
    { id: '1', name: 'Great Gable', metres: 899, parentRange: 'Western Fells' },
    { id: 2, name: 'Árd Crags', height: '581', area: 'Lake District North West', isBagged: true },
    { id: 3, name: 'Scafell Pike', metres: 978, parentRange: 'Lake District South' },
    { id: 0, name: 'No number' },
    { id: 4, name: 'Castle Crag', metres: null, height: 290, isBagged: true, baggedAt: 'one day' },
  ],
  100,
  (value) => readHillListFell(asObject(value)),
);
const names = (hills: HillListFell[]) => hills.map(({ name }) => name.split(' ')[0]);
const EVERY = { search: '', area: ALL_AREAS, status: 'all' } as const;

test('hills are sorted by height, by name whatever the accents, and by what has been climbed', () => {
  expect(names(sortHills(HILLS, 'height', true))).toEqual(['Scafell', 'Great', 'Árd', 'Castle']);
  expect(names(sortHills(HILLS, 'name', false))).toEqual(['Árd', 'Castle', 'Great', 'Scafell']);
  expect(names(sortHills(HILLS, 'climbed', true))).toEqual(['Árd', 'Castle', 'Scafell', 'Great']);
});

test('hills are found by name, area and whether they were climbed', () => {
  expect(areaOptions(HILLS)).toEqual(['All', 'Lake District South', 'North West', 'Other', 'Western Fells']);
  expect(names(filterHills(HILLS, { ...EVERY, search: 'CR' }))).toEqual(['Árd', 'Castle']);
  expect(names(filterHills(HILLS, { ...EVERY, search: 'ard' }))).toEqual(['Árd']);
  expect(names(filterHills(HILLS, { ...EVERY, search: '  ' }))).toHaveLength(4);
  expect(names(filterHills(HILLS, { ...EVERY, area: 'Other' }))).toEqual(['Castle']);
  expect(names(filterHills(HILLS, { ...EVERY, status: 'remaining' }))).toEqual(['Great', 'Scafell']);
});
