import { expect, it } from 'vitest';
import { readFellCatalogue } from './catalogue';
import { normaliseMapFellFeatureCollection } from './features';

it('reads a catalogue in batches with the same result as all at once', async () => {
  const features = Array.from({ length: 2500 }, (_, i) => ({
    id: i,
    geometry: { type: 'Point', coordinates: [-3, 54] },
    properties: { metres: i, ...(i % 7 && { name: `Hill ${i}` }) },
  }));
  const catalogue = { type: 'FeatureCollection', features };
  expect(await readFellCatalogue(catalogue)).toEqual(normaliseMapFellFeatureCollection(catalogue));
  expect((await readFellCatalogue({ type: 'Feature', features })).features).toEqual([]);
  expect((await readFellCatalogue(null)).features).toEqual([]);
});
