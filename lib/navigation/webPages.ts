import { withQuery } from './params';

/** The article that is open, so that a page opened from it can lead back. */
export interface GuideLinkContext {
  categorySlug: string;
  pageSlug: string;
}

/** The page of a guide, from what follows "/guides/" in its path; null when that names none. */
export function guidePage([first, second]: readonly string[]): string | null {
  if (!first) return null;
  if (second === undefined) return `/guides/${encodeURIComponent(first)}`;
  if (first === 'routes' || first === 'regions') return `/guides/${first}/${encodeURIComponent(second)}`;
  return withQuery('/guides/article', { categorySlug: first, pageSlug: second });
}

const SAME_PATHS = ['/forum', '/challenges', '/weather', '/find-walkers', '/messages', '/settings', '/fells'];
const OWN_PATHS = new Map([
  ['/', '/(tabs)/'],
  ['/map', '/(tabs)/map'],
  ['/routes/map', '/(tabs)/map'],
  ...SAME_PATHS.map((path) => [path, path] as const),
]);

/**
 * The app's screen for a page of the service's web site: people share the addresses of its pages. Null when there is
 * none; throws at a broken escape in the path. A screen that a guide's link opens can lead back to the guide.
 */
export function screenOfWebPage(address: string, guide?: Partial<GuideLinkContext>): string | null {
  const path = `/${address.split(/[?#]/, 1)[0]!.split('/').filter(Boolean).join('/')}`;
  const same = OWN_PATHS.get(path);
  if (same) return same;
  const [area, ...rest] = path
    .replace(/^\/account\/hills\//, '/classification/')
    .slice(1)
    .split('/');
  if (area === 'guides' && rest.length <= 2) return guidePage(rest.map(decodeURIComponent));
  const [name, more] = rest;
  if (!name || more !== undefined) return null;
  const slug = () => encodeURIComponent(decodeURIComponent(name));
  switch (area) {
    case 'fells':
      return withQuery(`/fell/${slug()}`, guide ? { from: 'guide', ...guide } : {});
    case 'classification':
    case 'classifications':
      return withQuery(
        `/classification/${slug()}`,
        guide ? { from: 'guide', backLabel: 'Guide', ...guide } : {},
      );
    case 'region':
    case 'regions':
      return `/region/${slug()}`;
    case 'profile':
      return `/profile/${slug()}`;
    case 'routes':
    case 'activity':
      return /^\d+$/.test(name) ? `/activity/${name}` : null;
    default:
      return null;
  }
}
