import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fakeNotifications } from '@/platform/notifications.node';
import { fakePackStore } from '@/platform/offlinePacks.node';
import { secureStore } from '@/platform/secureStore';
import { loadOfflineMapDebugLog } from './diagnostics';
import type { OfflineMapPack, OfflineMapStartRequest } from './mapPack';
import { OfflineMapDownloadManager } from './offlineMapDownloads';

const REGISTRY = 'scarrowden.offline-pack-owners.v1';

let manager: OfflineMapDownloadManager;
let packs: OfflineMapPack[] = [];

/** Lets pending promises finish, without time passing. */
const settle = () => vi.advanceTimersByTimeAsync(0);
const signIn = (user: string) => secureStore.set('user_id', user);
const labels = () => packs.map((pack) => pack.label);
const notices = () => [...fakeNotifications.posted.values()].map(({ title, body }) => `${title}: ${body}`);

const area = (label: string, change: Partial<OfflineMapStartRequest> = {}): OfflineMapStartRequest => ({
  name: `scarrowden-${label.toLowerCase()}`,
  label,
  styleId: 'fell',
  styleURL: `https://scarrowden.example/style?offlineToken=${label}`,
  bounds: [
    [-2.5, 54.6],
    [-3.3, 54.2],
  ],
  minZoom: 7,
  maxZoom: 14,
  ...change,
});

/** Adds an area to the store, as if an earlier run of the app had left it there. */
function stored(label: string, percentage: number, metadata: Record<string, unknown> = {}) {
  const { name, styleId, styleURL, minZoom, maxZoom } = area(label);
  return fakePackStore.add(
    {
      styleURL,
      minZoom,
      maxZoom,
      bounds: [-3.3, 54.2, -2.5, 54.6],
      metadata: { name, label, styleId, styleURL, ownerId: '1', ...metadata },
    },
    { percentage, state: percentage === 100 ? 'complete' : 'inactive' },
  );
}

/** Starts an area's download and returns its id in the store. */
async function started(label: string) {
  expect(await manager.start(area(label))).toBe(true);
  return packs.find((pack) => pack.label === label)?.id as string;
}

/**
 * Delays the next creation in the store until the returned function is called. If that gets an error, the creation
 * fails.
 */
function holdCreation() {
  let go: (failure?: Error) => void = () => {};
  const held = new Promise<void>((resolve, reject) => {
    go = (failure) => (failure ? reject(failure) : resolve());
  });
  fakePackStore.before.create = () => {
    delete fakePackStore.before.create;
    return held;
  };
  return (failure?: Error) => {
    go(failure);
    return settle();
  };
}

