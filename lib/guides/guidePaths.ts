import { isServiceHost, parseUrl, WEB_ORIGIN } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { withQuery } from '@/lib/navigation/params';

/** The article that is open, so that a page opened from it can lead back. */
export interface GuideLinkContext {
  categorySlug: string;
  pageSlug: string;
}

/** The page of a guide, from what follows "/guides/" in its path; null when that names none. */
function guidePage([first, second]: readonly string[]): string | null {
  if (!first) return null;
  if (second === undefined) return `/guides/${encodeURIComponent(first)}`;
  if (first === 'routes' || first === 'regions') return `/guides/${first}/${encodeURIComponent(second)}`;
  return withQuery('/guides/article', { categorySlug: first, pageSlug: second });
}

/** The segments of a path, decoded; null when one can't be. */
function segmentsOf(path: string): string[] | null {
  try {
    return path.split('/').filter(Boolean).map(decodeURIComponent);
  } catch {
    return null;
  }
}

const MAX_PATH_LENGTH = 2048;

/** Where a saved guide is read; null when the app has no page for it. */
export function savedGuideDestination(guidePath: unknown, guideType = 'article'): string | null {
  if (typeof guidePath !== 'string' || guidePath.length > MAX_PATH_LENGTH) return null;
  const segments = segmentsOf(guidePath.replace(/[?#].*$/s, ''));
  if (segments?.[0] !== 'guides') return null;
  const rest = segments.slice(1);
  if (guideType === 'route') return guidePage(['routes', segments.at(-1)!]);
  return rest.length === 1 && rest[0] === 'saved' ? null : guidePage(rest);
}

const SAME_PATHS = ['/forum', '/challenges', '/weather', '/find-walkers', '/messages', '/settings', '/fells'];
const OWN_PATHS = new Map([
  ['/', '/(tabs)/'],
  ['/map', '/(tabs)/map'],
  ['/routes/map', '/(tabs)/map'],
  ...SAME_PATHS.map((path) => [path, path] as const),
]);

/** The app's page for a path of the service's web site; null when there is none. Throws at a broken escape in one. */
function ownPage(path: string, context?: GuideLinkContext): string | null {
  const same = OWN_PATHS.get(path);
  if (same) return same;
  const [area, ...rest] = path
    .replace(/^\/account\/hills\//, '/classification/')
    .split('/')
    .filter(Boolean);
  if (area === 'guides' && rest.length <= 2) return guidePage(rest.map(decodeURIComponent));
  const [name, more] = rest;
  if (!name || more !== undefined) return null;
  const slug = () => encodeURIComponent(decodeURIComponent(name));
  switch (area) {
    case 'fells':
      return withQuery(`/fell/${slug()}`, { from: 'guide', ...context });
    case 'classification':
    case 'classifications':
      return withQuery(`/classification/${slug()}`, { from: 'guide', backLabel: 'Guide', ...context });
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

type LinkTarget = { route: string } | { page: string } | 'invalid';

/** Where a link in an article leads: to a page of the app, out of it, or nowhere. */
export function linkTarget(url: string, context?: GuideLinkContext): LinkTarget {
  const page = normaliseSafeHttpsUrl(url, WEB_ORIGIN);
  const address = page && parseUrl(page);
  if (!address) return 'invalid';
  if (!isServiceHost(address.hostname)) return { page };
  const path = address.pathname.replace(/\/+$/, '') || '/';
  try {
    const route = ownPage(path, context);
    return route ? { route } : { page };
  } catch {
    return 'invalid';
  }
}
