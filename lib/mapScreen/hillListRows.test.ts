import { expect, it } from 'vitest';
import { normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { NATIONAL_PARKS } from '@/lib/maps/nationalParks';
import { countHillLists, hillListSections, progressText } from './hillListRows';

const keysIn = (park: string | null) => {
  const { isLocal, suggested, more } = hillListSections(
    NATIONAL_PARKS.find(({ label }) => label === park) ?? null,
  );
  return [isLocal, suggested.map(({ key }) => key).join(' '), more.length];
};

it('suggests the lists of the park that the map shows, else the popular ones', () => {
  expect(keysIn('Lake District')).toEqual([
    true,
    'wainwright hewitt fellranger birkett synge nuttall dales30 simm',
    21,
  ]);
  expect(keysIn('Peak District')).toEqual([true, 'hewitt birkett simm', 26]);
  expect(keysIn(null)).toEqual([
    false,
    'wainwright munro corbett graham marilyn hewitt fellranger birkett',
    21,
  ]);
});

it('counts by the service’s own total when there is one', async () => {
  const catalogue = normaliseMapFellFeatureCollection({
    type: 'FeatureCollection',
    features: ['a', 'b', 'c'].map((slug) => ({
      geometry: { type: 'Point', coordinates: [-5, 57] },
      properties: { name: slug, slug, isMunro: true },
    })),
  });
  const munros = (await countHillLists(catalogue, new Set(['slug:b']))).get('munro');
  expect([progressText(munros, 282), progressText(munros, 0), progressText(undefined, 282)]).toEqual([
    '1 / 282 (0%)',
    '1 / 3 (33%)',
    null,
  ]);
});
