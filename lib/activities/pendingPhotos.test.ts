import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { wait } from '@/lib/async';
import { answerRequests, noConnection } from '@/lib/testing/requests';

/** Starts the app on the phone. What an earlier start has in memory is lost to it. */
async function startApp(userId = 'isla') {
  vi.resetModules();
  const { secureStore } = await import('@/platform/secureStore');
  await secureStore.set('user_id', userId);
  await secureStore.set('api_token', `token of ${userId}`);
  const { files } = await import('@/platform/files');
  const { shownDialogs, dialogAnswers } = await import('@/platform/dialog.node');
  const { fakePhotoLibrary } = await import('@/platform/photos.node');
  return {
    ...{ files, secureStore, shownDialogs, dialogAnswers, fakePhotoLibrary },
    ...(await import('./pendingPhotos')),
    async pick(...names: string[]) {
      const picked = names.map((name, index) => {
        const uri = `${files.cache}copy-${index}.png`;
        return { uri, kind: 'image' as const, name, type: 'image/png' };
      });
      for (const { uri, name } of picked) await files.write(uri, `picture ${name}`);
      return picked;
    },
  };
}

type App = Awaited<ReturnType<typeof startApp>>;

async function addInEditor({ fakePhotoLibrary, pick }: App, ...names: string[]) {
  const { createMediaPicker } = await import('./mediaPicker');
  const picker = createMediaPicker('7');
  fakePhotoLibrary.choice = await pick(...names);
  await picker.choose();
  await picker.send();
}

async function addToJournal({ pick }: App, ...names: string[]) {
  const { createJournalForm } = await import('@/lib/imports/journalForm');
  const form = createJournalForm();
  form.change({ body: 'Wind from the west.', isPrivate: false });
  await form.photos.choose(() => pick(...names));
  form.submit();
  await form.settled();
}

async function addInReview({ pick }: App, ...names: string[]) {
  const { createPickedFiles } = await import('@/lib/files/pickedFiles');
  const { normaliseImportedActivity } = await import('@/lib/imports/imported');
  const { draftOf, saveReviewed } = await import('@/lib/imports/review');
  const activity = normaliseImportedActivity({ id: 7, name: 'Ridge', startTime: '2027-01-01T09:00:00Z' })!;
  const list = createPickedFiles({ max: 20, maxBytes: 1000 });
  await list.choose(() => pick(...names));
  await saveReviewed(activity, draftOf(activity), true, list);
}

/** The photos that the service has, by idempotency key. */
let added: Map<string, { name: string; type: string; text: string; by: string }>;
/** Called for each photo that arrives. What it returns or throws becomes the answer. */
let onPhoto: (name: string) => unknown;
let uploads: number;
let hasSignal: boolean;

beforeEach(() => {
  process.env.SCARROWDEN_FILES = mkdtempSync(join(tmpdir(), 'photos-'));
  added = new Map();
  onPhoto = () => ({});
  uploads = 0;
  hasSignal = true;
  answerRequests(async ({ path, headers, body }) => {
    if (!hasSignal) noConnection();
    if (path === '/journal') return { success: true, route: { id: 7 } };
    if (!path.endsWith('/photos')) return {};
    const file = (body as FormData).get('file') as File;
    uploads += 1;
    const by = headers.get('Authorization')!;
    added.set(headers.get('Idempotency-Key')!, {
      name: file.name,
      type: file.type,
      text: await file.text(),
      by,
    });
    return onPhoto(file.name);
  });
});

afterEach(() => void vi.useRealTimers());

const texts = () => [...added.values()].map(({ text }) => text);

test.each([
  ['the activity editor', addInEditor],
  ['a journal entry', addToJournal],
  ['the review of an import', addInReview],
])('photos added in %s all arrive once, though the app is killed during the upload', async (_, add) => {
  const app = await startApp();
  const killed = new Promise<void>((resolve) => {
    onPhoto = () => {
      if (uploads < 2) return {};
      // The second photo arrives, but its answer doesn't.
      resolve();
      return new Promise(() => {});
    };
  });
  void add(app, 'top.png', 'tarn.png', 'gate.png');
  await killed;

  onPhoto = () => ({});
  const other = await startApp('ewan');
  await other.retryPendingPhotos();
  expect(uploads).toBe(2);

  const next = await startApp();
  await next.retryPendingPhotos();
  await next.retryPendingPhotos();
  expect(uploads).toBe(4);
  expect([...added.values()]).toEqual(
    ['top.png', 'tarn.png', 'gate.png'].map((name) => ({
      ...{ name, type: 'image/png', text: `picture ${name}`, by: 'Bearer token of isla' },
    })),
  );
  expect(next.shownDialogs).toEqual([]);
});

