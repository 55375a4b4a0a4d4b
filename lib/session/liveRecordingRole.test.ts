import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { hasRecoverableLiveRecordingSession, resolveLiveRecordingRole } from './liveRecordingRole';

let adminStatus: () => unknown;
let summary: () => unknown;
let requests: ReturnType<typeof answerRequests>;
let tokens = 0;

/** Each test has a session of its own: roles are remembered by token. */
async function newSession() {
  const token = `session ${++tokens}`;
  await secureStore.set('api_token', token);
  await secureStore.set('user_role', 'before');
  return token;
}

beforeEach(() => {
  vi.useFakeTimers();
  requests = answerRequests(({ path }) => (path.endsWith('/admin-status') ? adminStatus() : summary()));
});
afterEach(() => void vi.useRealTimers());

const missing = () => 404;
const replying = (body: unknown) => () => body;

it.each([
  ['the status', replying({ isAdmin: true }), missing, 'user', 'admin', 'admin', 1],
  [
    'the summary when there is no status',
    missing,
    replying({ profile: { isAdmin: false } }),
    'admin',
    'user',
    'user',
    2,
  ],
  [
    'the summary when the status is unclear',
    replying({ isAdmin: 'yes' }),
    replying({ profile: { isAdmin: true } }),
    null,
    'admin',
    'admin',
    2,
  ],
  ['the stored role when neither says', missing, missing, 'admin', 'admin', 'before', 2],
  ['the stored role without a connection', noConnection, noConnection, 'something else', 'user', 'before', 1],
] as const)('takes the role from %s', async (_, status, account, fallback, role, kept, count) => {
  adminStatus = status;
  summary = account;
  expect(await resolveLiveRecordingRole(await newSession(), fallback)).toBe(role);
  expect(await secureStore.get('user_role')).toBe(kept);
  expect(requests.sent).toHaveLength(count);
});

it('asks once in five minutes for each session', async () => {
  adminStatus = replying({ isAdmin: false });
  const token = await newSession();
  const first = resolveLiveRecordingRole(token, null);
  expect(resolveLiveRecordingRole(token, 'admin')).toBe(first);
  vi.advanceTimersByTime(5 * 60_000);
  expect(resolveLiveRecordingRole(token, null)).not.toBe(first);
  await resolveLiveRecordingRole(await newSession(), null);
  expect(requests.sent).toHaveLength(3);
});

it("doesn't give the next account this one's role", async () => {
  const token = await newSession();
  adminStatus = () => {
    void secureStore.set('api_token', 'the next account');
    return { isAdmin: true };
  };
  await resolveLiveRecordingRole(token, null);
  expect(await secureStore.get('user_role')).toBe('before');
});

it.each([
  [true, null, 0, true],
  [false, 0, 2, true],
  [false, 120, 1, false],
  [false, null, 9, false],
])(
  'recording %s, stopped after %s s, %i points: waits to be finished %s',
  (isRecording, seconds, count, waits) => {
    const store = { isRecording, stoppedElapsedSecs: seconds, points: Array(count).fill(null) };
    expect(hasRecoverableLiveRecordingSession(store)).toBe(waits);
  },
);
