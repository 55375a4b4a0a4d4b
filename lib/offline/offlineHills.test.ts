import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import {
  deleteOfflineHills,
  downloadOfflineHills,
  listOfflineHillPacks,
  pauseOfflineHills,
  readOfflineHill,
  subscribeOfflineHillPacks,
} from './offlineHills';

const NAME = 'scarrowden-lakes-1';
const folderOf = (name: string, owner = '1') =>
  `${files.documents}scarrowden-offline-hills-v1-${owner}/${name}/`;

type Answer = (init?: RequestInit) => Response | Promise<Response>;
/** The service's answers by path. A hill without an entry gets a plain page. */
const answers = new Map<string, Answer>();
const asked: string[] = [];

const json = (value: unknown, status = 200) => new Response(JSON.stringify(value), { status });
const plainPage = (slug: string) => ({
  name: `Article on ${slug}`,
  lat: 54.5,
  lng: -3,
  prominence: '90 m',
  imageUrl: `/photos/${slug}.jpg`,
});
const photo = (bytes: number, type = 'image/jpeg', headers = { 'content-length': String(bytes) }) =>
  ((init) =>
    new Response(init?.method === 'HEAD' ? null : new Uint8Array(bytes), {
      headers: { 'content-type': type, ...headers },
    })) satisfies Answer;

const catalogue = (...slugs: string[]) => ({
  features: slugs.map((slug) => ({
    geometry: { type: 'Point', coordinates: [-3, 54.5] },
    properties: { slug, name: `Hill ${slug}`, metres: 500 },
  })),
});
const request = (slugs: string[], change = {}) => ({
  name: NAME,
  bounds: [-3.4, 54.3, -2.7, 54.7] as [number, number, number, number],
  catalogue: catalogue(...slugs),
  photos: false,
  ...change,
});
const summary = async () => (await listOfflineHillPacks())[0];

/** Lets this many file operations succeed and all later ones fail, as if the app had been killed. */
function killAfter(operations: number) {
  let left = operations;
  for (const name of ['write', 'move', 'remove'] as const) {
    const real = files[name] as (...args: string[]) => Promise<void>;
    vi.spyOn(files, name).mockImplementation(async (...args: string[]) => {
      if (left-- <= 0) throw new Error('killed');
      await real(...args);
    });
  }
}

beforeEach(async () => {
  answers.clear();
  asked.length = 0;
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const path = new URL(address).pathname.replace('/api/mobile', '');
    asked.push(path);
    init?.signal?.throwIfAborted();
    return answers.get(path)?.(init) ?? json(plainPage(path.replace('/fells/', '')));
  });
  await secureStore.set('user_id', '1');
});
afterEach(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  for (const name of await files.list(files.documents)) await files.remove(`${files.documents}${name}/`);
});

it('saves pages and photos, and what the map knows where there is no page', async () => {
  answers.set('/fells/gone', () => json({}, 404));
  answers.set('/photos/a.jpg', photo(1000));
  answers.set('/photos/b.jpg', photo(1000, 'image/gif'));
  answers.set('/photos/c.jpg', photo(2_097_153));
  answers.set('/photos/d.jpg', photo(1000, 'image/png', { 'content-length': '' }));
  // Announces a small file, but sends a large one.
  answers.set('/photos/e.jpg', photo(2_097_153, 'image/webp', { 'content-length': '1000' }));
  let changes = 0;
  const unsubscribe = subscribeOfflineHillPacks(() => changes++);
  await downloadOfflineHills(request(['a', 'b', 'c', 'd', 'e', 'gone'], { photos: true }));
  unsubscribe();
  expect(changes).toBeGreaterThan(6);
  expect(await summary()).toMatchObject({
    total: 6,
    saved: 6,
    photos: 1,
    photoBytes: 1000,
    status: 'complete',
    message:
      '1 hill has map details only; full articles are unavailable. 1 photo saved. Large or unavailable photos were skipped.',
  });
  expect(await readOfflineHill('a')).toMatchObject({
    name: 'Article on a',
    prominence: 90,
    isBagged: false,
    personalAscents: null,
    offlineSavedAt: expect.any(Number),
    offlinePhotoUri: expect.stringMatching(/\.image$/),
  });
  expect(await readOfflineHill('b')).toMatchObject({ offlinePhotoUri: null });
  expect(await readOfflineHill('gone')).toMatchObject({ name: 'Hill gone', metres: 500, offlineBasic: true });
  expect((await files.list(folderOf(NAME))).filter((file) => /pending|previous/.test(file))).toEqual([]);

  // Complete pages aren't requested again, only the one that was missing.
  asked.length = 0;
  answers.delete('/fells/gone');
  await downloadOfflineHills(request(['a', 'b', 'c', 'd', 'e', 'gone']));
  expect(asked).toEqual(['/fells/gone']);
  expect((await summary())?.message).toBe('Hill pages saved. Photos not included.');
});

