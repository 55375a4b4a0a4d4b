import { parseUrl, WEB_BASE_URL } from '@/lib/api/address';
import { firstParam, type RouteParam, type RouteParams, withQuery } from './params';
import { screenOfWebPage } from './webPages';

/**
 * Checks routes from outside the app, such as links, and routes to return to after a sign-in. Only known
 * forms are accepted, and they are built again from their checked parts. Anything else gives null.
 */

// These patterns also accept an empty parameter, which counts as missing.
const SLUG = /^[\w-]{0,128}$/;
const ID = /^(?:[1-9]\d*)?$/;
// biome-ignore lint/suspicious/noControlCharactersInRegex: a name must not contain control characters.
const DISPLAY_NAME = /^[^\u0000-\u001f\u007f]{0,100}$/;
const COMMENT_PARAMS = { openComments: /^1$/, commentId: ID };

type Params = { [name: string]: string };

interface AllowedRoute {
  path: RegExp;
  /** The allowed parameters with their patterns, in the order in which they are written. */
  forms: { [name: string]: RegExp };
  /** Whether all needed parameters are there. */
  isComplete: (params: Params) => unknown;
}

function pathForm(path: string): RegExp {
  const pattern = path.replace('(tabs)', '\\(tabs\\)').replaceAll(':slug', '[\\w-]{1,128}');
  return new RegExp(`^${pattern.replaceAll(':id', '[1-9]\\d*')}$`);
}

const allow = (
  path: string,
  forms: AllowedRoute['forms'] = {},
  isComplete: AllowedRoute['isComplete'] = () => true,
): AllowedRoute => ({
  path: pathForm(path),
  forms,
  isComplete,
});

/**
 * Every route that may be opened from outside. Of several with one path, the first whose needed parameters
 * are there counts.
 */
const ALLOWED_ROUTES: AllowedRoute[] = [
  allow(
    '/(tabs)/',
    { activityId: ID, feedFilter: /^following$/, ...COMMENT_PARAMS, notificationTarget: /^[\w.:-]{0,160}$/ },
    ({ activityId, feedFilter }) => activityId && feedFilter,
  ),
  allow('/(tabs)/map', { loadActivityId: SLUG }, ({ loadActivityId }) => loadActivityId),
  allow('/(tabs)/map', { pendingMapRoute: /^\d{0,20}$/ }, ({ pendingMapRoute }) => pendingMapRoute),
  allow('/(tabs)/map', { region: SLUG }, ({ region }) => region),
  allow('/(tabs)/route/:id', { token: /^(?:[\w-]{16,512})?$/ }),
  allow(
    '/(tabs)/messages',
    { conversationId: ID, messageId: ID },
    (of) => of.conversationId || !of.messageId,
  ),
  allow(
    '/(tabs)/account/imports',
    { notificationId: ID, jobId: /^[\w-]{0,64}$/ },
    ({ notificationId, jobId }) =>
      Boolean(notificationId) !== Boolean(jobId) && !(Number(notificationId) > Number.MAX_SAFE_INTEGER),
  ),
  allow(
    '/(tabs)/guides/article',
    { categorySlug: SLUG, pageSlug: SLUG },
    (of) => of.categorySlug && of.pageSlug,
  ),
  allow('/(tabs)/challenges', { userId: SLUG, name: DISPLAY_NAME }, ({ userId }) => userId),
  allow('/activity/:id', COMMENT_PARAMS),
  allow('/activity/:slug/(?:edit|add-participant)'),
  allow('/forum-post/:id', { replyId: ID }),
  allow('/forum'),
  allow('/profile/:slug'),
  ...[
    'account/(?:activity|deleted|gpx|hills|imports|memories|planned|recording-diagnostics|trails)',
    'bug-report',
    'challenges',
    'classifications',
    'converter',
    'explore',
    'fells',
    'find-walkers',
    'forum-create',
    'guides',
    'journal-entry',
    'map',
    'mytrails',
    'notifications',
    'profile',
    'record',
    'regions',
    'settings',
    'strava-import',
    'weather',
  ].map((path) => allow(`/(tabs)/${path}`)),
];

const DYNAMIC_TAB_ROUTES = [
  'account/(?:classification|hills|stat)/:slug',
  'classification/:slug(?:/collection)?',
  'fell/:slug',
  'guides/(?!(?:article|regions|routes)$):slug',
  'guides/(?:regions|routes)/:slug',
  'profile/(?:gpx|hills|memories|stats)/:slug',
  'region/:slug(?:/:slug)?',
].map((path) => pathForm(`/(tabs)/${path}`));

const isSafeDynamicTabRoute = (path: string) => DYNAMIC_TAB_ROUTES.some((form) => form.test(path));

/** These screens open on top of the tabs, even if a link names them inside "(tabs)". */
const ABOVE_TABS = /^\/(?:forum-post|profile)\/[^/]+$/;

