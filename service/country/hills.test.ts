import { expect, it } from 'vitest';
import { positionOf } from './grid';
import { catalogueOf, type KnownHill, knownHills } from './hills';
import { isOnLand } from './land';

/** West, south, east, north, and the height of the highest summit. */
const COUNTRIES = new Map([
  ['England', [-6.5, 49.9, 1.8, 55.9, 978]],
  ['Scotland', [-8.7, 54.6, -0.7, 60.9, 1345]],
  ['Wales', [-5.4, 51.3, -2.6, 53.5, 1085]],
  ['Northern Ireland', [-8.2, 54, -5.4, 55.4, 850]],
  ['Ireland', [-10.7, 51.4, -5.9, 55.4, 1039]],
  ['Isle of Man', [-4.9, 54, -4.3, 54.5, 621]],
] as [string, [number, number, number, number, number]][]);

const misplaced = (hills: KnownHill[]) =>
  hills.filter(({ country, metres, prominence, position }) => {
    const [west, south, east, north, highest] = COUNTRIES.get(country)!;
    const [lng, lat] = position;
    const isInCountry = lng > west && lng < east && lat > south && lat < north;
    const isPlausible = metres > 100 && metres <= highest && prominence > 0 && prominence <= metres;
    return !isInCountry || !isPlausible || !isOnLand(position);
  });

it('turns grid references of both islands into positions', () => {
  const summits: [string, number, number][] = [
    ['NN166712', -5.0037, 56.7969],
    ['HU305834', -1.446, 60.534],
    ['V803844', -9.7436, 51.9992],
  ];
  for (const [gridRef, lng, lat] of summits) {
    const [atLng, atLat] = positionOf(gridRef);
    expect(Math.abs(atLng - lng)).toBeLessThan(0.0015);
    expect(Math.abs(atLat - lat)).toBeLessThan(0.0015);
  }
});

it('knows hills that stand on land, in their country, each under a name of its own', () => {
  expect(misplaced(knownHills())).toEqual([]);
  expect(new Set(knownHills().map(({ slug }) => slug)).size).toBe(knownHills().length);
  expect(knownHills().filter(({ lists }) => !lists.length)).toEqual([]);
});

it('puts hills on the lists that their height, drop and country make them part of', () => {
  const lists = (slug: string) =>
    catalogueOf()
      .bySlug.get(slug)!
      .lists.map(({ label }) => label);
  expect(lists('ben-nevis')).toEqual(['Munro', 'Marilyn', 'Simm', 'Hump', 'Murdo', 'Trail 100', 'Tump']);
  expect(lists('the-cobbler')).toEqual(['Corbett', 'Marilyn', 'Simm', 'Hump', 'Trail 100', 'Tump']);
  expect(lists('lugnaquilla')).toEqual([
    'Marilyn',
    'Hewitt',
    'Simm',
    'Arderin',
    'Van-Lynam',
    'Hump',
    'Furth',
    'Trail 100',
    'Tump',
  ]);
  expect(lists('catbells')).toContain('Wainwright');
  expect(lists('shutlingsloe')).toEqual(['Dewey', 'Ethel', 'Hump', 'Dodd', 'Tump']);
});

it('makes up further hills on land, the same ones every time', () => {
  const { hills, bySlug } = catalogueOf(3000);
  expect(hills).toHaveLength(3000);
  expect(bySlug.size).toBe(3000);
  expect(hills.filter(({ position }) => !isOnLand(position))).toEqual([]);
  expect(catalogueOf(3000).hills).toEqual(hills);
});