it('runs one download at a time, and picks up where it was paused', async () => {
  let arrived = () => {};
  const waiting = new Promise<void>((resolve) => {
    arrived = resolve;
  });
  answers.set('/fells/b', (init) => {
    arrived();
    return new Promise((_, reject) => init?.signal?.addEventListener('abort', reject));
  });
  const slugs = ['a', 'b', 'c'];
  const download = downloadOfflineHills(request(slugs));
  expect(downloadOfflineHills(request(slugs))).toBe(download);
  await expect(downloadOfflineHills(request(slugs, { name: 'scarrowden-other' }))).rejects.toThrow(
    'Finish or pause the other hill download first.',
  );
  await expect(downloadOfflineHills(request(slugs, { name: '../escape' }))).rejects.toThrow(
    'Invalid saved map area.',
  );
  await waiting;
  expect((await summary())?.status).toBe('downloading');
  await pauseOfflineHills('scarrowden-other');
  expect((await summary())?.status).toBe('downloading');
  await pauseOfflineHills();
  await download;
  expect(await summary()).toMatchObject({
    status: 'paused',
    message: 'Paused. Resume to save the remaining hill pages.',
  });

  answers.clear();
  asked.length = 0;
  const { saved = 0 } = (await summary()) ?? {};
  await downloadOfflineHills(request(slugs));
  expect(asked).toHaveLength(3 - saved);
  expect(await summary()).toMatchObject({ saved: 3, status: 'complete' });
});

it('loses no saved page, whenever the app is killed', async () => {
  const old = ['a', 'b', 'c'];
  const all = [...old, 'd', 'e'];
  let isCutShort = true;
  for (let operations = 0; isCutShort; operations++) {
    await downloadOfflineHills(request(old));
    killAfter(operations);
    isCutShort = await downloadOfflineHills(request(all)).then(
      () => false,
      () => true,
    );
    vi.restoreAllMocks();

    const found = await Promise.all(old.map(readOfflineHill));
    expect(found.map((hill) => hill?.slug)).toEqual(old);
    expect((await summary())?.saved).toBeGreaterThanOrEqual(3);
    await downloadOfflineHills(request(all));
    expect(await summary()).toMatchObject({ saved: 5, status: 'complete' });
    await deleteOfflineHills(NAME);
    expect(await listOfflineHillPacks()).toEqual([]);
  }
});

it('says when the phone is full, and keeps what it has', async () => {
  await downloadOfflineHills(request(['a']));
  const write = files.write;
  vi.spyOn(files, 'write').mockImplementation(async (path, text) => {
    await write(path, text.slice(0, 10));
    if (path.includes('/hill-')) throw new Error('ENOSPC: no space left on device, write');
    await write(path, text);
  });
  await downloadOfflineHills(request(['a', 'b']));
  expect(await summary()).toMatchObject({
    saved: 1,
    status: 'paused',
    message: 'Hill information could not be saved. Check free storage.',
  });
  expect(await readOfflineHill('a')).not.toBeNull();
  expect((await files.list(folderOf(NAME))).sort()).toEqual(['hill-0.json', 'manifest.json']);
});