test('photos that were added in several goes without signal arrive in their order', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const app = await startApp();
  hasSignal = false;
  await addInEditor(app, 'top.png', 'a b~c%2F/.png');
  await addInEditor(app, 'top.png');
  const waiting = (count: string) =>
    `Not uploaded yet: ${count} could not be uploaded yet. Scarrowden will try again when you next open it with signal.`;
  expect(app.shownDialogs).toEqual([waiting('2 photos'), waiting('1 photo')]);
  for (let opening = 0; opening < 5; opening++) await app.retryPendingPhotos();
  expect(app.pendingPhotosOf(7)).toHaveLength(3);

  hasSignal = true;
  await Promise.all([app.retryPendingPhotos(), addInEditor(app, 'gate.png'), app.retryPendingPhotos()]);
  expect(texts()).toEqual(
    ['top.png', 'a b~c%2F/.png', 'top.png', 'gate.png'].map((name) => `picture ${name}`),
  );
  expect(uploads).toBe(4);
  expect(app.pendingPhotosOf(7)).toEqual([]);
});

test('photos keep their order if the service is busy for a moment', async () => {
  const app = await startApp();
  const arrived: string[] = [];
  onPhoto = (name) => (uploads <= 2 ? 503 : void arrived.push(name));
  await addInEditor(app, 'top.png', 'tarn.png', 'gate.png');
  await app.retryPendingPhotos();
  expect(arrived).toEqual(['top.png', 'tarn.png', 'gate.png']);
});

test.each([
  ['never gets through', noConnection, 1],
  ['the service fails to take', () => 503, 1],
  ['belongs to an activity in the bin', () => 404, 0],
])('a photo that %s blocks no other, and is kept for a week', async (_, fail, dialogsAtTheEnd) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const app = await startApp();
  const waiting = () => app.pendingPhotosOf(7).map(({ name }) => name);
  async function openEveryHour(days: number) {
    for (let hour = 0; hour < days * 24; hour++) {
      vi.setSystemTime(Date.now() + 3_600_000);
      const before = uploads;
      for (const _ of ['first', 'second']) await app.retryPendingPhotos();
      // One try, which is repeated at once.
      expect(uploads - before).toBeLessThanOrEqual(2);
    }
  }
  onPhoto = (name) => (name === 'film.png' ? fail() : {});
  await addInEditor(app, 'film.png', 'top.png');
  for (let press = 0; press < 50; press++) await app.uploadPendingPhotos(7, { isRetry: true });
  expect(uploads).toBeGreaterThan(50);
  expect(waiting()).toEqual(['film.png']);
  await openEveryHour(8);
  expect(waiting()).toEqual(['film.png']);
  app.shownDialogs.length = 0;
  await openEveryHour(8);
  expect(waiting()).toEqual([]);
  expect(app.shownDialogs).toHaveLength(dialogsAtTheEnd);
});

test('photos wait for the next sign-in when the session has ended', async () => {
  const app = await startApp();
  onPhoto = () => 401;
  await addInEditor(app, 'top.png', 'tarn.png');
  expect(app.shownDialogs).toEqual([
    'Not uploaded yet: 2 photos could not be uploaded yet. Your session has expired. Please sign in again.',
  ]);
  expect(uploads).toBe(1);
  onPhoto = () => ({});
  await app.retryPendingPhotos();
  expect(app.pendingPhotosOf(7)).toEqual([]);
});

