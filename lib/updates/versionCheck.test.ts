import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createVersionCheck } from './versionCheck';

const HOUR_MS = 3_600_000;

/** The service's next answer: a version policy, a status or a lost connection. */
let answer: () => unknown;
const says = (policy: unknown) => {
  answer = () => policy;
};
let requests: ReturnType<typeof answerRequests>;

beforeEach(async () => {
  vi.useFakeTimers();
  requests = answerRequests(() => answer());
  says({ minVersion: '1.0.1' });
  await secureStore.remove('scarrowden_update_defer_state_v1');
});
afterEach(() => void vi.useRealTimers());

it('requires an update below the lowest version only, and only from a trusted address', async () => {
  const check = createVersionCheck();
  expect(await check.refresh()).toEqual({ updateRequired: true });
  expect(check.store.getState()).toMatchObject({
    updateUrl: 'https://scarrowden.example/scarrowden.apk',
    supportsInAppInstall: true,
    canDeferUpdate: true,
  });
  expect(requests.taken()).toEqual([
    'GET /app-version?buildContext=release&platform=android&appVersion=1.0.0&distribution=internal',
  ]);
  for (const policy of [
    { minVersion: '1.0.0' },
    {},
    { minVersion: '9.0.0', updateUrl: 'https://evil.example' },
  ]) {
    says(policy);
    expect(await check.refresh()).toEqual({ updateRequired: false });
  }
});

it.each([
  ['an error', () => 503, 'Server returned 503.'],
  ['no JSON', () => new Response('<html>'), 'the network is unavailable.'],
  ['null', () => Response.json(null), 'the network is unavailable.'],
  ['a version that is no text', () => ({ minVersion: 9 }), 'the network is unavailable.'],
  ['no connection', noConnection, 'the network is unavailable.'],
])('opens the app again when the service answers with %s', async (_, reply, reason) => {
  const check = createVersionCheck();
  await check.refresh();
  answer = reply;
  const result = await check.refresh();
  expect(result.updateRequired).toBe(false);
  expect(result.error).toContain(reason);
  expect(check.store.getState().updateRequired).toBe(false);
});

it('puts the update off for an hour, four hours and a day, and then no more', async () => {
  const check = createVersionCheck();
  for (const [used, hours] of [1, 4, 24].entries()) {
    await check.refresh();
    expect(check.store.getState()).toMatchObject({
      updateRequired: true,
      canDeferUpdate: true,
      deferCount: used,
    });
    expect(await check.deferUpdate()).toBe(true);
    expect(check.store.getState().updateRequired).toBe(false);
    vi.advanceTimersByTime(hours * HOUR_MS - 1);
    // The deferral also holds after the app has been restarted.
    expect(await createVersionCheck().refresh()).toEqual({ updateRequired: false });
    vi.advanceTimersByTime(1);
  }
  await check.refresh();
  expect(check.store.getState()).toMatchObject({
    updateRequired: true,
    canDeferUpdate: false,
    deferCount: 3,
  });
  expect(await check.deferUpdate()).toBe(false);

  says({ minVersion: '1.0.2' });
  await check.refresh();
  expect(check.store.getState()).toMatchObject({ canDeferUpdate: true, deferCount: 0 });
});

it('drops the answer of a check that a newer one or a deferral has overtaken', async () => {
  const check = createVersionCheck();
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const late = () => arrival.then(() => Response.json({ minVersion: '3.0.0' }));
  answer = late;
  const first = check.refresh();
  says({ minVersion: '1.0.1' });
  await check.refresh();
  answer = late;
  const second = check.refresh();
  expect(await check.deferUpdate()).toBe(true);
  arrive();
  for (const result of [await first, await second]) expect(result.error).toContain('A newer update check');
  expect(check.store.getState()).toMatchObject({ updateRequired: false, minVersion: '1.0.1', deferCount: 1 });
});
