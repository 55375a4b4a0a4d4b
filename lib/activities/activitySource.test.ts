import { beforeEach, expect, test, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { readCachedActivityDetail, updateCachedActivityDetail } from './activityCache';
import { normaliseActivityDetail } from './activityDetail';
import { createActivitySource } from './activitySource';

const signal = new AbortController().signal;
const WALK = { id: 7, name: 'Ridge', isOwner: true, distance: 900 };

async function signInAs(user: string) {
  await secureStore.set('api_token', user.repeat(64).slice(0, 64));
  await secureStore.set('user_id', user);
  forgetAccount();
}

/** Reads the copy from disk, as the app does after a restart. */
async function keptCopy() {
  forgetAccount();
  return readCachedActivityDetail('7');
}

async function settle() {
  for (let turn = 0; turn < 50; turn++) await new Promise((resolve) => setTimeout(resolve));
}

beforeEach(async () => {
  vi.unstubAllGlobals();
  for (const user of ['a', 'b'])
    await files.remove(`${files.documents}scarrowden-activity-cache-v1-${user}/`);
  await signInAs('a');
});

test('what the service has sent is there the next time, part by part', async () => {
  const replies: Record<string, unknown> = {
    '/activity/7': { activity: WALK },
    '/activity/7/gpx-stats': { movingTimeSec: 60 },
    '/activity/7/weather': new Response('', { status: 200 }),
    '/activity/7/forecast': { days: [] },
    '/activity/7/photos': { photos: [{ id: 1, url: '/p/1' }] },
  };
  answerRequests(({ path }) => replies[path] ?? 500);
  const source = createActivitySource('7');
  await Promise.all([source.askRecord(signal), source.askParts(signal)]);
  await settle();
  expect(await keptCopy()).toMatchObject({
    activity: { id: '7', name: 'Ridge' },
    gpx: { movingTimeSec: 60 },
    weather: null,
    photos: [{ id: '1' }],
  });

  answerRequests(noConnection);
  const offline = createActivitySource('7');
  await expect(offline.askRecord(signal)).rejects.toThrow();
  expect(await offline.savedRecord()).toMatchObject({ name: 'Ridge' });
  await expect(offline.askParts(signal)).rejects.toThrow();
  expect((await offline.savedParts())?.gpx?.movingTimeSec).toBe(60);
});

test('the copy takes what is new and keeps the rest', async () => {
  await updateCachedActivityDetail('7', { weather: null });
  expect(await keptCopy()).toBeNull();
  await updateCachedActivityDetail('7', { activity: normaliseActivityDetail(WALK)! });
  await updateCachedActivityDetail('7', {
    context: { companionSuggestions: [], routeCommunity: [], personalBest: null },
  });
  await updateCachedActivityDetail('7', { weather: { activityDate: null, hours: [] } });
  await updateCachedActivityDetail('7', { context: null });
  expect(await keptCopy()).toMatchObject({
    activity: { name: 'Ridge' },
    weather: { hours: [] },
    context: null,
  });
});

test('a plan that was corrected on another device drops its old line, even if its new details don’t arrive', async () => {
  const planTo = (lat: number) => ({
    ...WALK,
    completed: false,
    mapPoints: [
      [-3.1, 54.5],
      [-3.1, lat],
    ],
  });
  answerRequests(({ path }) => (/7$|gpx-stats$/.test(path) ? planTo(54.6) : 500));
  const first = createActivitySource('7');
  await Promise.all([first.askRecord(signal), first.askParts(signal)]);
  await settle();

  answerRequests(({ path }) => (path === '/activity/7' ? planTo(54.7) : path.endsWith('/photos') ? {} : 500));
  for (const source of [first, createActivitySource('7')]) {
    // The details are asked for at the same time as the record, and again when the record has another line.
    const asked = [source.askParts(signal)];
    source.partsOutdated.subscribe(() => asked.push(source.askParts(signal)));
    await source.askRecord(signal);
    expect((await asked.at(-1))?.gpx).toBeNull();
  }
  await settle();
  expect(await keptCopy()).toMatchObject({
    activity: { mapPoints: { line: planTo(54.7).mapPoints } },
    gpx: null,
  });
});

test('a refusal takes the copy away, unless the phone had no token to show', async () => {
  answerRequests(({ path }) => (path === '/activity/7' ? WALK : 500));
  await createActivitySource('7').askRecord(signal);
  await settle();
  answerRequests(() => 404);
  await secureStore.remove('api_token');
  await expect(createActivitySource('7').askRecord(signal)).rejects.toThrow();
  await settle();
  expect(await keptCopy()).not.toBeNull();
  await signInAs('a');
  await expect(createActivitySource('7').askRecord(signal)).rejects.toThrow();
  await settle();
  expect(await keptCopy()).toBeNull();
});

test('a page that ends with its session leaves nothing with the next account', async () => {
  answerRequests(({ path }) => (path === '/activity/7' ? WALK : new Promise(() => {})));
  const source = createActivitySource('7');
  const leaving = new AbortController();
  const parts = source.askParts(leaving.signal).catch(() => null);
  await source.askRecord(signal);
  await signInAs('b');
  leaving.abort();
  await parts;
  await settle();
  expect(await keptCopy()).toBeNull();
});
