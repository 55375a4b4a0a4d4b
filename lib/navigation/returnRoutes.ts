import { parseUrl, WEB_ORIGIN } from '@/lib/api/address';
import { firstParam, type RouteParam, type RouteParams, withQuery } from './params';

/**
 * Where the app may go when something from outside, or from before a sign-in, names the place. Only routes of
 * known forms come out, built anew from their checked parts; anything else is null.
 */

const SLUG = /^[\w-]{1,128}$/;
const POSITIVE_ID = /^[1-9]\d*$/;
const JOB_ID = /^[\w-]{1,64}$/;
const TRANSFER_TOKEN = /^[\w-]{16,512}$/;
const MAP_STAMP = /^\d{1,20}$/;
const NOTIFICATION_TARGET = /^[\w.:-]{1,160}$/;
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what a name may not hold.
const DISPLAY_NAME = /^[^\u0000-\u001f\u007f]{1,100}$/;

/** What names one activity card of the feed. */
const FEED_KEYS = ['activityId', 'feedFilter', 'openComments', 'commentId', 'notificationTarget'];

const PLAIN_ROUTES = new Set(['/(tabs)/notifications', '/(tabs)/mytrails', '/(tabs)/map', '/forum']);

const FIXED_TAB_ROUTES = new Set(
  [
    'explore',
    'record',
    'profile',
    'regions',
    'fells',
    'classifications',
    'settings',
    'challenges',
    'converter',
    'find-walkers',
    'forum-create',
    'journal-entry',
    'bug-report',
    'strava-import',
    'weather',
    'guides',
    'guides/saved',
    'account/activity',
    'account/hills',
    'account/gpx',
    'account/planned',
    'account/trails',
    'account/memories',
    'account/deleted',
    'account/recording-diagnostics',
    'account/imports',
  ].map((path) => `/(tabs)/${path}`),
);

const DYNAMIC_TAB_ROUTES = [
  'fell/:slug',
  'classification/:slug',
  'classification/:slug/collection',
  'region/:slug',
  'region/:slug/:slug',
  'guides/(?!(?:article|regions|routes|saved)$):slug',
  'guides/(?:regions|routes)/:slug',
  'account/(?:classification|hills|stat)/:slug',
  'profile/(?:stats|hills|gpx|memories)/:slug',
].map((pattern) => new RegExp(`^/\\(tabs\\)/${pattern.replaceAll(':slug', '[\\w-]{1,128}')}$`));

const isSafeDynamicTabRoute = (path: string) => DYNAMIC_TAB_ROUTES.some((pattern) => pattern.test(path));

const isTabRoute = (path: string) => FIXED_TAB_ROUTES.has(path) || isSafeDynamicTabRoute(path);

/** Judges the text as it was written, since parsing an address resolves its dot segments. */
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
  if (
    /^\/activity\/[\w-]{1,128}\/(?:edit|add-participant)$/.test(text) ||
    /^\/\(tabs\)\/map\?(?:loadActivityId=[\w-]{1,128}|pendingMapRoute=\d{1,20})$/.test(text)
  ) {
    return text;
  }
  const address = parseUrl(text, WEB_ORIGIN);
  if (!address || address.origin !== parseUrl(WEB_ORIGIN)?.origin || address.hash) return null;
  return normaliseNotificationAuthReturnRoute(address.pathname, address.searchParams);
}

function normaliseNotificationAuthReturnRoute(path: string, query: URLSearchParams): string | null {
  const hasOnlyQueryKeys = (...keys: string[]) => [...query.keys()].every((key) => keys.includes(key));
  const value = (key: string) => query.get(key) ?? '';
  const isAbsentOr = (form: RegExp, key: string) => value(key) === '' || form.test(value(key));
  // An empty "openComments" is no plain absence: whoever wrote it meant something that we don't know.
  const opensCommentsOrNot = () => !query.has('openComments') || value('openComments') === '1';

  const hasNoQuery = query.size === 0;
  if (hasNoQuery && PLAIN_ROUTES.has(path)) return path;

  if (path === '/(tabs)/map' && hasOnlyQueryKeys('region')) {
    return SLUG.test(value('region')) ? withQuery(path, { region: value('region') }) : null;
  }
  if (path === '/(tabs)/account/imports' && hasOnlyQueryKeys('notificationId', 'jobId')) {
    const [notificationId, jobId] = [value('notificationId'), value('jobId')];
    if (notificationId && jobId) return null;
    if (notificationId) {
      const isKnownForm = POSITIVE_ID.test(notificationId) && Number.isSafeInteger(Number(notificationId));
      return isKnownForm ? withQuery(path, { notificationId }) : null;
    }
    if (jobId) return JOB_ID.test(jobId) ? withQuery(path, { jobId }) : null;
    return hasNoQuery ? path : null;
  }
  if (path === '/(tabs)/guides/article' && hasOnlyQueryKeys('categorySlug', 'pageSlug')) {
    const [categorySlug, pageSlug] = [value('categorySlug'), value('pageSlug')];
    return SLUG.test(categorySlug) && SLUG.test(pageSlug)
      ? withQuery(path, { categorySlug, pageSlug })
      : null;
  }
  if (path === '/(tabs)/challenges' && hasOnlyQueryKeys('userId', 'name')) {
    if (hasNoQuery) return path;
    const [userId, name] = [value('userId'), value('name')];
    return SLUG.test(userId) && isAbsentOr(DISPLAY_NAME, 'name') ? withQuery(path, { userId, name }) : null;
  }
  if (hasNoQuery && isTabRoute(path)) return path;

  if (path === '/(tabs)/messages' && hasOnlyQueryKeys('conversationId', 'messageId')) {
    const [conversationId, messageId] = [value('conversationId'), value('messageId')];
    if (messageId && !conversationId) return null;
    return isAbsentOr(POSITIVE_ID, 'conversationId') && isAbsentOr(POSITIVE_ID, 'messageId')
      ? withQuery(path, { conversationId, messageId })
      : null;
  }
  if (path === '/(tabs)/' && hasOnlyQueryKeys(...FEED_KEYS)) {
    const isAllowed =
      POSITIVE_ID.test(value('activityId')) &&
      value('feedFilter') === 'following' &&
      opensCommentsOrNot() &&
      isAbsentOr(POSITIVE_ID, 'commentId') &&
      isAbsentOr(NOTIFICATION_TARGET, 'notificationTarget');
    return isAllowed ? withQuery(path, Object.fromEntries(FEED_KEYS.map((key) => [key, value(key)]))) : null;
  }
  if (/^\/activity\/[1-9]\d*$/.test(path) && hasOnlyQueryKeys('openComments', 'commentId')) {
    return opensCommentsOrNot() && isAbsentOr(POSITIVE_ID, 'commentId')
      ? withQuery(path, { openComments: value('openComments'), commentId: value('commentId') })
      : null;
  }
  const profile = /^(?:\/\(tabs\))?\/profile\/([^/]+)$/.exec(path)?.[1];
  if (profile && hasNoQuery) return SLUG.test(profile) ? `/profile/${profile}` : null;

  const post = /^(?:\/\(tabs\))?\/forum-post\/([1-9]\d*)$/.exec(path)?.[1];
  if (post && hasOnlyQueryKeys('replyId')) {
    return isAbsentOr(POSITIVE_ID, 'replyId')
      ? withQuery(`/forum-post/${post}`, { replyId: value('replyId') })
      : null;
  }
  if (/^\/\(tabs\)\/route\/[1-9]\d*$/.test(path) && hasOnlyQueryKeys('token')) {
    return isAbsentOr(TRANSFER_TOKEN, 'token') ? withQuery(path, { token: value('token') }) : null;
  }
  return null;
}

