import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { normaliseMapConfig } from '@/lib/maps/mapConfig';
import { mapData } from '@/lib/maps/mapData';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { setOnline } from '@/platform/network.node';
import { offlinePacks } from '@/platform/offlinePacks';
import { fakePackStore } from '@/platform/offlinePacks.node';
import { secureStore } from '@/platform/secureStore';
import { savedAreas, watchSavedAreas } from './areaList';
import { saveOfflineHillPages, startOfflineAreaDownload } from './areaStart';
import { loadOfflineMapDebugLog } from './diagnostics';
import { offlineMapDownloads } from './offlineMapDownloads';
import { removeOfflineArea, retryOfflineArea, saveSquare } from './savedAreas';

const HILL = {
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [-3, 54.5] },
  properties: { name: 'Great Gable', slug: 'great-gable', metres: 899 },
};
const PAGE = { name: 'Great Gable', lat: 54.5, lng: -3 };
const PLAN = { label: 'Custom map area', bounds: [-3.1, 54.4, -2.9, 54.6] as const, styleId: 'light' };
const start = (change = {}) => startOfflineAreaDownload({ ...PLAN, bounds: [...PLAN.bounds], ...change });

async function signIn(user: string) {
  forgetAccount();
  await secureStore.set('user_id', user);
  await secureStore.set('api_token', `token of ${user}`);
  mapData.setState({
    config: normaliseMapConfig({ styles: [{ id: 'light', name: 'Light' }] }),
    fells: normaliseMapFellFeatureCollection({ type: 'FeatureCollection', features: [HILL] }),
  });
}

/** Answers the app's request for a download token. */
let asksForSession: () => unknown;
let answersHill: () => unknown;
/** A download token that the service refuses, usually because it has expired. */
let runOut: string | undefined;
let refusal: number;

beforeEach(async () => {
  runOut = undefined;
  refusal = 403;
  answersHill = () => PAGE;
  fakePackStore.reset();
  await offlineMapDownloads.resetForAccountChange();
  answerRequests(({ path }) => {
    if (path.endsWith('-session')) return asksForSession();
    if (path === '/fells/great-gable') return answersHill();
    if (runOut && path.endsWith(`offlineToken=${runOut}`)) return refusal;
    return { type: 'FeatureCollection', features: [] };
  });
  await signIn('1');
});
afterEach(() => vi.unstubAllGlobals());

const GRANTED = { offlineToken: 'x'.repeat(40) };
const GRANTED_NEXT = { offlineToken: 'y'.repeat(40) };

it('saves the area of whoever asked for it', async () => {
  asksForSession = () => GRANTED;
  await start();
  expect((await offlinePacks.list()).map(({ metadata }) => metadata.ownerId)).toEqual(['1']);
});

it('saves two squares that are chosen one after the other', async () => {
  asksForSession = () => GRANTED;
  const unfollow = watchSavedAreas();
  dialogAnswers.push('yes', 'yes');
  await saveSquare([-3.1, 54.4, -2.9, 54.6], 'light');
  await saveSquare([-3.4, 54.4, -3.2, 54.6], 'light');
  const labels = () => savedAreas.getState().packs.map(({ label }) => label);
  await vi.waitFor(() => expect(labels().sort()).toEqual(['Custom map area', 'Custom map area 2']));
  unfollow();
});

it('leaves each step of a start in the log for engineers, and why it failed', async () => {
  const logs = (...steps: string[]) =>
    vi.waitFor(async () => {
      const log = (await loadOfflineMapDebugLog()).join('\n');
      for (const step of steps) expect(log).toContain(step);
    });
  // The log keeps only the end of a long line, and a stack trace would push the message out.
  const { stackTraceLimit } = Error;
  Error.stackTraceLimit = 0;
  asksForSession = () => ({ offlineToken: 'short' });
  await expect(start()).rejects.toThrow('could not start');
  Error.stackTraceLimit = stackTraceLimit;
  await logs('Could not start offline download: Offline download session was invalid.');
  asksForSession = () => GRANTED;
  await start();
  await logs(
    'Offline zoom level plan: 7–14 (Custom map area)',
    'Starting offline download: Custom map area',
    '"bounds":[[-2.9,54.6],[-3.1,54.4]],"minZoom":7,"maxZoom":14,"boundsInfo":{"widthKm":12.9',
    'Offline download requested for Custom map area (style light).',
  );
});

it.each([GRANTED, 500])('leaves the next account alone when the answer is late: %j', async (answer) => {
  asksForSession = async () => {
    await signIn('2');
    return answer;
  };
  // If it rejected, the error would be shown to the new account.
  await expect(start()).resolves.toBeUndefined();
  expect(await offlinePacks.list()).toEqual([]);
});

