/** A route parameter as the router gives it. One that is repeated in the URL comes as an array. */
export type RouteParam = string | readonly string[] | null | undefined;
export type RouteParams = Readonly<Record<string, RouteParam>>;

/** The text of a parameter: the first one if it is repeated, and "" if it is missing. */
export const firstParam = (value: RouteParam): string =>
  typeof value === 'string' ? value : (value?.[0] ?? '');

/** Adds a query to a path. Empty values are left out. */
export function withQuery(path: string, values: Record<string, string>): string {
  const query = new URLSearchParams(Object.entries(values).filter(([, value]) => value !== ''));
  return query.size ? `${path}?${query}` : path;
}
