import { expect, it } from 'vitest';
import { bestFellMatches, parseFellCatalogue, parsePlaceFeature } from './search';

const catalogue = (...fells: [name: string, metres: unknown][]) => ({
  features: fells.map(([name, metres]) => ({
    geometry: { coordinates: [-3, 54] },
    properties: { name, metres },
  })),
});
const find = (query: string, ...fells: [string, unknown][]) =>
  bestFellMatches(parseFellCatalogue(catalogue(...fells)), query).map(({ name }) => name);

it('puts names that begin with the query first, and the higher hill before the lower', () => {
  expect(
    find('cat', ['Black Cat Hill', 900], ['Catstone', '400'], ['Cat Knott', 500], ['Pillar', 892]),
  ).toEqual(['Cat Knott', 'Catstone', 'Black Cat Hill']);
  const many = Array.from({ length: 7 }, (_, i): [string, number] => [`Cat ${i}`, 100 + i]);
  expect(find('cat', ['High Cat', 999], ...many)).toEqual(['Cat 6', 'Cat 5', 'Cat 4', 'Cat 3', 'Cat 2']);
});

it.each([
  [{ text: 'Keswick', place_name: 'Keswick, Cumbria, England', center: [-3.13, 54.6] }, 'Cumbria, England'],
  [{ text: 'Keswick', center: [-3.13, 54.6] }, 'Keswick'],
  [{ text: 'Keswick', center: [-3.13] }, undefined],
  [{ text: ' ', center: [-3.13, 54.6] }, undefined],
  [null, undefined],
])('reads the place %j', (feature, subtext) => expect(parsePlaceFeature(feature)?.subtext).toBe(subtext));