test('a form says nothing about the photos of another, and follows its own whoever sends them', async () => {
  const app = await startApp();
  const { createMediaPicker } = await import('./mediaPicker');
  const { list, choose, send } = createMediaPicker('7');
  app.fakePhotoLibrary.choice = await app.pick('top.png', 'tarn.png');
  await choose();
  // The app comes to the front while the photos are being put aside.
  const { move } = app.files;
  vi.spyOn(app.files, 'move').mockImplementationOnce(async (from, to) => {
    await move(from, to);
    await app.retryPendingPhotos();
  });
  const listed: unknown[] = [];
  let other: Promise<void> | undefined;
  onPhoto = async () => {
    listed.push(list.store.getState().files.map(({ name, state }) => `${name} ${state}`));
    if (uploads === 2) {
      other = addInEditor(app, 'gate.png', 'stile.png');
      await vi.waitUntil(() => app.pendingPhotosOf(7).length === 3, 5000);
    }
    await wait(20);
  };
  await send();
  expect(listed).toEqual([['top.png sending', 'tarn.png chosen'], ['tarn.png sending']]);
  expect(app.pendingPhotosOf(7)).toHaveLength(2);
  await other;
  expect(app.shownDialogs).toEqual([]);
});

test('no photo goes out as another account that signs in during the upload', async () => {
  const app = await startApp();
  const { forgetAccount } = await import('@/lib/session/onAccountChange');
  onPhoto = async () => {
    forgetAccount();
    await app.secureStore.set('user_id', 'ewan');
    await app.secureStore.set('api_token', 'token of ewan');
    return {};
  };
  await addInEditor(app, 'top.png', 'tarn.png').catch(() => {});
  await app.retryPendingPhotos();
  expect(app.pendingPhotosOf(7)).toEqual([]);
  onPhoto = () => ({});
  await (await startApp()).retryPendingPhotos();
  expect(texts()).toEqual(['picture top.png', 'picture tarn.png']);
  expect(new Set([...added.values()].map(({ by }) => by))).toEqual(new Set(['Bearer token of isla']));
});

test('a photo that the service refuses is reported once, and keeps no other from arriving', async () => {
  const app = await startApp();
  const refusal = () => Response.json({ error: 'Choose a photo.' }, { status: 415 });
  onPhoto = () => (uploads === 1 ? refusal() : {});
  await addInEditor(app, 'notes.png', 'top.png');
  expect(app.shownDialogs.splice(0)).toEqual([
    'Upload failed: 1 photo could not be uploaded. Choose a photo.',
  ]);
  await app.retryPendingPhotos();
  expect(uploads).toBe(2);

  onPhoto = noConnection;
  await addInEditor(app, 'notes.png');
  app.shownDialogs.length = 0;
  onPhoto = refusal;
  for (const _ of ['first', 'second']) await app.retryPendingPhotos();
  expect(app.shownDialogs).toEqual([
    'Upload failed: 1 photo could not be added to your activities. Choose a photo.',
  ]);
});

test('a photo that the phone has no room to copy is sent from the photo library, and stays there', async () => {
  const app = await startApp();
  const uri = `${app.files.documents}IMG_1.jpg`;
  await app.files.write(uri, 'picture');
  vi.spyOn(app.files, 'copy').mockRejectedValue(new Error('No space left on device'));
  onPhoto = noConnection;
  expect(await app.queuePhotosForUpload('isla', 7, [{ uri, number: 0 }])).toEqual([]);
  await app.uploadPendingPhotos(7);
  expect(app.pendingPhotosOf(7)).toHaveLength(1);
  onPhoto = () => ({});
  await app.uploadPendingPhotos();
  expect(texts()).toEqual(['picture']);
  expect(app.pendingPhotosOf(7)).toEqual([]);
  expect(await app.files.read(uri)).toBe('picture');
});

test('photos that an earlier version has kept are sent under the same keys', async () => {
  const { files, retryPendingPhotos } = await startApp();
  const folder = `${files.documents}photos-to-send-isla/`;
  await files.makeFolder(folder);
  for (const name of ['42-10-0.jpg', '42-03-1.png', 'notes.txt']) await files.write(folder + name, name);
  onPhoto = () => 503;
  await retryPendingPhotos();
  onPhoto = () => ({});
  await retryPendingPhotos();
  expect([...added]).toMatchObject([
    ['42-03', { type: 'image/png', text: '42-03-1.png' }],
    ['42-10', { type: 'image/jpeg', text: '42-10-0.jpg' }],
  ]);
  expect(await files.list(folder)).toEqual(['notes.txt']);
});
