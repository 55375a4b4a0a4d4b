import { withQuery } from './params';

/** The guide article that contains a link, so that the linked page can lead back to it. */
export interface GuideLinkContext {
  categorySlug: string;
  pageSlug: string;
}

/** The route for a guide, from the parts of its path after "/guides/". Null if there are none. */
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
 * The app's screen for a page of the service's web site, since people share links to these pages. Null if
 * there is none. Throws at a broken "%" escape. With `guide`, the screen can lead back to that guide.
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