it('never writes over a pack that it could not read', async () => {
  await downloadOfflineHills(request(['a']));
  vi.spyOn(files, 'read').mockRejectedValueOnce(new Error('EIO: i/o error, read'));
  await expect(downloadOfflineHills(request(['b']))).rejects.toThrow('EIO');
  await downloadOfflineHills(request(['b']));
  expect(await summary()).toMatchObject({ saved: 2, status: 'complete' });
});

it('stops when the account changes, and leaves the other account nothing', async () => {
  answers.set('/fells/b', async () => {
    await secureStore.set('user_id', '2');
    return json(plainPage('b'));
  });
  await downloadOfflineHills(request(['a', 'b', 'c', 'd']));
  expect(await listOfflineHillPacks()).toEqual([]);
  expect(await readOfflineHill('a')).toBeNull();
  await deleteOfflineHills(NAME);

  await secureStore.set('user_id', '1');
  expect(await summary()).toMatchObject({
    status: 'paused',
    message: 'Download interrupted. Resume to save the remaining hill pages.',
  });
});

it.each([
  ['an unreadable page', () => new Response('{'), 'Could not read Hill b. Resume to try again.'],
  [
    'a page that is too large to be read again',
    () =>
      json({
        ...plainPage('b'),
        trivia: Array(100).fill('€'.repeat(2000)),
        description: '€'.repeat(1e5),
        nearbyFells: Array(100).fill('€'.repeat(2000)),
      }),
    'Could not read Hill b. Resume to try again.',
  ],
  [
    'a service in trouble',
    () => json({}, 503),
    'Could not download hill pages. Check your connection and resume.',
  ],
  [
    'no connection',
    () => Promise.reject(new TypeError('Failed to fetch')),
    'Could not connect to Scarrowden. Check your connection and try again.',
  ],
])('pauses with a reason: %s', async (_, answer, message) => {
  answers.set('/fells/b', answer);
  await downloadOfflineHills(request(['a', 'b']));
  expect(await summary()).toMatchObject({ saved: 1, status: 'paused', message });
});

it('fetches damaged pages again and counts anew', async () => {
  answers.set('/photos/a.jpg', photo(1000));
  await downloadOfflineHills(request(['a', 'b'], { photos: true }));
  await files.write(`${folderOf(NAME)}hill-0.json`, '{"slug":"a"');
  expect(await readOfflineHill('a')).toBeNull();
  asked.length = 0;
  await downloadOfflineHills(request(['a', 'b']));
  expect(asked).toEqual(['/fells/a']);
  expect(await summary()).toMatchObject({ saved: 2, photos: 0, photoBytes: 0 });
});

it('keeps within the storage for one area', async () => {
  await downloadOfflineHills(request(['a']));
  const path = `${folderOf(NAME)}manifest.json`;
  const manifest = JSON.parse(await files.read(path));
  manifest.entries.a.bytes = 25_165_800;
  await files.write(path, JSON.stringify(manifest));
  await downloadOfflineHills(request(['a', 'b']));
  expect((await summary())?.message).toBe('Hill pages reached the storage limit. Choose a smaller area.');

  manifest.entries.a.file = 8001;
  await files.write(path, JSON.stringify(manifest));
  expect(await listOfflineHillPacks()).toEqual([]);
});

it('reads the newest of several copies', async () => {
  const now = vi.spyOn(Date, 'now');
  for (const [time, name] of [
    [2000, 'scarrowden-new'],
    [1000, 'scarrowden-old'],
  ] as const) {
    now.mockReturnValue(time);
    await downloadOfflineHills(request(['__proto__'], { name }));
  }
  expect(await readOfflineHill('__proto__')).toMatchObject({ offlineSavedAt: 2000 });
  await deleteOfflineHills('scarrowden-new');
  expect(await readOfflineHill('__proto__')).toMatchObject({ offlineSavedAt: 1000 });
});

it('refuses to begin without an account or hills', async () => {
  await expect(downloadOfflineHills(request([]))).rejects.toThrow('The hill catalogue is still loading.');
  await secureStore.remove('user_id');
  await expect(downloadOfflineHills(request(['a']))).rejects.toThrow('Sign in before saving hill pages.');
});
