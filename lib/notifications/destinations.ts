import { isServiceHost, parseUrl, WEB_BASE_URL } from '@/lib/api/address';
import { asObject, asText, type JsonObject } from '@/lib/api/read';
import { withQuery } from '@/lib/navigation/params';

/**
 * Turns the data of a tapped notification, or a link to the service's website, into a route of the app, or
 * into null. The result never leads out of the app.
 */

/** Ids arrive as numbers or as strings. */
const cleanParam = (value: unknown): string => String(value ?? '').trim();

const matching = (form: RegExp) => (value: unknown) => {
  const text = cleanParam(value);
  return form.test(text) ? text : '';
};
const cleanPositiveId = matching(/^[1-9]\d*$/);
const cleanMemberId = matching(/^[\w-]{1,128}$/);

interface CommentOptions {
  openComments?: boolean;
  commentId?: unknown;
}

const commentQuery = ({ openComments, commentId }: CommentOptions) => ({
  openComments: openComments ? '1' : '',
  commentId: cleanPositiveId(commentId),
});

export function activityDetailDestination(activityId: unknown, options: CommentOptions = {}): string | null {
  const id = cleanPositiveId(activityId);
  return id ? withQuery(`/activity/${id}`, commentQuery(options)) : null;
}

/** The activity's card in the home feed. */
export function activityCardDestination(
  activityId: unknown,
  options: CommentOptions & { notificationTarget?: string } = {},
): string | null {
  const id = cleanPositiveId(activityId);
  if (!id) return null;
  const comments = commentQuery(options);
  const part = comments.commentId || (options.openComments ? 'comments' : 'activity');
  return withQuery('/(tabs)/', {
    activityId: id,
    feedFilter: 'following',
    ...comments,
    notificationTarget: cleanParam(options.notificationTarget) || `${id}-${part}`,
  });
}

/** The page of one import. If the notification names none, the user's list of activities. */
export function importBatchDestination(notificationId: unknown): string {
  const id = cleanPositiveId(notificationId);
  return id && Number.isSafeInteger(Number(id))
    ? withQuery('/(tabs)/account/imports', { notificationId: id })
    : '/(tabs)/mytrails';
}

const messagesDestination = (conversationId: unknown, messageId: unknown) => {
  const id = cleanPositiveId(conversationId);
  return withQuery('/(tabs)/messages', { conversationId: id, messageId: id && cleanPositiveId(messageId) });
};

export const forumPostDestination = (postId: string | number, replyId: unknown) =>
  withQuery(`/forum-post/${postId}`, { replyId: cleanPositiveId(replyId) });

const FIXED_PAGES = new Map([
  ['/map', '/(tabs)/map'],
  ['/notifications', '/(tabs)/notifications'],
  ['/mytrails', '/(tabs)/mytrails'],
  ['/account/strava', '/(tabs)/mytrails'],
  ['/forum', '/forum'],
]);

/** Converts an address on the website, or a path in the app, to a route of the app. */
export function normaliseScarrowdenDestination(value: unknown): string | null {
  const text = typeof value === 'string' ? value.trim() : '';
  if (!text || text === '#' || text.startsWith('//')) return null;
  if (/^https?:\/\//.test(text)) {
    const link = parseUrl(text);
    if (link?.protocol !== 'https:' || !isServiceHost(link.hostname)) return null;
    return normaliseScarrowdenDestination(link.pathname + link.search + link.hash);
  }
  const address = parseUrl(text.startsWith('/') ? text : `/${text}`, WEB_BASE_URL);
  return address && pageDestination(address.pathname.replace(/^\/\(tabs\)/, ''), address);
}