beforeEach(async () => {
  vi.useFakeTimers();
  fakePackStore.reset();
  fakeNotifications.posted.clear();
  fakeNotifications.permission = 'granted';
  await secureStore.remove(REGISTRY);
  await signIn('1');
  manager = new OfflineMapDownloadManager();
  manager.subscribe((snapshot) => {
    packs = snapshot;
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('downloads an area and says so', async () => {
  const id = await started('Lakes');
  expect(fakePackStore).toMatchObject({ throttleMs: 500, tileLimit: 250_000 });
  fakePackStore.progress(id, 40, 3_145_728);
  await settle();
  expect(packs).toMatchObject([{ percentage: 40, sizeBytes: 3_145_728, bounds: [-3.3, 54.2, -2.5, 54.6] }]);
  expect(notices()).toEqual(['Downloading Lakes: 40% complete · 3.0 MB downloaded']);

  fakePackStore.complete(id, 9_000_000);
  await settle();
  expect(packs).toMatchObject([{ percentage: 100, complete: true, error: null }]);
  expect(notices()).toEqual(['Offline map ready: Lakes is ready to use without signal.']);
});

it('shows one notification for all downloads that run at the same time', async () => {
  const [lakes, eryri] = [await started('Lakes'), await started('Eryri')];
  fakePackStore.progress(lakes, 40, 3_145_728);
  fakePackStore.progress(eryri, 60, 1_572_864);
  await settle();
  expect(notices()).toEqual(['Downloading 2 offline maps: 50% complete · 4.5 MB downloaded']);

  fakePackStore.fail(lakes, 'HTTP 404');
  fakePackStore.complete(eryri);
  await settle();
  expect(notices()).toEqual([
    'Offline map download needs attention: Lakes could not finish downloading. Open Scarrowden to retry.',
  ]);
});

it('names an area that failed earlier, and not the one that has just arrived', async () => {
  fakePackStore.fail(await started('Lakes'), 'disk full');
  await settle();
  fakePackStore.complete(await started('Eryri'));
  await settle();
  expect(packs.map((pack) => pack.error)).toEqual([null, 'disk full']);
  expect(notices()).toEqual([
    'Offline map download needs attention: Lakes could not finish downloading. Open Scarrowden to retry.',
  ]);
});

it('tries again six times while the trouble may pass', async () => {
  const id = await started('Lakes');
  const resume = vi.fn();
  fakePackStore.before.resume = resume;
  for (const seconds of [15, 30, 60, 120, 240, 480]) {
    fakePackStore.fail(id, 'HTTP 503');
    fakePackStore.fail(id, 'HTTP 503');
    expect(packs[0]?.statusMessage).toBe(`Connection interrupted · retrying automatically in ${seconds}s`);
    resume.mockClear();
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(resume).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(resume).toHaveBeenCalledTimes(1);
    expect(packs[0]?.statusMessage).toBe('Retrying download…');
  }
  fakePackStore.fail(id, 'HTTP 503');
  expect(packs[0]).toMatchObject({ error: 'HTTP 503', statusMessage: null });

  fakePackStore.progress(id, 1);
  expect(packs[0]).toMatchObject({ error: null, percentage: 1 });
  fakePackStore.fail(id, 'HTTP 503');
  expect(packs[0]?.statusMessage).toMatch(/15s$/);
});

it('goes on after a restart, and finds out what happened before it listened', async () => {
  const lakes = stored('Lakes', 99);
  stored('Eryri', 100);
  fakePackStore.before.observe = () => {
    delete fakePackStore.before.observe;
    fakePackStore.complete(lakes.id);
  };
  await manager.hydrate();
  expect(packs).toMatchObject([
    { label: 'Eryri', complete: true },
    { label: 'Lakes', complete: true, percentage: 100 },
  ]);
});

it('resumes what stands still, but not twice within 15 seconds', async () => {
  const lakes = stored('Lakes', 30);
  const resume = vi.fn(() => {
    throw new Error('HTTP 503');
  });
  fakePackStore.before.resume = resume;
  await manager.hydrate();
  expect(packs[0]?.error).toMatch(/^Could not resume download: HTTP 503/);

  fakePackStore.before.resume = undefined;
  manager = new OfflineMapDownloadManager();
  const resumed = vi.spyOn(lakes, 'resume').mockResolvedValue();
  await manager.hydrate();
  await manager.hydrate();
  expect(resumed).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(15_000);
  await manager.hydrate();
  expect(resumed).toHaveBeenCalledTimes(2);
});

it('returning to the app disturbs nothing that happens meanwhile', async () => {
  const [done, removed] = [await started('Done'), await started('Removed')];
  fakePackStore.progress(done, 99);
  const createOn = holdCreation();
  const starting = manager.start(area('Starting'));
  await settle();

  const old = { state: 'active', percentage: 99, completedResourceSize: 0 } as const;
  vi.spyOn(fakePackStore.entries.get(done)!.pack, 'status').mockImplementationOnce(async () => {
    fakePackStore.complete(done);
    await manager.delete('scarrowden-removed');
    await started('Late');
    return old;
  });
  await manager.hydrate();
  expect(fakePackStore.entries.has(removed)).toBe(false);
  expect(packs.map(({ label, complete }) => [label, complete])).toEqual([
    ['Done', true],
    ['Late', false],
    ['Starting', false],
  ]);
  await createOn();
  expect(await starting).toBe(true);
});

it('drops what has left the store, and keeps a whole area whose status cannot be read', async () => {
  const lakes = stored('Lakes', 100);
  stored('Eryri', 100);
  await manager.hydrate();
  fakePackStore.entries.delete(lakes.id);
  fakePackStore.before.status = () => {
    throw new Error('database is locked');
  };
  await manager.hydrate();
  expect(packs).toMatchObject([{ label: 'Eryri', complete: true, error: null }]);
});

it('goes on with a download whose status could not be read for a moment', async () => {
  const lakes = stored('Lakes', 30);
  fakePackStore.before.status = () => {
    throw new Error('database is locked');
  };
  await manager.hydrate();
  expect(packs[0]?.error).toMatch(/^Could not read pack status: database is locked/);
  fakePackStore.before.status = undefined;
  await manager.hydrate();
  expect(packs).toMatchObject([{ error: null, percentage: 30 }]);
  fakePackStore.complete(lakes.id);
  expect(packs).toMatchObject([{ complete: true }]);
});

it("keeps accounts apart, and the log free of the tiles' tokens", async () => {
  stored('Mine', 100);
  stored('Theirs', 100, { ownerId: '2' });
  stored('Nobodys', 100, { ownerId: 'no/owner' });
  stored('Foreign', 100, { name: 'other-app' });
  await manager.hydrate();
  expect(labels()).toEqual(['Mine']);

  fakePackStore.fail(await started('Lakes'), 'GET /t.pbf?offlineToken=s3cret HTTP 404');
  await settle();
  const log = (await loadOfflineMapDebugLog()).join('\n');
  expect(log).toContain('Offline download failed (scarrowden-lakes): GET /t.pbf?offlineToken= HTTP 404');
  await manager.resetForAccountChange();
  expect([labels(), notices()]).toEqual([[], []]);
  await signIn('2');
  await manager.hydrate();
  expect(labels()).toEqual(['Theirs']);
});

it('gives an area without an owner to the first account that finds it', async () => {
  const { metadata } = stored('Old', 100);
  delete metadata.ownerId;
  delete metadata.label;
  delete metadata.name;
  const read = vi.spyOn(secureStore, 'get').mockImplementation(async (key) => {
    if (key === REGISTRY) throw new Error('locked');
    return '1';
  });
  await manager.hydrate();
  expect(labels()).toEqual([]);
  read.mockRestore();
  expect(await secureStore.get(REGISTRY)).toBeNull();

  await manager.hydrate();
  expect(labels()).toEqual(['Offline area']);
  await signIn('2');
  await manager.hydrate();
  expect(labels()).toEqual([]);
});

it('keeps a failing start out of the next account', async () => {
  const createOn = holdCreation();
  const starting = manager.start(area('Lakes'));
  await settle();
  await manager.resetForAccountChange();
  await signIn('2');
  await manager.hydrate();
  await createOn(new Error('disk full'));
  expect(await starting).toBe(false);
  expect([labels(), notices()]).toEqual([[], []]);
});

it.each([
  ['the store then creates', undefined],
  ['the store then fails to create', new Error('disk full')],
])('removes an area that is just starting and that %s', async (_, failure) => {
  const createOn = holdCreation();
  const starting = manager.start(area('Lakes'));
  await settle();
  expect(labels()).toEqual(['Lakes']);
  await manager.delete('scarrowden-lakes');
  expect(labels()).toEqual([]);
  await createOn(failure);
  expect(await starting).toBe(false);
  expect(fakePackStore.entries.size).toBe(0);
  await manager.hydrate();
  expect([labels(), notices()]).toEqual([[], []]);
});

it('shows an area that could not be created, until it is removed', async () => {
  fakePackStore.before.create = () => {
    throw 'disk full';
  };
  await expect(manager.start(area('Lakes'))).rejects.toBe('disk full');
  await settle();
  expect(packs).toMatchObject([{ id: null, error: 'disk full' }]);
  expect(notices()).toEqual([
    'Offline map download needs attention: Lakes could not finish downloading. Open Scarrowden to retry.',
  ]);
  await manager.hydrate();
  expect(labels()).toEqual(['Lakes']);
  await manager.delete('scarrowden-lakes');
  expect(labels()).toEqual([]);
});

it('removes an area from the store, unless the store keeps it', async () => {
  const id = await started('Lakes');
  fakePackStore.before.delete = () => {
    throw new Error('locked');
  };
  await expect(manager.delete('scarrowden-lakes')).rejects.toThrow(
    /^Could not remove this offline map area\. locked/,
  );
  fakePackStore.progress(id, 10);
  expect(packs).toMatchObject([{ label: 'Lakes', percentage: 10 }]);

  fakePackStore.entries.delete(id);
  await manager.delete('scarrowden-lakes');
  expect(labels()).toEqual([]);
  await manager.delete('scarrowden-unheard-of');

  fakePackStore.before = {};
  stored('Eryri', 20);
  await manager.delete('scarrowden-eryri');
  expect(fakePackStore.entries.size).toBe(0);
});

it('refuses what cannot or need not be downloaded', async () => {
  const flat = area('Flat', {
    bounds: [
      [-2.5, 54.6],
      [-2.5, 54.2],
    ],
  });
  await expect(manager.start(flat)).rejects.toThrow('Offline download bounds are invalid.');
  await expect(manager.start(area('A', { styleURL: '' }))).rejects.toThrow('style URL is missing.');

  const createOn = holdCreation();
  const starting = manager.start(area('Lakes'));
  await expect(manager.start(area(' LAKES '))).rejects.toThrow('already being started.');
  await settle();
  await expect(manager.start(area('Lakes', { maxZoom: 12 }))).rejects.toThrow('already running.');
  const again = area('Lakes', { name: 'scarrowden-other', maxZoom: 12 });
  await expect(manager.start(again)).rejects.toThrow('already downloaded or currently downloading.');
  await createOn();
  await starting;

  stored('Eryri', 20);
  await expect(manager.start(area('eryri'))).rejects.toThrow('already downloaded or currently downloading.');
  stored('Skye', 20, { ownerId: '2' });
  expect(await manager.start(area('Skye', { name: 'scarrowden-skye-2' }))).toBe(true);

  await secureStore.remove('user_id');
  await expect(manager.start(area('Arran'))).rejects.toThrow(
    'Please sign in before downloading an offline map.',
  );
});

it('leaves the next account no notice of a download that has just ended', async () => {
  fakePackStore.complete(await started('Lakes'));
  await manager.resetForAccountChange();
  await settle();
  expect(notices()).toEqual([]);
});

it('leaves no progress notice behind that was overtaken by its dismissal', async () => {
  const id = await started('Lakes');
  fakePackStore.progress(id, 50);
  await manager.delete('scarrowden-lakes');
  await settle();
  expect(notices()).toEqual([]);
});
