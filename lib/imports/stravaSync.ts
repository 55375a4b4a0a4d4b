import { createStore } from 'zustand/vanilla';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { asObject, readCount } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { countWithNoun } from '@/lib/ui/format';
import { dialog } from '@/platform/dialog';
import { type ImportedActivity, normaliseImportedActivities } from './imported';

const TIMEOUT_MS = 45_000;
const IDLE = { isRunning: false, queue: [] as ImportedActivity[] };

/** Imports the latest Strava activities. `queue` holds them until the user has reviewed them. */
function createStravaSync() {
  const store = createStore(() => IDLE);
  onAccountChange(() => store.setState(IDLE));
  return {
    store,
    clearQueue: () => store.setState({ queue: [] }),
    async handleStravaSync() {
      if (store.getState().isRunning) return;
      store.setState({ isRunning: true });
      try {
        if (!(await readSessionToken())) {
          return await dialog.tell('Sign in required', 'Please sign in again before syncing Strava.');
        }
        const reply = asObject(
          await fetchJsonAsUser('/strava/sync', { method: 'POST', timeoutMs: TIMEOUT_MS }),
        );
        activityAdded.emit();
        const queue = normaliseImportedActivities(reply.importedActivities);
        store.setState({ queue });
        if (queue.length > 0) return;
        const count = readCount(reply.imported);
        const found = `${countWithNoun(count, 'new activity', 'new activities')} imported.`;
        await dialog.tell('Strava sync', count > 0 ? found : 'All activities already imported.');
      } catch (error) {
        if (isCancelled(error)) return;
        await dialog.tell('Strava sync failed', apiErrorMessage(error, 'Please try again.'));
      } finally {
        store.setState({ isRunning: false });
      }
    },
  };
}

export const stravaSync = createStravaSync();
