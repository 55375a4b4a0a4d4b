import { expect, it } from 'vitest';
import { readFellCatalogue } from '@/lib/maps/catalogue';
import { detectLiveSummits, liveFellsFromGeoJSON } from './liveSummits';

const METRES_PER_DEGREE = (12_742_000 * Math.PI) / 360;

const hill = (properties: object, northM = 0) => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [-3.2, 54.5 + northM / METRES_PER_DEGREE] },
  properties,
});

it('counts a hill on the second fix near its top, and once', async () => {
  const features = [
    hill({ name: 'Great Gable', fellId: 7, height: '899', metres: 0 }),
    hill({ name: 'Its shoulder', slug: 'shoulder' }, 20),
    hill({ name: 'Too far', id: 9 }, -31),
    hill({ name: ' ' }),
    hill({ name: 'Great Gable', id: 'of-another-source' }, 2),
  ];
  const collection = { type: 'FeatureCollection', features };
  const fells = liveFellsFromGeoJSON(collection);
  expect(liveFellsFromGeoJSON(await readFellCatalogue(collection))).toEqual(fells);
  expect(fells.map(({ id, metres }) => [id, metres])).toEqual([
    [7, 899],
    ['shoulder', undefined],
    [9, undefined],
  ]);

  const hits = new Map<string, number>();
  const summited = new Set<string>();
  const pass = (northM: number) => {
    const here = { lat: 54.5 + northM / METRES_PER_DEGREE, lng: -3.2 };
    const reached = detectLiveSummits(fells, here, hits, summited).map(({ name, id }) => {
      summited.add(String(id));
      return name;
    });
    return reached;
  };
  expect([pass(5), pass(36), pass(6), pass(5)]).toEqual([[], ['Its shoulder'], ['Great Gable'], []]);
});
