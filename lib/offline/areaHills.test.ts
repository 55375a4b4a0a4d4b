import { expect, it } from 'vitest';
import { fitsOfflinePhotoBudget, hillsInOfflineArea, publicOfflineHill, validHillBounds } from './areaHills';

const lakes = [-3.4, 54.3, -2.7, 54.7];
const hill = (slug: unknown, lng: unknown = -3.2, lat: unknown = 54.45, more = {}) => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [lng, lat] },
  properties: { slug, name: `Hill ${slug}`, metres: 978, ...more },
});
const slugs = (features: unknown[]) => hillsInOfflineArea({ features }, lakes).map(({ slug }) => slug);

it('keeps a page within bounds', () => {
  const page = publicOfflineHill(
    {
      slug: 'someone-elses',
      name: ' Catbells ',
      lat: '54.568',
      lng: -3.17,
      description: 'x'.repeat(120_000),
      nearbyFells: [1, ...Array(150).fill('n'.repeat(3000))],
      rank: '12th',
      gridRef: true,
      imageUrl: '/catbells.jpg',
    },
    'catbells',
  );
  expect(page).toMatchObject({
    slug: 'catbells',
    name: 'Catbells',
    lat: 54.568,
    metres: 0,
    prominence: null,
  });
  expect(page).toMatchObject({ rank: '12th', gridRef: null, imageUrl: '/catbells.jpg', trivia: [] });
  expect(page?.description).toHaveLength(100_000);
  expect(page?.nearbyFells).toEqual(Array(100).fill('n'.repeat(2000)));
  expect(page).not.toHaveProperty('offlineBasic');
});

it.each([
  { name: '', lat: 54, lng: -3 },
  { name: 'A', lat: 90.1, lng: -3 },
  { name: 'A', lat: 54 },
  { name: 'A', lat: null, lng: null },
  [],
  null,
])('makes no page of %j', (value) => expect(publicOfflineHill(value, 'a')).toBeNull());

it('finds the hills of an area, edges included, and skips rubbish', () => {
  expect(
    slugs([
      hill('pike'),
      hill('edge', -3.4),
      hill('outside', -3.5),
      hill('text', '-3.2'),
      hill(' '),
      hill('s'.repeat(301)),
      hill('__proto__'),
      hill('pike'),
      hill('nameless', -3.2, 54.45, { name: '' }),
      null,
      { geometry: { coordinates: 'none' } },
    ]),
  ).toEqual(['__proto__', 'edge', 'pike']);
});

it('makes a page of what the map knows', () => {
  const classifications = ['Wainwright', { label: 'Marilyn' }, { slug: 'x' }, '', 5];
  const [found] = hillsInOfflineArea({ features: [hill('pike', -3.2, 54.45, { classifications })] }, lakes);
  expect(found?.basic).toMatchObject({ lat: 54.45, lng: -3.2, metres: 978, offlineBasic: true });
  expect(found?.basic.feet).toBeCloseTo(3208.66152, 6);
  expect(found?.basic.classifications).toEqual(['Wainwright', 'Marilyn']);
});

it('refuses areas that are too full, and catalogues and boundaries that are none', () => {
  const many = Array.from({ length: 4001 }, (_, n) => hill(`h${n}`));
  expect(slugs(many.slice(1))).toHaveLength(4000);
  expect(() => slugs(many)).toThrow('This area contains too many hill pages. Choose a smaller area.');
  expect(() => slugs([])).toThrow('The hill catalogue is still loading. Try again in a moment.');
  expect(() => hillsInOfflineArea({ features: many }, null)).toThrow(
    'This saved area has no usable boundary. Download the map area again.',
  );
  expect(validHillBounds([-3.2, 54.3, -3.2, 54.6])).toBe(false);
});

it.each([
  [2_097_152, 102_760_448, true],
  [2_097_153, 0, false],
  [1, 104_857_600, false],
  [0, 0, false],
  [Number.NaN, 0, false],
])('a photo of %d bytes beside %d: %s', (photo, area, fits) =>
  expect(fitsOfflinePhotoBudget(photo, area)).toBe(fits),
);
