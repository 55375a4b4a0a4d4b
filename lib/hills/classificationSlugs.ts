import { HILL_LISTS, otherNamesFor } from './hillLists';

// Lists whose slug equals their token must not be in here. Otherwise "dales-30", which is a valid slug, would become
// "dales30".
const CLASSIFICATION_SLUG_ALIASES = new Map([
  ...HILL_LISTS.filter((list) => list.slug !== list.token).map((list) => [list.token, list.slug] as const),
  ...otherNamesFor('R').map(([name, list]) => [name, list.slug] as const),
]);

/** The slug of a hill list's page, from a route parameter that may have an old form. "" if there is none. */
export function normalizeClassificationRouteSlug(parameter: unknown): string {
  const value: unknown = Array.isArray(parameter) ? parameter[0] : parameter;
  if (typeof value !== 'string') return '';
  const slug = value
    .trim()
    .toLowerCase()
    .replaceAll('_', '-')
    .replace(/[^a-z0-9-]/g, '')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '');
  return CLASSIFICATION_SLUG_ALIASES.get(slug.replaceAll('-', '')) ?? slug;
}
