import { boundedObjectArray, isObject, type JsonObject, readNumber } from '@/lib/api/read';
import { requestWithToken } from '@/lib/session/asUser';
import { sessionStore } from '@/lib/session/currentSession';
import { createSignal } from '@/lib/signal';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { notifications } from '@/platform/notifications';
import {
  getNotificationUnreadCount,
  setNotificationUnreadCount,
  subscribeToNotificationUnreadCount,
} from './unreadCount';

/** Emitted when the user has read or declined messages. */
export const messagesRead = createSignal();

const MAX_BADGE = 99;
const MAX_LISTED = 100;

const setBadge = (count: number) => notifications.setBadge(Math.min(MAX_BADGE, count)).catch(() => {});

/** The service's own count. If it sends none, the sum over the listed entries. */
function unreadIn(
  reply: JsonObject,
  countKey: string,
  listKey: string,
  count: (entry: JsonObject) => number,
) {
  const total =
    readNumber(reply[countKey]) ??
    boundedObjectArray(reply[listKey], MAX_LISTED).reduce((sum, entry) => sum + Math.max(0, count(entry)), 0);
  return Math.max(0, total);
}

const unreadNotifications = (reply: JsonObject) =>
  unreadIn(reply, 'unreadCount', 'notifications', ({ isRead }) => (isRead ? 0 : 1));

const unreadMessages = (reply: JsonObject) =>
  unreadIn(reply, 'unreadCountTotal', 'conversations', ({ unreadCount }) => readNumber(unreadCount) ?? 0);

/**
 * Reads a reply's body, or null for an error status. Throws if the body isn't an object, which ends the sync.
 */
async function read(path: string, token: string, signal: AbortSignal): Promise<JsonObject | null> {
  const reply = await requestWithToken(token, path, {
    signal,
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  if (!reply.ok) return null;
  const body = await reply.json();
  if (!isObject(body)) throw new TypeError('Expected an object.');
  return body;
}

/**
 * The last known number. With it, the badge can change as soon as a notification is read, without another
 * request for the messages.
 */
let unreadMessageCount = 0;

async function syncOnce(signal: AbortSignal) {
  const token = await readSessionToken();
  if (signal.aborted) return;
  if (!token) {
    unreadMessageCount = 0;
    setNotificationUnreadCount(0);
    await setBadge(0);
    return;
  }
  const [forNotifications, forMessages] = await Promise.all([
    read('/notifications?limit=10', token, signal),
    read('/messages?limit=10&includeCounts=1', token, signal),
  ]);
  if (signal.aborted || (!forNotifications && !forMessages)) return;
  unreadMessageCount = forMessages ? unreadMessages(forMessages) : 0;
  if (forNotifications) setNotificationUnreadCount(unreadNotifications(forNotifications));
  await setBadge(getNotificationUnreadCount() + unreadMessageCount);
}

/**
 * Keeps the badge on the app's icon at the number of unread notifications and messages. It updates at once,
 * and whenever the app comes to the front, a notification arrives, the account changes or the user reads
 * something. Returns a function that stops this.
 */
export function syncBadge(): () => void {
  let current = new AbortController();
  function sync() {
    current.abort();
    current = new AbortController();
    syncOnce(current.signal).catch(() => {});
  }
  sync();
  const subscriptions = [
    appState.subscribe((state) => {
      if (state === 'active') sync();
    }),
    notifications.onReceived(({ data }) => {
      // A map download updates its progress notification many times a minute.
      if (data.notificationType !== 'offline_map_progress') sync();
    }),
    messagesRead.subscribe(sync),
    sessionStore.subscribe(({ session }, before) => {
      if (before.session !== undefined && session?.token !== before.session?.token) sync();
    }),
    subscribeToNotificationUnreadCount((count) => void setBadge(count + unreadMessageCount)),
  ];
  return () => {
    current.abort();
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}
