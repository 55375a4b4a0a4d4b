import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { apiRequest, onSessionRefused } from '@/lib/api/client';
import { wait } from '@/lib/async';
import { getNotificationUnreadCount, setNotificationUnreadCount } from '@/lib/notifications/unreadCount';
import type { RecoveryStatus } from '@/lib/recording/types';
import { answerRequests } from '@/lib/testing/requests';
import { visitedRoutes } from '@/platform/navigation.node';
import { fakeNotifications } from '@/platform/notifications.node';
import { secureStore } from '@/platform/secureStore';
import { type AccountRecording, connectAccountServices } from './accountServices';
import { clearAuthSession, endRefusedSession, readAuthResult, saveAuthResult } from './session';

const ANN = { token: 'a'.repeat(64), userId: '1', name: 'Ann', email: 'Ann@Hills.example', role: 'user' };
const BEN = { token: 'b'.repeat(64), userId: '2' };
const never = () => new Promise<never>(() => {});

/** Everything that happens outside the session, in order. */
let events: string[];
let recoverable: RecoveryStatus;
/** The service's replies by "METHOD path". All other requests succeed at once. */
let replies: Map<string, () => Promise<Response>>;
const store = {
  isRecording: false,
  stoppedElapsedSecs: null,
  points: [],
  ownerUserId: null as string | null,
};
const note = (event: string) => async () => void events.push(event);

const recording: AccountRecording = {
  store,
  recovered: async () => {},
  resetAccountScopedStore() {
    events.push('reset recording');
    Object.assign(store, { isRecording: false, ownerUserId: null });
  },
  flushRecordingCheckpoint: note('write checkpoint'),
  async hydrateRecordingCheckpoint(owner) {
    events.push(`look for a recording of ${owner}`);
    return recoverable;
  },
  areLocationUpdatesRunning: async () => true,
  stopLocationUpdates: note('stop location'),
};

const keys = ['api_token', 'user_id', 'user_name', 'user_image', 'user_email', 'user_role'];
const session = async () =>
  Object.fromEntries(await Promise.all(keys.map(async (key) => [key, await secureStore.get(key)])));
const SIGNED_OUT = Object.fromEntries(keys.map((key) => [key, null]));

