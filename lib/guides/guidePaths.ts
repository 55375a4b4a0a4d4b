import { isServiceHost, parseUrl, WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { type GuideLinkContext, guidePage, screenOfWebPage } from '@/lib/navigation/webPages';

/** Splits a path into decoded segments. Null if one can't be decoded. */
function segmentsOf(path: string): string[] | null {
  try {
    return path.split('/').filter(Boolean).map(decodeURIComponent);
  } catch {
    return null;
  }
}

const MAX_PATH_LENGTH = 2048;

/** The route that opens a saved guide. Null if the app has no page for it. */
export function savedGuideDestination(guidePath: unknown, guideType = 'article'): string | null {
  if (typeof guidePath !== 'string' || guidePath.length > MAX_PATH_LENGTH) return null;
  const segments = segmentsOf(guidePath.replace(/[?#].*$/s, ''));
  if (segments?.[0] !== 'guides') return null;
  const rest = segments.slice(1);
  if (guideType === 'route') return guidePage(['routes', segments.at(-1)!]);
  return rest.length === 1 && rest[0] === 'saved' ? null : guidePage(rest);
}

type LinkTarget = { route: string } | { page: string } | 'invalid';

/** Where a link in an article leads: to a screen of the app, to a web page, or nowhere. */
export function linkTarget(url: string, context?: GuideLinkContext): LinkTarget {
  const page = normaliseSafeHttpsUrl(url, WEB_BASE_URL);
  const address = page && parseUrl(page);
  if (!address) return 'invalid';
  if (!isServiceHost(address.hostname)) return { page };
  try {
    const route = screenOfWebPage(address.pathname, context ?? {});
    return route ? { route } : { page };
  } catch {
    return 'invalid';
  }
}
