/** A route parameter as the router gives it: a repeated one is a list, of which the first counts. */
export type RouteParam = string | readonly string[] | null | undefined;
export type RouteParams = Readonly<Record<string, RouteParam>>;

export const firstParam = (value: RouteParam): string =>
  typeof value === 'string' ? value : (value?.[0] ?? '');

/** A path with its query, of which empty values are left out. */
export function withQuery(path: string, values: Record<string, string>): string {
  const query = new URLSearchParams(Object.entries(values).filter(([, value]) => value !== ''));
  return query.size ? `${path}?${query}` : path;
}
