import { createStore } from 'zustand/vanilla';
import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import { asObject } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { confirm } from '@/lib/confirm';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { type ImportedActivity, normaliseImportedActivity } from './imported';
import { wakeImportProgress } from './progressWake';
import { type StravaActivity, stravaEdits } from './strava';

/** Larger imports run in the background on the service, and the import banner shows their progress. */
export const MAX_FOREGROUND_IMPORT = 10;
const GROUP = 3;

/** "duplicate" means that the service already has an activity that looks the same. */
type ImportState = 'importing' | 'done' | 'error' | 'duplicate';

export interface ImportRunState {
  states: { [id: string]: ImportState | undefined };
  progress: { done: number; total: number } | null;
  /** Imported activities that the user still has to review. */
  queue: ImportedActivity[];
}

const askToReplace = () =>
  confirm({
    title: 'Some activities already imported',
    message:
      'Re-importing will replace them. Existing activities move to the bin and are automatically deleted after 7 days.',
    yes: 'Replace & import',
    isDestructive: true,
  });

/**
 * Imports the chosen Strava activities. Asks before it replaces any that were imported or recorded before.
 */
export function createImportRun() {
  const store = createStore<ImportRunState>(() => ({ states: {}, progress: null, queue: [] }));
  const keys = createIdempotencyKeys();
  let isStopped = false;
  let isShown = true;

  const mark = (id: string, state: ImportState) =>
    store.setState(({ states }) => ({ states: { ...states, [id]: state } }));

  async function importStravaActivity({ id }: StravaActivity, force: boolean) {
    mark(id, 'importing');
    try {
      const request = await createIdempotencyKeys().add(jsonBody({ stravaActivityId: Number(id), force }));
      const { success, duplicate, route } = asObject(
        await retryOnce(() => fetchJsonAsUser('/strava/import', request)),
      );
      const activity = success === true ? normaliseImportedActivity(route) : null;
      if (!activity) return mark(id, duplicate === true && !force ? 'duplicate' : 'error');
      stravaEdits.update(id, {
        alreadyImported: true,
        importedRoute: { id: activity.id, name: activity.name },
      });
      mark(id, 'done');
      store.setState(({ queue }) => ({
        queue: queue.some((each) => each.id === activity.id) ? queue : [...queue, activity],
      }));
    } catch {
      mark(id, 'error');
    }
  }

  /** Imports a few activities at a time. Resolves to the duplicates. */
  async function importAll(activities: readonly StravaActivity[], force: boolean) {
    const total = activities.length;
    for (let done = 0; done < total && !isStopped; done += GROUP) {
      store.setState({ progress: { done, total } });
      await Promise.all(
        activities.slice(done, done + GROUP).map((activity) => importStravaActivity(activity, force)),
      );
    }
    store.setState({ progress: null });
    return activities.filter(({ id }) => store.getState().states[id] === 'duplicate');
  }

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
    store,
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
      const duplicates = await importAll(fresh, false);
      await importAll(known, true);
      activityAdded.emit();
      if (duplicates.length === 0) return 'imported';
      await reviewed();
      // Ask only while the screen is in front. The list marks the duplicates, so nothing is lost.
      if (isShown && (await askToReplace())) {
        await importAll(duplicates, true);
        activityAdded.emit();
      }
      return 'imported';
    },
    /** Called when the user has finished the review. */
    clearQueue: () => store.setState({ queue: [] }),
    forgetStates: () => store.setState({ states: {} }),
    open() {
      isStopped = false;
    },
    /** Called when the screen closes. Requests that were sent already still import, but no more follow. */
    stop() {
      isStopped = true;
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
