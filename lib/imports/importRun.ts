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
  const keys = createIdempotencyKeys();

  /** The user has this activity already. If it was recorded here, only an attempt to import it shows that. */
  const isKnown = ({ id, alreadyImported }: StravaActivity) =>
    alreadyImported || importer.store.getState().states[id] === 'duplicate';

  async function startJob(activities: readonly StravaActivity[], force: boolean) {
    if (activities.length === 0) return;
    const request = jsonBody({ type: 'strava', activityIds: activities.map(({ id }) => Number(id)), force });
    await requestAsUser(webApi('/import-jobs'), await keys.add(request, request.body));
  }

  return {
    ...importer,
    isKnown,
    /** Resolves to how the import went. Rejects if the service can't start a background import. */
    async runBulkImport(
      chosen: readonly StravaActivity[],
    ): Promise<'cancelled' | 'imported' | 'in background'> {
      const known = chosen.filter(isKnown);
      const fresh = chosen.filter((activity) => !isKnown(activity));
      if (known.length > 0 && !(await askToReplace())) return 'cancelled';
      if (chosen.length > MAX_FOREGROUND_IMPORT) {
        await startJob(fresh, false);
        await startJob(known, true);
        keys.renew();
        wakeImportProgress();
        return 'in background';
      }
      await importer.importAll(chosen, known);
      return 'imported';
    },
  };
}
