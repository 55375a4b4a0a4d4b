import { expect, test } from 'vitest';
import { activityEdits } from '@/lib/changes/activityEdits';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { formatKm, loadProfileActivities } from './publicProfile';

test.each([
  [12.345, '12.345'],
  [41.300000000000004, '41.3'],
])('%s km reads %s', (km, text) => expect(formatKm(km)).toBe(text));

test('a walker’s activities show the likes that have come since one’s own', async () => {
  await secureStore.set('api_token', 'token');
  activityEdits.update('7', { isLiked: true, likeCount: 5 });
  answerRequests(() => ({ activities: [{ id: 7, name: 'Helvellyn', likeCount: 8, isLiked: true }] }));
  const activities = await loadProfileActivities('2', new AbortController().signal);
  expect(activityEdits.apply(activities, activityEdits.store.getState())).toMatchObject([{ likeCount: 8 }]);
});