function findAllowedRoute(path: string, param: (name: string) => string) {
  for (const { path: pattern, forms, isComplete } of ALLOWED_ROUTES) {
    const params = Object.fromEntries(Object.keys(forms).map((name) => [name, param(name)]));
    if (pattern.test(path) && isComplete(params)) return { forms, params };
  }
  return isSafeDynamicTabRoute(path) ? { forms: {}, params: {} } : null;
}

/** Looks for "." and ".." in the raw text, since parsing a URL resolves them. */
function containsUnsafeDotSegment(address: string): boolean {
  const [path = ''] = address.split(/[?#]/, 1);
  try {
    return path.split('/').some((segment) => /^\.\.?$/.test(decodeURIComponent(segment)));
  } catch {
    return true;
  }
}

export function normaliseAuthReturnRoute(value: RouteParam): string | null {
  const text = firstParam(value).trim();
  if (!text || text.startsWith('//') || text.includes('\\') || containsUnsafeDotSegment(text)) return null;
  return normaliseNotificationAuthReturnRoute(text);
}

const hasOnlyQueryKeys = (query: URLSearchParams, keys: string[]) =>
  [...query.keys()].every((key) => keys.includes(key));

function normaliseNotificationAuthReturnRoute(text: string): string | null {
  const address = parseUrl(text, WEB_BASE_URL);
  if (!address || address.origin !== parseUrl(WEB_BASE_URL)?.origin || address.hash) return null;
  const { pathname, searchParams: query } = address;
  const inTabs = pathname.replace(/^\/\(tabs\)/, '');
  const path = ABOVE_TABS.test(inTabs) ? inTabs : pathname;
  const found = findAllowedRoute(path, (name) => query.get(name) ?? '');
  if (!found || !hasOnlyQueryKeys(query, Object.keys(found.forms))) return null;
  const isSound = Object.entries(found.forms).every(
    ([name, form]) => !query.has(name) || form.test(found.params[name]!),
  );
  return isSound ? withQuery(path, found.params) : null;
}

/** The path and query of a "scarrowdenapp:" link; null for any other link. */
function pathOfAppLink(link: unknown): string | null {
  if (typeof link !== 'string' || containsUnsafeDotSegment(link.trim())) return null;
  const address = parseUrl(link.trim());
  if (address?.protocol !== 'scarrowdenapp:') return null;
  const { username, password, port, hash, hostname, pathname, search } = address;
  if (username || password || port || hash || (hostname && !SLUG.test(hostname))) return null;
  return (hostname ? `/${hostname}${pathname}` : pathname || '/') + search;
}

const withOrWithoutTabs = (path: string | null) =>
  path && (normaliseAuthReturnRoute(path) ?? normaliseAuthReturnRoute(`/(tabs)${path}`));

/** The route for a "scarrowdenapp:" link. */
export const normaliseScarrowdenAppUrl = (link: unknown) => withOrWithoutTabs(pathOfAppLink(link));

/** The route for a page of the service's web site, since people share links to these pages. */
export const webPageRoute = (path: string) =>
  containsUnsafeDotSegment(path) ? null : withOrWithoutTabs(screenOfWebPage(path));

/** The route for a "scarrowdenapp:" link, which may also contain the path of a page on the web site. */
export function appLinkRoute(link: unknown): string | null {
  const path = pathOfAppLink(link);
  return normaliseScarrowdenAppUrl(link) ?? (path && webPageRoute(path));
}

/** The sign-in screen. It leads on to the given route after the sign-in. */
export const signInRoute = (returnTo: string | null) => withQuery('/login', { returnTo: returnTo ?? '' });

export const activityAuthReturnRoute = (activityId: RouteParam, suffix: 'edit' | 'add-participant') =>
  normaliseAuthReturnRoute(`/activity/${firstParam(activityId).trim()}/${suffix}`);

export const activityMapAuthReturnRoute = (activityId: RouteParam) =>
  normaliseAuthReturnRoute(`/(tabs)/map?loadActivityId=${firstParam(activityId).trim()}`);

/** The stamp is the time in milliseconds at which the route was handed to the map. */
export const pendingMapAuthReturnRoute = (stamp: RouteParam) =>
  normaliseAuthReturnRoute(`/(tabs)/map?pendingMapRoute=${firstParam(stamp).trim()}`);

/** The route back to the open tab screen. The router's `path` doesn't contain the group "(tabs)". */
export function tabAuthReturnRoute(path: string, params: RouteParams = {}): string | null {
  const param = (name: string) => firstParam(params[name]).trim();
  if (path === '/map') {
    if (param('loadActivityId')) return activityMapAuthReturnRoute(params.loadActivityId);
    if (param('pendingMapRoute')) return pendingMapAuthReturnRoute(params.pendingMapRoute);
    const id = param('transferRouteId');
    if (id) return tabAuthReturnRoute(`/route/${id}`, { token: params.transferToken });
  }
  const to = path === '/forum' || ABOVE_TABS.test(path) ? path : `/(tabs)${path}`;
  const found = findAllowedRoute(to, param);
  return found && normaliseAuthReturnRoute(withQuery(to, found.params));
}