it('goes on with a failed area where it stopped, and begins anew only once its token has run out', async () => {
  asksForSession = () => GRANTED;
  const unfollow = watchSavedAreas();
  await start();
  const [stored] = await offlinePacks.list();
  const pack = () => savedAreas.getState().packs[0];
  fakePackStore.progress(stored!.id, 60);
  fakePackStore.fail(stored!.id, 'disk full');
  await retryOfflineArea(pack()!);
  expect(pack()).toMatchObject({ percentage: 60, error: null });
  expect(savedAreas.getState().error).toBeNull();
  fakePackStore.fail(stored!.id, 'disk full');
  expect(savedAreas.getState().error).toMatch(/^Offline map download stopped/);
  await retryOfflineArea(pack()!);
  fakePackStore.progress(stored!.id, 70);
  expect(pack()).toMatchObject({ percentage: 70, statusMessage: null });

  fakePackStore.fail(stored!.id, 'HTTP 403');
  runOut = GRANTED.offlineToken;
  asksForSession = () => GRANTED_NEXT;
  refusal = 429;
  await retryOfflineArea(pack()!);
  expect(pack()).toMatchObject({ percentage: 70 });
  refusal = 403;
  await retryOfflineArea(pack()!);
  expect(pack()).toMatchObject({ percentage: 0, error: null });
  expect(await offlinePacks.list()).toHaveLength(1);
  unfollow();
});

it('does not begin an area anew that is removed while it is being started again', async () => {
  asksForSession = () => GRANTED;
  const unfollow = watchSavedAreas();
  await start();
  const [stored] = await offlinePacks.list();
  fakePackStore.fail(stored!.id, 'disk full');
  runOut = GRANTED.offlineToken;
  asksForSession = async () => {
    dialogAnswers.push('yes');
    await removeOfflineArea(savedAreas.getState().packs[0]!.name);
    return GRANTED_NEXT;
  };
  await retryOfflineArea(savedAreas.getState().packs[0]!);
  expect(await offlinePacks.list()).toEqual([]);
  unfollow();
});

it('replaces a failed area when the same one is started again, but not for a part of it', async () => {
  asksForSession = () => GRANTED;
  const unfollow = watchSavedAreas();
  await start();
  runOut = GRANTED.offlineToken;
  asksForSession = () => GRANTED_NEXT;
  const [failed] = await offlinePacks.list();
  fakePackStore.fail(failed!.id, 'disk full');
  await vi.waitFor(() => expect(savedAreas.getState().packs).toMatchObject([{ error: 'disk full' }]));

  await start({ label: 'Custom map area 3', bounds: [-3.05, 54.45, -2.95, 54.55] });
  expect(await offlinePacks.list()).toContain(failed);
  await start({ label: 'Custom map area 2' });
  expect(await offlinePacks.list()).not.toContain(failed);
  unfollow();
});

it('saves the hill pages of several new areas one after the other, but not those of a removed area', async () => {
  await signIn('3');
  asksForSession = () => GRANTED;
  let isSlow = true;
  const pages: (() => void)[] = [];
  answersHill = async () => {
    if (isSlow) await new Promise<void>((arrive) => pages.push(arrive));
    return PAGE;
  };
  const unfollow = watchSavedAreas();
  for (const [i, label] of ['First', 'Removed', 'Last'].entries()) {
    await start({ label, bounds: [-3.1 - i / 10, 54.4, -2.9, 54.6] });
  }
  await vi.waitFor(() => expect(pages).toHaveLength(1));
  const nameOf = (wanted: string) => savedAreas.getState().packs.find(({ label }) => label === wanted)!.name;
  const names = [nameOf('First'), nameOf('Last')];
  dialogAnswers.push('yes');
  await removeOfflineArea(nameOf('Removed'));
  isSlow = false;
  pages[0]!();
  await vi.waitFor(() =>
    expect(savedAreas.getState().hillPacks).toEqual(
      names.map((name) => expect.objectContaining({ name, saved: 1, status: 'complete' })),
    ),
  );
  expect(savedAreas.getState().error).toBeNull();
  unfollow();
});

it('tells the walker why hill pages can’t be saved, wherever the panel stands', async () => {
  asksForSession = () => GRANTED;
  const unfollow = watchSavedAreas();
  await start();
  const [saved] = savedAreas.getState().packs;
  setOnline(false);
  saveOfflineHillPages(saved!.name);
  setOnline(true);
  expect(shownDialogs.at(-1)).toContain('Connect to the internet to save hill pages.');
  saveOfflineHillPages('scarrowden-gone');
  expect(shownDialogs.at(-1)).toContain('This older map has no saved boundary.');
  unfollow();
});
