import { beforeEach, expect, test, vi } from 'vitest';
import { wait } from '@/lib/async';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { files } from '@/platform/files';
import { fakePhotoLibrary } from '@/platform/photos.node';
import { secureStore } from '@/platform/secureStore';
import { createActivityEditor } from './activityEditor';
import {
  changesToSave,
  type EditForm,
  hasChanges,
  moveMedia,
  parseActivityDateTime,
  problemWith,
} from './editing';
import { loadEditableActivity } from './editorSource';
import { createMediaPicker } from './mediaPicker';
import { mediaUploaded } from './mediaUpload';

const photo = (id: number, caption: string | null = null) => ({
  id,
  url: `/p/${id}`,
  caption,
  mediaType: null,
});

const FORM: EditForm = {
  name: 'Ridge',
  description: '',
  activityType: 'hiking',
  isPrivate: false,
  date: '2027-02-27',
  time: '09:30',
  visibility: {
    distance: true,
    ascent: true,
    duration: true,
    pace: true,
    heartRate: true,
    photos: true,
    map: true,
    allowGpxDownload: true,
  },
  media: [photo(1), photo(2)],
};

beforeEach(async () => {
  vi.unstubAllGlobals();
  await secureStore.set('api_token', 'a'.repeat(64));
  await secureStore.set('user_id', '1');
});

const edit = () =>
  createActivityEditor({
    id: '7',
    form: FORM,
    updatedAt: 'v1',
    hasGpx: true,
    isPlan: false,
    participants: [],
  });

/** A fake service that numbers its versions and, like the real one, refuses changes to an old one. */
function service() {
  const held = {
    version: 1,
    name: 'Ridge',
    date: FORM.date,
    isPrivate: false,
    photos: FORM.media,
    isAnswerLost: false,
  };
  const requests = answerRequests(({ method, path, body }) => {
    const { expectedUpdatedAt, name } = (body ?? {}) as Record<string, string>;
    const startTime = parseActivityDateTime(held.date, FORM.time);
    if (method === 'GET')
      return {
        id: 7,
        name: held.name,
        isPrivate: held.isPrivate,
        startTime,
        updatedAt: `v${held.version}`,
        pace: '9:30',
        photos: held.photos,
      };
    if (method === 'PATCH' && expectedUpdatedAt !== `v${held.version}`) return 412;
    held.version += 1;
    if (name) held.name = name;
    if (held.isAnswerLost) {
      held.isAnswerLost = false;
      return noConnection();
    }
    return path.includes('/photos/') ? { updatedAt: `v${held.version}` } : {};
  });
  return { held, ...requests };
}

test('a save after its own photos, people and track have changed is not refused', async () => {
  const { held } = service();
  const editor = edit();
  editor.set({ name: 'Long ridge' });
  await editor.removeMedia(1);
  held.version += 1;
  await editor.setTrack({ distance: 1000, ascent: 100 });
  expect(activityEdits.store.getState()[7]?.pace?.value).toBe('9:30');
  held.version += 1;
  editor.setParticipants((all) => all);
  expect(await editor.save()).toBe(true);
  expect(held.name).toBe('Long ridge');
  expect(await editor.save()).toBe(false);
});

test('a photo is gone when the service says so without a word', async () => {
  answerRequests(({ method }) => (method === 'DELETE' ? new Response(null, { status: 204 }) : {}));
  const editor = edit();
  await editor.removeMedia(1);
  expect(editor.store.getState().form.media).toEqual([photo(2)]);
});

test('a save whose answer was lost can be tried again', async () => {
  const { held } = service();
  const editor = edit();
  editor.set({ name: 'Long ridge' });
  held.isAnswerLost = true;
  await expect(editor.save()).rejects.toThrow();
  editor.set({ name: 'Sharp ridge' });
  expect(await editor.save()).toBe(true);
  expect(held.name).toBe('Sharp ridge');
});

test('a photo whose answer was lost doesn’t block a save, and is retried with the same key', async () => {
  const { held, sent } = service();
  const editor = edit();
  const picker = createMediaPicker('7');
  const uri = `${files.cache}top.jpg`;
  await files.write(uri, 'a picture');
  fakePhotoLibrary.choice = [{ uri, kind: 'image' }];
  await picker.choose();
  held.isAnswerLost = true;
  await picker.send();
  editor.set({ name: 'Long ridge' });
  expect(await editor.save()).toBe(true);
  const keys = sent.flatMap(({ headers }) => headers.get('Idempotency-Key') ?? []);
  expect(keys).toEqual([keys[0], keys[0]]);
});

test('what is written or added while a save is on its way stays, and can be saved after it', async () => {
  const { held } = service();
  const editor = edit();
  editor.set({ name: 'Long ridge ' });
  const saving = editor.save();
  editor.set({ name: 'Long ridge, with a scramble' });
  mediaUploaded.emit('7', photo(3));
  await saving;
  const { form, saved } = editor.store.getState();
  expect(changesToSave(form, saved)).toEqual({ name: 'Long ridge, with a scramble' });
  expect(await editor.save()).toBe(true);
  expect(held.name).toBe('Long ridge, with a scramble');
});

