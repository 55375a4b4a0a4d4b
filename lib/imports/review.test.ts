import { expect, test } from 'vitest';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import type { ImportedActivity } from './imported';
import { draftOf, saveReviewed } from './review';

test('a journal that was saved and then erased is erased for everybody', async () => {
  await secureStore.set('api_token', 'token');
  const { sent } = answerRequests(() => ({}));
  const activity = { id: 7, name: 'Morning Walk', activityType: 'hiking' } as ImportedActivity;
  const save = async (journal: string, savedJournal?: string) => {
    const files = createPickedFiles({ most: 1, mostBytes: 1 });
    await saveReviewed(activity, { ...draftOf(activity), journal }, true, files, savedJournal);
    return (sent.at(-1)!.body as { description?: string }).description;
  };
  expect(await save(' ')).toBeUndefined();
  expect(await save('Met an old friend.')).toBe('Met an old friend.');
  expect(await save('', 'Met an old friend.')).toBe('');
});
