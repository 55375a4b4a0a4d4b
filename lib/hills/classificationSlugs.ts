import { HILL_LISTS, otherNamesFor } from './hillLists';

// A list whose slug is its token needs no entry, and must have none: "dales-30" stays as it is.
const CLASSIFICATION_SLUG_ALIASES = new Map([
  ...HILL_LISTS.filter((list) => list.slug !== list.token).map((list) => [list.token, list.slug] as const),
  ...otherNamesFor('R').map(([name, list]) => [name, list.slug] as const),
]);

/** The slug of a hill list's page for a route parameter in any of its older forms, or "". */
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