/** The route of a link of the app's own scheme. */
export function normaliseScarrowdenAppUrl(link: unknown): string | null {
  if (typeof link !== 'string' || containsUnsafeDotSegment(link.trim())) return null;
  const address = parseUrl(link.trim());
  if (address?.protocol !== 'scarrowdenapp:') return null;
  const { username, password, port, hash, hostname, pathname, search } = address;
  if (username || password || port || hash || (hostname && !SLUG.test(hostname))) return null;
  const route = (hostname ? `/${hostname}${pathname}` : pathname || '/') + search;
  return normaliseAuthReturnRoute(route) ?? normaliseAuthReturnRoute(`/(tabs)${route}`);
}

/** The sign-in screen, which leads back to the route when there is one. */
export const signInRoute = (returnTo: string | null) => withQuery('/login', { returnTo: returnTo ?? '' });

export function activityAuthReturnRoute(
  activityId: RouteParam,
  suffix: 'edit' | 'add-participant',
): string | null {
  const id = firstParam(activityId).trim();
  return SLUG.test(id) ? `/activity/${id}/${suffix}` : null;
}

export function activityMapAuthReturnRoute(activityId: RouteParam): string | null {
  const id = firstParam(activityId).trim();
  return SLUG.test(id) ? `/(tabs)/map?loadActivityId=${id}` : null;
}

/** The stamp is the time in milliseconds at which the route was handed to the map. */
export function pendingMapAuthReturnRoute(stamp: RouteParam): string | null {
  const text = firstParam(stamp).trim();
  return MAP_STAMP.test(text) ? `/(tabs)/map?pendingMapRoute=${text}` : null;
}

/** The parameters that lead back to the same place on a tab screen; the others fall away. */
const KEPT_PARAMS = new Map([
  ['/', FEED_KEYS],
  ['/notifications', []],
  ['/mytrails', []],
  ['/account/imports', ['notificationId', 'jobId']],
  ['/messages', ['conversationId', 'messageId']],
  ['/guides/article', ['categorySlug', 'pageSlug']],
]);

/** The way back to the tab screen that is open. The path is the router's, which leaves out the group "(tabs)". */
export function tabAuthReturnRoute(path: string, params: RouteParams = {}): string | null {
  const param = (key: string) => firstParam(params[key]).trim();
  const route = (to: string, keys: readonly string[] = []) =>
    normaliseAuthReturnRoute(withQuery(to, Object.fromEntries(keys.map((key) => [key, param(key)]))));

  const kept = KEPT_PARAMS.get(path);
  if (kept) return route(`/(tabs)${path}`, kept);
  if (path === '/map') {
    if (param('loadActivityId')) return activityMapAuthReturnRoute(param('loadActivityId'));
    if (param('pendingMapRoute')) return pendingMapAuthReturnRoute(param('pendingMapRoute'));
    if (param('transferRouteId')) {
      const transfer = withQuery(`/(tabs)/route/${param('transferRouteId')}`, {
        token: param('transferToken'),
      });
      return normaliseAuthReturnRoute(transfer);
    }
    return route('/(tabs)/map', ['region']);
  }
  if (/^\/route\/[^/]+$/.test(path)) return route(`/(tabs)${path}`, ['token']);
  if (/^\/forum-post\/[^/]+$/.test(path)) return route(path, ['replyId']);
  if (path === '/forum' || /^\/profile\/[^/]+$/.test(path)) return route(path);
  if (path === '/challenges' && param('userId')) return route('/(tabs)/challenges', ['userId', 'name']);
  return isTabRoute(`/(tabs)${path}`) ? route(`/(tabs)${path}`) : null;
}
