import { beforeEach, describe, expect, it } from 'vitest';
import { wait } from '@/lib/async';
import { refreshSession } from '@/lib/session/currentSession';
import { answerRequests } from '@/lib/testing/requests';
import { setAppState } from '@/platform/appState.node';
import { fakeNotifications } from '@/platform/notifications.node';
import { secureStore } from '@/platform/secureStore';
import { syncBadge } from './badge';
import {
  getNotificationUnreadCount,
  refreshNotificationUnreadCount,
  setNotificationUnreadCount,
  subscribeToNotificationUnreadCount,
} from './unreadCount';

type Reply = Record<string, unknown> | number;
let forNotifications: Reply;
let forMessages: Reply;
let requests: string[];
/** Runs before the service answers. */
let meanwhile: () => unknown;

beforeEach(async () => {
  answerRequests(async ({ path }) => {
    requests.push(path);
    await meanwhile();
    return path.startsWith('/notifications') ? forNotifications : forMessages;
  });
  requests = [];
  meanwhile = () => {};
  forMessages = { unreadCountTotal: 0 };
  await secureStore.set('api_token', 'ann');
  setNotificationUnreadCount(5);
  fakeNotifications.badge = 0;
});

it.each([
  [3.7, 3],
  ['7', 7],
  [-2, 0],
  ['many', 0],
  [undefined, 0],
])('reads the count %j as %i', (value, count) => {
  setNotificationUnreadCount(value);
  expect(getNotificationUnreadCount()).toBe(count);
});

it('tells a listener of changes only', () => {
  const heard: number[] = [];
  const stop = subscribeToNotificationUnreadCount((count) => heard.push(count));
  for (const count of [5, 6, 6]) setNotificationUnreadCount(count);
  stop();
  setNotificationUnreadCount(7);
  expect(heard).toEqual([6]);
});

describe('a refresh', () => {
  it.each([
    [{ unreadCount: 2 }, 2],
    [{}, 0],
    [500, 5],
  ])('answered with %j gives %i', async (reply, count) => {
    forNotifications = reply;
    expect(await refreshNotificationUnreadCount()).toBe(count);
  });

  it('is one request for all who ask', async () => {
    forNotifications = { unreadCount: 2 };
    expect(refreshNotificationUnreadCount()).toBe(refreshNotificationUnreadCount());
    await refreshNotificationUnreadCount();
    expect(requests).toHaveLength(1);
  });

  it('asks nothing when signed out', async () => {
    await secureStore.remove('api_token');
    expect(await refreshNotificationUnreadCount()).toBe(0);
    expect(requests).toEqual([]);
  });

  it('drops an answer about the account before', async () => {
    forNotifications = { unreadCount: 9 };
    meanwhile = () => secureStore.set('api_token', 'ben');
    expect(await refreshNotificationUnreadCount()).toBe(5);
  });
});

describe('the badge', () => {
  // The fake service and the fake phone answer within one turn of the event loop.
  const settled = () => wait(0);
  async function sync() {
    const stop = syncBadge();
    await settled();
    stop();
    return { unread: getNotificationUnreadCount(), badge: fakeNotifications.badge };
  }

  it.each([
    ['adds both counts', { unreadCount: 7 }, { unreadCountTotal: 4 }, { unread: 7, badge: 11 }],
    ['stops at 99', { unreadCount: 60 }, { unreadCountTotal: 90 }, { unread: 60, badge: 99 }],
    [
      'reads null and negative counts as none',
      { unreadCount: null },
      { unreadCountTotal: -3 },
      { unread: 0, badge: 0 },
    ],
    [
      'counts the entries itself when the service does not',
      { notifications: [{ isRead: false }, { isRead: true }, {}] },
      { conversations: [{ unreadCount: 3 }, { unreadCount: -1 }, {}] },
      { unread: 2, badge: 5 },
    ],
    ['goes on without the messages', { unreadCount: 7 }, 500, { unread: 7, badge: 7 }],
    [
      'leaves the bell alone without the notifications',
      500,
      { unreadCountTotal: 2 },
      { unread: 5, badge: 7 },
    ],
    ['changes nothing without both', 500, 500, { unread: 5, badge: 0 }],
  ])('%s', async (_, notifications, messages, result) => {
    forNotifications = notifications;
    forMessages = messages;
    expect(await sync()).toEqual(result);
  });

  it('is empty when signed out', async () => {
    await secureStore.remove('api_token');
    fakeNotifications.badge = 8;
    expect(await sync()).toEqual({ unread: 0, badge: 0 });
  });

  it('drops answers about the account before', async () => {
    forNotifications = { unreadCount: 9 };
    meanwhile = () => secureStore.set('api_token', 'ben');
    expect(await sync()).toEqual({ unread: 5, badge: 0 });
  });

  it('is that of whoever signs in, without the messages of the account before', async () => {
    forNotifications = { unreadCount: 1 };
    forMessages = { unreadCountTotal: 4 };
    await secureStore.set('user_id', '1');
    await refreshSession();
    const stop = syncBadge();
    await settled();
    expect(fakeNotifications.badge).toBe(5);
    forMessages = { unreadCountTotal: 0 };
    await secureStore.set('api_token', 'ben');
    await refreshSession();
    await settled();
    stop();
    expect(fakeNotifications.badge).toBe(1);
  });

  it('follows returns to the app and arriving notifications, but no progress of a download', async () => {
    forNotifications = { unreadCount: 1 };
    const stop = syncBadge();
    const receive = (data: Record<string, unknown>) => {
      for (const listener of fakeNotifications.receivedListeners) listener({ title: null, data });
    };
    await settled();
    requests = [];
    receive({ notificationType: 'offline_map_progress' });
    setAppState('background');
    await settled();
    expect(requests).toHaveLength(0);
    setAppState('active');
    await settled();
    receive({ conversationId: 3 });
    await settled();
    expect(requests).toHaveLength(4);
    stop();
    receive({ conversationId: 3 });
    expect(fakeNotifications.receivedListeners.size).toBe(0);
  });
});
