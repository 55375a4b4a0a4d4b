import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { requestAsUser } from '@/lib/session/asUser';
import { askToReplace, createImporter } from './importer';
import { wakeImportProgress } from './progressWake';
import type { StravaActivity } from './strava';

/** Larger imports run in the background on the service, and the import banner shows their progress. */
export const MAX_FOREGROUND_IMPORT = 10;
const GROUP = 3;

/** Imports any number of Strava activities. Asks before it replaces any that were imported or recorded before. */
export function createImportRun() {
  const importer = createImporter(GROUP);
  const { store, importAll } = importer;
  const keys = createIdempotencyKeys();
  let isShown = true;

  /** Resolves when the user has finished the review. It covers the list, and they may be writing in it. */
  const reviewed = () =>
    new Promise<void>((resolve) => {
      if (store.getState().queue.length === 0) return resolve();
      const stop = store.subscribe(({ queue }) => {
        if (queue.length > 0) return;
        stop();
        resolve();
      });
    });

  async function startJob(activities: readonly StravaActivity[], force: boolean) {
    if (activities.length === 0) return;
    const request = jsonBody({ type: 'strava', activityIds: activities.map(({ id }) => Number(id)), force });
    await requestAsUser(webApi('/import-jobs'), await keys.add(request, request.body));
  }

  return {
    ...importer,
    /** Resolves to how the import went. Rejects if the service can't start a background import. */
    async runBulkImport(
      chosen: readonly StravaActivity[],
    ): Promise<'cancelled' | 'imported' | 'in background'> {
      const known = chosen.filter(({ alreadyImported }) => alreadyImported);
      const fresh = chosen.filter(({ alreadyImported }) => !alreadyImported);
      if (known.length > 0 && !(await askToReplace())) return 'cancelled';
      if (chosen.length > MAX_FOREGROUND_IMPORT) {
        await startJob(fresh, false);
        await startJob(known, true);
        keys.renew();
        wakeImportProgress();
        return 'in background';
      }
      await importAll(fresh);
      await importAll(known, true);
      const duplicates = fresh.filter(({ id }) => store.getState().states[id] === 'duplicate');
      if (duplicates.length === 0) return 'imported';
      await reviewed();
      // Ask only while the screen is in front. The list marks the duplicates, so nothing is lost.
      if (isShown && (await askToReplace())) await importAll(duplicates, true);
      return 'imported';
    },
    /** The screen is in front until the returned function is called. */
    markOnScreen() {
      isShown = true;
      return () => {
        isShown = false;
      };
    },
  };
}