beforeEach(async () => {
  vi.useFakeTimers();
  answerRequests(({ method, path, headers }) => {
    const token = headers.get('Authorization')?.slice('Bearer '.length);
    events.push(`${method} ${path} as ${token?.[0]}`);
    return replies.get(`${method} ${path}`)?.();
  });
  connectAccountServices({
    recording: async () => recording,
    offlineDownloads: async () => ({
      pauseOfflineHills: note('pause hills'),
      resetForAccountChange: note('reset map downloads'),
      hasAreas: () => false,
    }),
  });
  replies = new Map();
  recoverable = 'none';
  Object.assign(store, { isRecording: false, ownerUserId: null });
  events = [];
  await clearAuthSession();
  visitedRoutes.length = 0;
  events = [];
});
afterEach(async () => {
  // Let the push registration finish, which a sign-in starts without waiting for it.
  await vi.advanceTimersByTimeAsync(0);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

async function signIn(who: typeof ANN | typeof BEN) {
  await saveAuthResult(who);
  await vi.advanceTimersByTimeAsync(0);
  events = [];
}

describe('signing in', () => {
  it('keeps the session, with the e-mail address in lower case', async () => {
    await saveAuthResult(ANN);
    expect(await session()).toEqual({
      ...SIGNED_OUT,
      api_token: ANN.token,
      user_id: '1',
      user_name: 'Ann',
      user_email: 'ann@hills.example',
      user_role: 'user',
    });
  });

  it.each([
    { ...BEN, token: 'b'.repeat(63) },
    { ...BEN, userId: '  ' },
  ])('refuses a malformed sign-in and leaves the session alone: %o', async (malformed) => {
    await signIn(ANN);
    await expect(saveAuthResult(malformed)).rejects.toThrow('Invalid authentication response');
    expect(await session()).toMatchObject({ api_token: ANN.token, user_name: 'Ann' });
    expect(events).toEqual([]);
  });

  it("ends another account's session first, its push token before its login", async () => {
    await signIn(ANN);
    Object.assign(store, { isRecording: true, ownerUserId: '1' });
    setNotificationUnreadCount(7);
    recoverable = 'stopped';

    expect(await saveAuthResult(BEN)).toBe('stopped');
    await vi.advanceTimersByTimeAsync(0);
    expect(events).toEqual([
      'write checkpoint',
      'stop location',
      'reset recording',
      'pause hills',
      'reset map downloads',
      'DELETE /account/push-token as a',
      'DELETE /logout as a',
      'reset recording',
      'look for a recording of 2',
      'POST /account/push-token as b',
    ]);
    expect(await session()).toEqual({ ...SIGNED_OUT, api_token: BEN.token, user_id: '2' });
    expect(getNotificationUnreadCount()).toBe(0);
    expect(await secureStore.get('scarrowden.account.1.native-push-token')).toBeNull();
    expect(await secureStore.get('scarrowden.account.2.native-push-token')).toBe(fakeNotifications.pushToken);
  });

  it('lets a walk go on when the same user signs in again', async () => {
    await signIn(ANN);
    Object.assign(store, { isRecording: true, ownerUserId: '1' });
    await saveAuthResult({ ...ANN, token: 'c'.repeat(64) });
    expect(store).toMatchObject({ isRecording: true, ownerUserId: '1' });
    expect(events).toContain('DELETE /logout as a');
    expect(events).not.toContain('stop location');
  });

  it('leaves the phone signed out when the session cannot be stored', async () => {
    await signIn(ANN);
    vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('The key store is full.'));
    await expect(saveAuthResult(BEN)).rejects.toMatchObject({ name: 'AuthStorageError' });
    expect(await session()).toEqual(SIGNED_OUT);
  });

  it('waits for a sign-out under way, which would take the new keys with it', async () => {
    await signIn(ANN);
    const signOut = clearAuthSession(ANN.token);
    await Promise.all([saveAuthResult(BEN), signOut]);
    expect(await session()).toMatchObject({ api_token: BEN.token, user_id: '2' });
  });

  it('never mixes two accounts that sign in at once', async () => {
    // Somebody opens the sign-up while a slow sign-in runs.
    await Promise.all([saveAuthResult(ANN), saveAuthResult(BEN)]);
    expect(await session()).toEqual({ ...SIGNED_OUT, api_token: BEN.token, user_id: '2' });
    expect(events).toContain('DELETE /logout as a');
  });
});

describe('signing out', () => {
  it('gives every caller the same promise until it has settled', async () => {
    const first = clearAuthSession();
    expect(clearAuthSession(ANN.token)).toBe(first);
    await first;
    expect(events.filter((event) => event.includes('/logout'))).toEqual([]);
    const next = clearAuthSession();
    expect(next).not.toBe(first);
    await next;
  });

  it('gives up on everything that does not answer, and stops the location all the same', async () => {
    await signIn(ANN);
    store.isRecording = true;
    const stop = vi.spyOn(recording, 'stopLocationUpdates').mockImplementation(never);
    vi.spyOn(recording, 'flushRecordingCheckpoint').mockImplementation(never);
    vi.spyOn(recording, 'areLocationUpdatesRunning').mockImplementation(never);
    answerRequests(never);
    const signOut = clearAuthSession(ANN.token);
    await vi.advanceTimersByTimeAsync(9000);
    await signOut;
    expect(stop).toHaveBeenCalled();
    expect(await session()).toEqual(SIGNED_OUT);
  });

  it('ends a walk too that the app was still bringing back', async () => {
    await signIn(ANN);
    vi.spyOn(recording, 'recovered').mockImplementation(async () => {
      await wait(500);
      store.isRecording = true;
    });
    const signOut = clearAuthSession();
    await vi.advanceTimersByTimeAsync(500);
    await signOut;
    expect(events.slice(0, 3)).toEqual(['write checkpoint', 'stop location', 'reset recording']);
  });

  it('empties a token that cannot be deleted, and fails when that fails too', async () => {
    await signIn(ANN);
    const remove = vi.spyOn(secureStore, 'remove').mockRejectedValue(new Error('Locked'));
    await clearAuthSession(ANN.token);
    expect((await session()).api_token).toBe('');

    remove.mockRestore();
    await signIn(ANN);
    vi.spyOn(secureStore, 'remove').mockRejectedValue(new Error('Locked'));
    vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('Locked'));
    await expect(clearAuthSession(ANN.token)).rejects.toThrow('Locked');
  });
});

