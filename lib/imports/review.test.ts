import { expect, test } from 'vitest';
import { activityEdits } from '@/lib/changes/activityEdits';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { answerRequests } from '@/lib/testing/requests';
import { fakePhotoLibrary } from '@/platform/photos.node';
import type { LibraryPhoto } from '@/platform/photos.types';
import { secureStore } from '@/platform/secureStore';
import type { ImportedActivity } from './imported';
import { doDiscardAll, draftOf, loadMediaSuggestions, saveReviewed } from './review';

test('a journal that was saved and then erased is erased for everybody', async () => {
  await secureStore.set('api_token', 'token');
  const { sent } = answerRequests(() => ({}));
  const activity = { id: 7, name: 'Morning Walk', activityType: 'hiking' } as ImportedActivity;
  const save = async (journal: string, savedJournal?: string) => {
    const files = createPickedFiles({ max: 1, maxBytes: 1 });
    await saveReviewed(activity, { ...draftOf(activity), journal }, true, files, savedJournal);
    return (sent.at(-1)!.body as { description?: string }).description;
  };
  expect(await save(' ')).toBeUndefined();
  expect(await save('Met an old friend.')).toBe('Met an old friend.');
  expect(await save('', 'Met an old friend.')).toBe('');
});

test('photos and videos of the time around a walk are offered in their order', async () => {
  const at = (id: string, time: string, kind = 'image') =>
    ({ id, kind, creationTime: Date.parse(`2026-05-02T${time}Z`) }) as LibraryPhoto;
  fakePhotoLibrary.taken = [
    at('summit', '11:00'),
    at('clip', '10:30', 'video'),
    at('breakfast', '08:49'),
    at('car park', '08:51'),
    at('pub', '12:09'),
  ];
  const walk = { startTime: '2026-05-02T09:00Z', endTime: '2026-05-02T12:00Z' } as ImportedActivity;
  expect((await loadMediaSuggestions(walk))?.map(({ id }) => id)).toEqual([
    'car park',
    'clip',
    'summit',
    'pub',
  ]);
  expect(await loadMediaSuggestions({ ...walk, endTime: '2026-05-02T08:00Z' })).toEqual([]);
  fakePhotoLibrary.isAllowed = false;
  expect(await loadMediaSuggestions(walk)).toBeNull();
});

test('activities that can’t go together go one by one, and those that are gone leave all lists', async () => {
  await secureStore.set('api_token', 'token');
  const refusals: Record<string, number | undefined> = {
    '/activity/batch-delete': 503,
    '/activity/2': 404,
    '/activity/3': 500,
  };
  const { taken } = answerRequests(({ path }) => refusals[path] ?? {});
  await expect(doDiscardAll([1, 2, 3, 4])).rejects.toThrow('Please check your connection and try again.');
  expect(taken()).toEqual([
    'POST /activity/batch-delete',
    ...[1, 2, 3, 4].map((id) => `DELETE /activity/${id}`),
  ]);
  const left = activityEdits.apply(
    [1, 2, 3, 4].map((id) => ({ id: String(id) })),
    activityEdits.store.getState(),
  );
  expect(left).toEqual([{ id: '3' }]);
});
