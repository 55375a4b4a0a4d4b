export const CLASSIFICATION_COUNTRIES = ['England', 'Scotland', 'Wales', 'Ireland', 'Isle of Man'] as const;

export type Country = (typeof CLASSIFICATION_COUNTRIES)[number];

const [ENGLAND, SCOTLAND, WALES, IRELAND, ISLE_OF_MAN] = CLASSIFICATION_COUNTRIES;

const COVERAGE: [countries: readonly Country[], slugs: string][] = [
  [[ENGLAND], 'birkett bridget dales30 dartmoor300 ethel fellranger outlying synge wainwright'],
  [[ENGLAND, WALES], 'bridge buxton-lewis nuttall'],
  [[ENGLAND, WALES, ISLE_OF_MAN], 'clem dewey'],
  [[ENGLAND, WALES, IRELAND], 'furth hewitt'],
  [[ENGLAND, SCOTLAND, WALES], 'dodd trail-100'],
  [[ENGLAND, SCOTLAND, WALES, ISLE_OF_MAN], 'sib'],
  [CLASSIFICATION_COUNTRIES, 'hump marilyn simm tump'],
  [
    [SCOTLAND],
    'corbett corbett-top donald donald-dewey donald-top graham graham-top highland5 munro munro-top murdo',
  ],
  [[WALES], 'welsh3000'],
  [[IRELAND], 'arderin vandeleur-lynam'],
  [[ISLE_OF_MAN], 'manx-marilyn'],
];

const CLASSIFICATION_COVERAGE = new Map(
  COVERAGE.flatMap(([countries, slugs]) => slugs.split(' ').map((slug) => [slug, countries] as const)),
);

/** The countries that a hill list covers. If the service doesn't say, the table above decides. */
export function classificationCountries(slug: string, countries: unknown): readonly Country[] {
  const said = Array.isArray(countries) ? countries : [];
  const known = said.filter((country): country is Country => CLASSIFICATION_COUNTRIES.includes(country));
  return known.length > 0 ? known : (CLASSIFICATION_COVERAGE.get(slug) ?? []);
}
