import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { visitedRoutes } from '@/platform/navigation.node';
import { fakeNotifications } from '@/platform/notifications.node';
import { secureStore } from '@/platform/secureStore';
import { handleNotificationTaps, readOpeningTap } from './taps';

const tap = (key: string, activityId: number) => ({ key, title: null, data: { activityId } });
const report = (reported: ReturnType<typeof tap>) => {
  for (const listener of fakeNotifications.tapListeners) listener(reported);
};
let stop = () => {};

beforeEach(async () => {
  vi.useFakeTimers();
  await secureStore.set('api_token', 'ann');
  fakeNotifications.lastTap = null;
  visitedRoutes.length = 0;
});
afterEach(() => {
  stop();
  vi.useRealTimers();
});

it('follows the tap that opened the app once, whoever reports it first', async () => {
  fakeNotifications.lastTap = tap('walk:default', 5);
  const opening = readOpeningTap();
  stop = handleNotificationTaps(opening);
  report(tap('walk:default', 5));
  await vi.advanceTimersByTimeAsync(100);
  report(tap('walk:default', 5));
  await vi.advanceTimersByTimeAsync(0);
  expect(visitedRoutes).toEqual(['push /activity/5']);
  // The app's start waits for the same promise later, and must still get the tap.
  expect(fakeNotifications.lastTap).toBeNull();
  expect(await opening).toMatchObject({ key: 'walk:default' });

  // Days later, Android restarts the app and reports the same tap again.
  stop();
  fakeNotifications.lastTap = tap('walk:default', 5);
  const restarting = readOpeningTap();
  stop = handleNotificationTaps(restarting);
  report(tap('walk:default', 5));
  await vi.advanceTimersByTimeAsync(0);
  expect(await restarting).toBeNull();
  expect(visitedRoutes).toHaveLength(1);
});

it('follows every later tap, also on a notification of the same name', async () => {
  stop = handleNotificationTaps(readOpeningTap());
  for (let time = 0; time < 3; time++) {
    await vi.advanceTimersByTimeAsync(5000);
    report(tap('download:default', 6));
  }
  await vi.advanceTimersByTimeAsync(0);
  expect(visitedRoutes).toEqual(Array(3).fill('push /activity/6'));
});

it('does not count a notification without data as what opened the app', async () => {
  fakeNotifications.lastTap = { key: 'plain:default', title: 'Hello', data: {} };
  expect(await readOpeningTap()).toBeNull();
});

it.each([
  [{ conversationId: 12 }, 'back to /login?returnTo=%2F%28tabs%29%2Fmessages%3FconversationId%3D12'],
  // The feed opens after signing in anyway, so it needs no return address.
  [{ screen: '/community' }, 'back to /login'],
])('signed out, %j leads to the sign-in first', async (data, route) => {
  await secureStore.remove('api_token');
  stop = handleNotificationTaps(readOpeningTap());
  report({ key: route, title: null, data: data as never });
  await vi.advanceTimersByTimeAsync(0);
  expect(visitedRoutes).toEqual([route]);
});