function pageDestination(path: string, { searchParams: query, hash }: URL): string | null {
  const fixed = FIXED_PAGES.get(path);
  if (fixed) return fixed;

  const member = /^(?:\/community)?\/profile\/([^/]+)$/.exec(path)?.[1];
  if (member) return cleanMemberId(member) ? `/profile/${member}` : null;

  if (path === '/' || path === '/community') {
    const card = activityCardDestination(query.get('activity'), {
      openComments: query.get('comments') === '1',
      commentId: query.get('commentId') ?? query.get('comment'),
    });
    return card ?? '/(tabs)/';
  }
  if (path.startsWith('/mountain-forum/')) {
    const postId = /-([1-9]\d*)$/.exec(path)?.[1];
    return postId ? forumPostDestination(postId, /^#forum-reply-(\d+)$/.exec(hash)?.[1]) : '/forum';
  }
  if (path === '/messages') {
    return messagesDestination(
      query.get('conversationId') || query.get('c'),
      query.get('messageId') || query.get('m'),
    );
  }
  if (path === '/account/imports') {
    const [notificationId, jobId] = [query.get('notificationId'), query.get('jobId') ?? ''];
    if (notificationId) return importBatchDestination(notificationId);
    return withQuery('/(tabs)/account/imports', { jobId: /^[\w-]{1,64}$/.test(jobId) ? jobId : '' });
  }
  const [, page, id] = /^\/(activity|routes|forum-post)\/([1-9]\d*)$/.exec(path) ?? [];
  if (!id) return null;
  if (page === 'routes') return `/activity/${id}`;
  if (page === 'forum-post') return forumPostDestination(id, query.get('replyId'));
  return activityDetailDestination(id, {
    openComments: query.get('openComments') === '1',
    commentId: query.get('commentId'),
  });
}

/** Reads a link that opens a planned route in the app. Its token gives access to the route. */
function routeTransferDestination(text: string): string | null {
  const link = text.trim();
  const address =
    link && !link.startsWith('//') && !link.includes('\\') ? parseUrl(link, WEB_BASE_URL) : null;
  if (!address) return null;
  const { protocol, hostname, username, password, port, origin, pathname, searchParams } = address;
  const isWhole = /^[a-z][a-z\d+.-]*:/i.test(link);
  const isOurs = isWhole
    ? protocol === 'https:' && isServiceHost(hostname) && !username && !password && !port
    : origin === parseUrl(WEB_BASE_URL)?.origin;
  const id = cleanPositiveId(searchParams.get('id'));
  if (!isOurs || !id || !['/route/open', '/routes/map'].includes(pathname)) return null;
  const token = cleanParam(searchParams.get('token'));
  return `/(tabs)/route/${id}${token && `?token=${encodeURIComponent(token)}`}`;
}

/**
 * Reads an id from its own field. If the notification has no such field, reads it from the query of its link.
 */
const idOrFromLink = (value: unknown, link: string, key: string) =>
  cleanPositiveId(value ?? new RegExp(`[?&]${key}=(\\d+)`).exec(link)?.[1]);

/** The route that a tapped notification opens, or null. */
export function normaliseNativeNotificationDestination(
  data: JsonObject | null | undefined,
  title: string | null,
): string | null {
  const fields = asObject(data);
  const type = String(fields.notificationType ?? fields.type ?? '').toLowerCase();
  const url = asText(fields.url) ?? '';
  const screen = asText(fields.screen) ?? '';

  const isImport =
    fields.importComplete === true || fields.importComplete === '1' || type === 'import_complete';
  if (isImport || Number(cleanPositiveId(fields.routeCount)) > 1) {
    return importBatchDestination(fields.notificationId);
  }
  const conversationId = idOrFromLink(fields.conversationId, url, 'c');
  if (conversationId || screen === '/(tabs)/messages') {
    return messagesDestination(conversationId, idOrFromLink(fields.messageId, url, 'm'));
  }
  const activityId = cleanPositiveId(fields.activityId);
  if (activityId) {
    const commentId = cleanPositiveId(fields.commentId);
    const isAboutComments = type === 'activity_comment' || /comment|reply/i.test(String(title));
    return activityDetailDestination(activityId, {
      openComments: Boolean(commentId) || isAboutComments,
      commentId,
    });
  }
  const forum = asObject(fields.forum);
  const postId = cleanPositiveId(fields.forumPostId ?? forum.postId);
  if (postId) return forumPostDestination(postId, fields.forumReplyId ?? forum.replyId);
  return normaliseScarrowdenDestination(screen || url) ?? routeTransferDestination(url);
}
