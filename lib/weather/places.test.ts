import { expect, test } from 'vitest';
import { getMountainWeatherOutlook } from './mountainForecasts';
import { readFoundHills } from './places';

test.each([
  ['Scafell Pike', 54.4543, -3.2113, 'Lake District', 2],
  ['Ben Nevis', 56.7969, -5.0037, 'West and Southwest Highlands', 2],
  ['a place in two boxes', 54.5, -2.7, 'Lake District', 2],
  ['a place on their border', 56, -3.75, 'West and Southwest Highlands', 2],
  ['the Mournes', 54.1, -6, 'Mourne Mountains', 1],
  ['Donegal', 54.8, -7, 'Republic of Ireland', 1],
  ['Dartmoor', 50.6, -3.9, undefined, undefined],
  ['nowhere', Number.NaN, 0, undefined, undefined],
])('the outlook for %s', (_, lat, lng, region, links) => {
  const outlook = getMountainWeatherOutlook(lat, lng);
  expect([outlook?.regionName, outlook?.sources.length]).toEqual([region, links]);
});

test('found hills need a name and a place on the globe', () => {
  const hill = { name: 'Helvellyn', lat: '54.5', lng: -3, metres: 950 };
  expect(
    readFoundHills([hill, { ...hill, lat: 'north' }, { ...hill, metres: null }, { ...hill, lat: 91 }]),
  ).toEqual([
    { name: 'Helvellyn', lat: 54.5, lng: -3, metres: 950 },
    { name: 'Helvellyn', lat: 54.5, lng: -3, metres: null },
  ]);
  expect(readFoundHills(Array(150).fill(hill))).toHaveLength(100);
  expect(readFoundHills('none')).toEqual([]);
});
