import { beforeEach, expect, test, vi } from 'vitest';
import { activityAdded } from '@/lib/changes/activityEdits';
import { followerAccepted } from '@/lib/changes/followsChanged';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createNotifications } from './list';
import { getNotificationUnreadCount } from './unreadCount';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
  await secureStore.set('user_id', '1');
});

/** Plays a service with `count` unread notifications, newest first. `state.isOffline` cuts it off. */
function service(count: number) {
  const kept = Array.from({ length: count }, (_, at) => ({
    id: count - at,
    type: 'activity_like',
    isRead: false,
  }));
  const state = { kept, isOffline: false };
  const requests = answerRequests(({ method, path, body }) => {
    if (state.isOffline) noConnection();
    const page = Number(/page=(\d+)/.exec(path)?.[1] ?? 1);
    const id = Number(/notifications\/(\d+)/.exec(path)?.[1]);
    if (method === 'DELETE') state.kept = id ? state.kept.filter((each) => each.id !== id) : [];
    if (method === 'PATCH') {
      const isRead = (body as { isRead?: boolean } | undefined)?.isRead ?? true;
      state.kept = state.kept.map((each) => (each.id === id ? { ...each, isRead } : each));
    }
    if (method === 'POST') state.kept = state.kept.map((each) => ({ ...each, isRead: true }));
    // The service answers changes with a status and no body.
    if (method !== 'GET') return new Response(null, { status: 204 });
    const hasMore = state.kept.length > page * 50;
    return {
      notifications: state.kept.slice((page - 1) * 50, page * 50),
      unreadCount: state.kept.filter(({ isRead }) => !isRead).length,
      pagination: { hasMore, nextPage: hasMore ? page + 1 : null },
    };
  });
  const list = createNotifications();
  const listed = () =>
    list.pages.edits.apply(list.pages.store.getState().value?.items ?? [], list.pages.edits.store.getState());
  return { state, list, listed, ...requests };
}

test('nothing is skipped after deletions: of 120 notifications 117 are left, each once', async () => {
  const { list, listed } = service(120);
  await list.pages.run('pull');
  for (const item of listed().slice(0, 3)) await list.deleteNotification(item);
  while (list.pages.store.getState().value?.nextPage) await list.pages.run('more');
  expect(listed().map(({ id }) => id)).toEqual(Array.from({ length: 117 }, (_, at) => 117 - at));
  expect(getNotificationUnreadCount()).toBe(117);
});

test('the count follows what is read, whatever fails or comes in between', async () => {
  const { state, list, listed } = service(3);
  await list.pages.run('pull');
  const [first, second] = listed();

  // The list is loaded while the change is still on its way to the service.
  const opened = list.markOpened(first!);
  expect(getNotificationUnreadCount()).toBe(2);
  await list.pages.run('quiet');
  await opened;
  expect(getNotificationUnreadCount()).toBe(2);

  state.isOffline = true;
  await expect(list.updateNotificationReadState(second!, true)).rejects.toThrow();
  expect([getNotificationUnreadCount(), listed()[1]!.isRead]).toEqual([2, false]);
  await list.pages.run('pull');
  expect(getNotificationUnreadCount()).toBe(2);

  state.isOffline = false;
  await list.deleteNotification(listed()[0]!);
  expect(getNotificationUnreadCount()).toBe(2);
  await list.markAllRead();
  expect(listed().map(({ isRead }) => isRead)).toEqual([true, true]);
  expect(getNotificationUnreadCount()).toBe(0);
});

test('only accepted requests count as a new follower or a new activity', async () => {
  answerRequests(({ method }) =>
    method === 'PATCH'
      ? {}
      : {
          notifications: [
            { id: 2, type: 'follow_request', follow: { id: 5, status: 'pending' } },
            { id: 1, type: 'participant_request', participant: { id: 6, status: 'pending' } },
          ],
        },
  );
  const { pages, answerFollow, answerInvitation } = createNotifications();
  await pages.run('pull');
  const [request, invitation] = pages.store.getState().value!.items;
  const [followers, walks] = [vi.fn(), vi.fn()];
  followerAccepted.subscribe(followers);
  activityAdded.subscribe(walks);
  await answerFollow(request!, false);
  await answerInvitation(invitation!, false);
  expect([followers, walks].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  await answerFollow(request!, true);
  await answerInvitation(invitation!, true);
  expect([followers, walks].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
