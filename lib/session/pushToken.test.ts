import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { fakeNotifications } from '@/platform/notifications.node';
import { secureStore } from '@/platform/secureStore';
import { registerPushToken, unregisterPushToken } from './pushToken';

const KEYS = ['native-push-token', 'native-push-registration-v2'].map(
  (name) => `scarrowden.account.1.${name}`,
);
const stored = () => Promise.all(KEYS.map(secureStore.get));
let sent: string[];
/** The next statuses that the service answers with. After these, it accepts everything. */
let statuses: number[];

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  answerRequests(({ method, body }) => {
    sent.push(`${method} ${(body as { token: string }).token}`);
    return statuses.shift();
  });
  sent = [];
  statuses = [];
  Object.assign(fakeNotifications, { permission: 'granted', answer: 'granted', pushToken: 'new' });
  await secureStore.set('user_id', '1');
  for (const key of KEYS) await secureStore.remove(key);
});
afterEach(() => void vi.restoreAllMocks());

const registered = () => Promise.all(KEYS.map((key) => secureStore.set(key, 'old')));

it('registers a changed token before it takes the old one back', async () => {
  await registered();
  expect(await registerPushToken('session')).toBe('registered');
  expect(sent).toEqual(['POST new', 'DELETE old']);
  expect(await stored()).toEqual(['new', 'new']);
});

it.each([
  ['never registered', 'unavailable'],
  ['registered', 'registered'],
])('a refusal leaves a phone that was %s %s', async (before, result) => {
  if (before === 'registered') await registerPushToken('session');
  statuses = [500];
  expect(await registerPushToken('session')).toBe(result);
});

it('asks for permission only when it may', async () => {
  fakeNotifications.permission = 'undetermined';
  expect(await registerPushToken('session', { requestPermission: false })).toBe('permission-required');
  expect([fakeNotifications.permission, sent]).toEqual(['undetermined', []]);
  expect(await registerPushToken('session')).toBe('registered');
});

it.each([
  [200, [null, null]],
  [500, ['old', 'old']],
])(
  'takes the token back when permission is gone; a reply of %i leaves %j to the next try',
  async (status, left) => {
    await registered();
    fakeNotifications.permission = fakeNotifications.answer = 'denied';
    statuses = [status];
    expect(await registerPushToken('session')).toBe('permission-denied');
    expect(sent).toEqual(['DELETE old']);
    expect(await stored()).toEqual(left);
  },
);

it('unregisters what it registered, or else what the phone has now', async () => {
  await registered();
  await unregisterPushToken('session');
  expect(await stored()).toEqual([null, null]);
  await unregisterPushToken('session');
  fakeNotifications.permission = 'denied';
  await unregisterPushToken('session');
  expect(sent).toEqual(['DELETE old', 'DELETE new']);
});

it('registers without a known account, and remembers nothing', async () => {
  await secureStore.remove('user_id');
  expect(await registerPushToken('session')).toBe('registered');
  expect(await stored()).toEqual([null, null]);
});
