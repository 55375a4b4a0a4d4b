import { expect, it } from 'vitest';
import { hillProminenceMetres, normaliseFellDetail } from './fellDetail';

it.each([
  [512, 512],
  ['512 m', 512],
  [' 150.5 Metres ', 150.5],
  ['150m', 150],
  [-3, null],
  ['-5', null],
  ['1,000 m', null],
  ['512 ft', null],
  ['about 512 m', null],
  ['.5', null],
  [null, null],
])('reads the prominence %j as %j', (value, metres) => expect(hillProminenceMetres(value)).toBe(metres));

it('reads a page with rubbish in it', () => {
  const page = normaliseFellDetail({
    id: 7,
    name: ' Scafell Pike ',
    description: 12,
    metres: '978',
    feet: -1,
    lat: 95,
    lng: '-3.21',
    isBagged: 'true',
    baggedCount: 2.7,
    classifications: [5, ...Array.from({ length: 300 }, (_, n) => `List ${n}`)],
    personalAscents: [
      { id: 0, baggedAt: '2024-06-03', route: { id: null } },
      { id: 2, baggedAt: 1717372800 },
      { id: 3, baggedAt: '2023-01-01', isManual: true, route: { id: 9, distance: 'far', ascent: 900 } },
    ],
  });
  expect(page).toMatchObject({
    id: 7,
    name: 'Scafell Pike',
    description: '',
    metres: 978,
    feet: 0,
    lat: null,
    lng: -3.21,
    isBagged: false,
    baggedCount: 2,
    personalAscents: [
      { id: '0', isManual: false, route: null },
      { id: '3', isManual: true, route: { id: '9', name: null, distance: 0, ascent: 900 } },
    ],
  });
  expect(page?.classifications).toHaveLength(250);
});

it('tells an unknown summit history from an empty one', () => {
  expect(normaliseFellDetail({ name: 'Catbells', personalAscents: null })?.personalAscents).toBeNull();
  expect(normaliseFellDetail({ name: 'Catbells' })?.personalAscents).toEqual([]);
});

it.each([[null], [[]], [{ name: ' ' }], [{ name: 42 }]])('finds no hill in %j', (value) =>
  expect(normaliseFellDetail(value)).toBeNull(),
);