describe('a refused token', () => {
  onSessionRefused(endRefusedSession);
  const refuse = () => replies.set('GET /feed', async () => new Response('', { status: 401 }));
  const ask = (token: string) => apiRequest('/feed', { token }).catch((error) => error.status);

  it('signs out and opens the sign-in screen, also for several requests at once', async () => {
    await signIn(ANN);
    refuse();
    expect(await Promise.all([ask(ANN.token), ask(ANN.token)])).toEqual([401, 401]);
    expect(await session()).toEqual(SIGNED_OUT);
    expect(events.filter((event) => event === 'DELETE /logout as a')).toHaveLength(1);
    expect(visitedRoutes).toContain('reset /login');

    // A late refusal must not open the screen again, since the user may already be typing there.
    visitedRoutes.length = 0;
    expect(await ask(ANN.token)).toBe(401);
    expect(visitedRoutes).toEqual([]);
  });

  it('waits for the end of a walk, which a sign-out would cut short', async () => {
    await signIn(ANN);
    refuse();
    store.isRecording = true;
    expect(await ask(ANN.token)).toBe(401);
    expect(await session()).toMatchObject({ api_token: ANN.token });
    expect(events).not.toContain('stop location');
    store.isRecording = false;
    expect(await ask(ANN.token)).toBe(401);
    expect(await session()).toEqual(SIGNED_OUT);
  });

  it('leaves a session alone that has replaced it', async () => {
    await signIn(ANN);
    await signIn(BEN);
    refuse();
    expect(await ask(ANN.token)).toBe(401);
    expect(await session()).toMatchObject({ api_token: BEN.token });
    expect(visitedRoutes).toEqual([]);
  });

  it('leaves a session alone that has begun while the app looked for a walk', async () => {
    await signIn(ANN);
    refuse();
    const recovered = vi.spyOn(recording, 'recovered').mockImplementationOnce(() => wait(100));
    const refused = ask(ANN.token);
    await vi.waitFor(() => expect(recovered).toHaveBeenCalled());
    await saveAuthResult(BEN);
    await vi.advanceTimersByTimeAsync(100);
    expect(await refused).toBe(401);
    expect(await session()).toMatchObject({ api_token: BEN.token });
  });

  it('changes nothing while another session takes its place', async () => {
    await signIn(ANN);
    refuse();
    let refused: Promise<number> | undefined;
    replies.set('DELETE /logout', async () => {
      // The service has ended the old session, whose token the phone still holds.
      refused = ask(ANN.token);
      await wait(10);
      return new Response('{}');
    });
    const saved = saveAuthResult(BEN);
    await vi.advanceTimersByTimeAsync(10);
    await saved;
    expect(await refused).toBe(401);
    expect(visitedRoutes).toEqual([]);
  });

  it('leaves a sign-in alone that is being stored', async () => {
    refuse();
    const saved = vi.spyOn(recording, 'hydrateRecordingCheckpoint').mockImplementation(async () => {
      // The new token isn't stored yet.
      expect(await ask('d'.repeat(64))).toBe(401);
      return 'none';
    });
    await saveAuthResult(ANN);
    expect(saved).toHaveBeenCalled();
    expect(await session()).toMatchObject({ api_token: ANN.token });
    expect(visitedRoutes).toEqual([]);
  });
});

it.each([
  [
    { token: 't', user: { id: 12, name: 'Ann', image: '', role: null } },
    { token: 't', userId: '12', name: 'Ann' },
  ],
  [
    { token: 't', user: { id: 0 } },
    { token: 't', userId: '0' },
  ],
  [{ token: '', user: { id: 12 } }, null],
  [{ token: 't', user: {} }, null],
  [null, null],
])('reads the reply %o', (reply, result) => expect(readAuthResult(reply)).toEqual(result));