test('a change from elsewhere is not written over, and stops no save of anything else', async () => {
  const { held } = service();
  const editor = edit();
  editor.set({ description: 'Windy' });
  held.version += 1;
  held.isPrivate = true;
  expect(await editor.save()).toBe(true);
  expect(editor.store.getState().form).toMatchObject({ description: 'Windy', isPrivate: true });
  expect(activityEdits.store.getState()[7]?.isPrivate?.value).not.toBe(false);

  const other = edit();
  other.set({ name: 'Long ridge' });
  held.name = 'Ridge in the wind';
  await other.removeMedia(1);
  await expect(other.save()).rejects.toThrow();
  await expect(other.save()).rejects.toThrow();
  expect(other.store.getState().form.name).toBe('Long ridge');

  // Date and time are saved as one value, so a change to one clashes with a change to the other.
  const third = edit();
  third.set({ time: '10:15' });
  held.version += 1;
  held.date = '2027-02-26';
  await expect(third.save()).rejects.toThrow();

  const fourth = edit();
  fourth.set({ media: [photo(1), photo(2, 'The top')] });
  expect(await fourth.save()).toBe(true);
  fourth.set({ media: [photo(1), photo(2, 'The very top')] });
  held.version += 1;
  held.photos = [photo(1, 'The start'), photo(2, 'The top')];
  await expect(fourth.save()).rejects.toThrow();
});

test('photos that are still on their way when the editor is opened again neither stop its saves nor undo them', async () => {
  const { held } = service();
  edit();
  // A photo arrives while the next editor is loading.
  held.version += 1;
  const editor = edit();
  editor.set({ name: 'Long ridge' });
  expect(await editor.save()).toBe(true);
  held.version += 1;
  mediaUploaded.emit('7', photo(3));
  expect(editor.store.getState().form.media).toEqual([photo(1), photo(2), photo(3)]);
  expect(activityEdits.store.getState()[7]).toMatchObject({
    name: { value: 'Long ridge' },
    photos: { value: [{ id: '1' }, { id: '2' }, { id: '3' }] },
  });
  editor.set({ name: 'Sharp ridge' });
  expect(await editor.save()).toBe(true);
  expect(held.name).toBe('Sharp ridge');
});

test('an editor that is opened while a save or a photo is on its way begins with both', async () => {
  let name = 'Ridge';
  const photos = [photo(1)];
  const left = edit();
  answerRequests(async ({ method, path, body }) => {
    if (path === '/activity/7/photos') {
      const answer = { photos: [...photos] };
      // A second photo arrives before this answer does.
      if (photos.length === 1) {
        mediaUploaded.emit('7', photos[photos.push(photo(2)) - 1]!);
        activityChanged.emit('7');
      }
      return answer;
    }
    if (method === 'GET') return path === '/activity/7' && { id: 7, name, isOwner: true, isPrivate: false };
    await wait(5);
    name = (body as EditForm).name;
  });
  left.set({ name: 'Long ridge' });
  const saving = left.save();
  const next = await loadEditableActivity('7', new AbortController().signal);
  expect(next?.form).toMatchObject({ name: 'Long ridge', media: [{ id: 1 }, { id: 2 }] });
  await saving;
});

test('photos that come and go at once leave captions and order unsaved', async () => {
  service();
  const editor = edit();
  editor.set({ media: [photo(2, 'The top'), photo(1)] });
  mediaUploaded.emit('7', photo(3));
  await editor.removeMedia(1);
  const { form, saved } = editor.store.getState();
  expect(changesToSave(form, saved)).toEqual({
    photoOrder: [2, 3],
    photoCaptions: [
      { id: 2, caption: 'The top' },
      { id: 3, caption: null },
    ],
  });
  editor.set({ media: form.media.with(0, photo(2, '')) });
  expect(hasChanges(editor.store.getState().form, saved)).toBe(false);
});

test.each([
  ['2027-02-31', '09:30'],
  ['2027-13-01', '09:30'],
  ['2027-02-27', '24:00'],
  ['27-02-2027', '09:30'],
])('%s %s is no moment: it counts as a change and can’t be saved', (date, time) => {
  expect(parseActivityDateTime(date, time)).toBeNull();
  expect(hasChanges({ ...FORM, date, time }, FORM)).toBe(true);
  expect(problemWith({ ...FORM, date, time })).toMatchObject(['Check the date and time', expect.anything()]);
});

test('a photo changes places with its neighbour, and stays at the ends', () => {
  const ids = (index: number, by: -1 | 1) => moveMedia(FORM.media, index, by).map(({ id }) => id);
  expect([ids(0, 1), ids(0, -1), ids(1, 1)]).toEqual([
    [2, 1],
    [1, 2],
    [1, 2],
  ]);
});
