import { beforeEach, expect, test } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { createJournalForm } from './journalForm';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
  await secureStore.set('user_id', '1');
  shownDialogs.length = 0;
  dialogAnswers.length = 0;
  for (const name of await files.list(files.cache)) await files.remove(files.cache + name);
});

async function copy(name: string) {
  const uri = files.cache + name;
  await files.write(uri, name);
  return { uri, name, size: 1 };
}

const written = () => {
  const form = createJournalForm();
  form.change({ body: 'Wind from the west.', isPrivate: false });
  return form;
};

test('a saved entry is never posted again, however often its photos need another try', async () => {
  let photosLost = 4;
  const { taken } = answerRequests(({ path }) => {
    if (path === '/journal') return { success: true, route: { id: 7 }, summitedCount: 2 };
    return photosLost-- > 0 ? 503 : { id: 1 };
  });
  const form = written();
  await form.photos.choose(async () => [await copy('a.jpg'), await copy('b.jpg')]);
  dialogAnswers.push('yes', 'yes');
  form.submit();
  form.submit();
  await form.settled();
  expect(taken()).toEqual(['POST /journal', ...Array(6).fill('POST /activity/7/photos')]);
  const later = 'Scarrowden will try again when you next open it with signal.';
  expect(shownDialogs).toEqual([
    `Journal saved; photos need attention: 2 photos failed to upload. ${later}`,
    `Journal saved; photos need attention: 2 photos failed to upload. ${later}`,
    'Saved: Your journal has been posted and 2 fells have been added to your Summit Log.',
  ]);
  expect(form.store.getState()).toMatchObject({ isSaved: true, isSaving: false });
  expect(await files.list(files.cache)).toEqual([]);
});

test('after a lost answer the same entry goes out under the same key, and everything stays in the form', async () => {
  let isLost = true;
  const { sent } = answerRequests(() => {
    if (isLost) throw new TypeError('Failed to fetch');
    return { success: true, route: { id: 7 } };
  });
  const form = written();
  form.submit();
  await form.settled();
  expect(shownDialogs[0]).toMatch(/^Journal not saved: /);
  expect(form.store.getState()).toMatchObject({ isSaved: false, entry: { body: 'Wind from the west.' } });
  isLost = false;
  form.submit();
  await form.settled();
  const keys = sent.map(({ headers }) => headers.get('Idempotency-Key'));
  expect(keys[0]).toBeTruthy();
  expect(keys[1]).toBe(keys[0]);
});

test('another file chosen after a lost answer is an upload of its own', async () => {
  const { sent } = answerRequests(() => {
    throw new TypeError('Failed to fetch');
  });
  const form = createJournalForm();
  for (const name of ['first.gpx', 'second.gpx']) {
    await form.file.choose(async () => [await copy(name)]);
    form.submit();
    await form.settled();
    form.file.remove(files.cache + name);
  }
  const [first, second] = sent.map(({ headers }) => headers.get('Idempotency-Key'));
  expect(second).toBeTruthy();
  expect(second).not.toBe(first);
});

test('a file that looks like an earlier one is uploaded again only when its walker says so', async () => {
  const { taken } = answerRequests(({ path }) =>
    path.includes('force=true')
      ? { success: true, route: { id: 8 } }
      : Response.json({ duplicate: true, existingRoute: { name: 'Old walk' } }, { status: 409 }),
  );
  const form = createJournalForm();
  await form.file.choose(async () => [await copy('Morning_Walk--Ridge.GPX')]);
  form.followFile();
  expect(form.store.getState().entry.title).toBe('Morning Walk Ridge');
  form.submit();
  await form.settled();
  expect(shownDialogs).toEqual(['Possible duplicate: This looks like Old walk. Upload another copy?']);
  expect(form.file.store.getState().files).toHaveLength(1);
  dialogAnswers.push('yes');
  form.submit();
  await form.settled();
  expect(taken()).toEqual(['POST /gpx/upload', 'POST /gpx/upload', 'POST /gpx/upload?force=true']);
  expect(form.store.getState().isSaved).toBe(true);
});
