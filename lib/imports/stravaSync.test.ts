import { expect, test } from 'vitest';
import { refreshSession } from '@/lib/session/currentSession';
import { answerRequests } from '@/lib/testing/requests';
import { shownDialogs } from '@/platform/dialog.node';
import { secureStore } from '@/platform/secureStore';
import { stravaSync } from './stravaSync';

async function signIn(token: string) {
  await secureStore.set('user_id', token);
  await secureStore.set('api_token', token);
  await refreshSession();
}

test('whoever signs in during a sync hears nothing of it', async () => {
  await signIn('isla');
  answerRequests(async () => {
    await signIn('ewan');
    return { importedActivities: [{ id: 7, name: 'Skiddaw', startTime: '2026-05-02T10:00:00Z' }] };
  });
  await stravaSync.handleStravaSync();
  expect([shownDialogs, stravaSync.store.getState()]).toEqual([[], { isRunning: false, queue: [] }]);
});
