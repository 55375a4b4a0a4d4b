import { createStore } from 'zustand/vanilla';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import { asObject } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { confirm } from '@/lib/confirm';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { type ImportedActivity, normaliseImportedActivity } from './imported';
import { type StravaActivity, stravaEdits } from './strava';

/** "duplicate" means that the service already has an activity that looks the same. */
export type ImportState = 'importing' | 'done' | 'error' | 'duplicate';

interface ImporterState {
  states: { [id: string]: ImportState | undefined };
  /** How far `importAll` has got. Null when it isn't running. */
  progress: { done: number; total: number } | null;
  /** Imported activities that the user still has to review. */
  queue: ImportedActivity[];
}

export const askToReplace = () =>
  confirm({
    title: 'Some activities already imported',
    message:
      'Re-importing will replace them. Existing activities move to the bin and are automatically deleted after 7 days.',
    yes: 'Replace & import',
    isDestructive: true,
  });

/**
 * Imports Strava activities for one screen, `atOnce` at a time. With `force`, an activity that was imported or recorded
 * before is replaced, so ask first.
 */
export function createImporter(atOnce: number) {
  const store = createStore<ImporterState>(() => ({ states: {}, progress: null, queue: [] }));
  // Shared by all tries: after a lost answer, the next one would otherwise find a duplicate.
  const keys = createIdempotencyKeys();
  let isStopped = false;

  const mark = (id: string, state: ImportState) =>
    store.setState(({ states }) => ({ states: { ...states, [id]: state } }));

  async function importStravaActivity({ id }: StravaActivity, force = false) {
    if (store.getState().states[id] === 'importing') return;
    mark(id, 'importing');
    const post = jsonBody({ stravaActivityId: Number(id), force });
    try {
      const request = await keys.add(post, post.body);
      const { success, duplicate, route } = asObject(
        await retryOnce(() => fetchJsonAsUser('/strava/import', request)),
      );
      const activity = success === true ? normaliseImportedActivity(route) : null;
      if (!activity) return mark(id, duplicate === true && !force ? 'duplicate' : 'error');
      keys.renew(post.body);
      stravaEdits.update(id, {
        alreadyImported: true,
        importedRoute: { id: activity.id, name: activity.name },
      });
      mark(id, 'done');
      store.setState(({ queue }) => ({
        queue: queue.some((each) => each.id === activity.id) ? queue : [...queue, activity],
      }));
      activityAdded.emit();
    } catch {
      mark(id, 'error');
    }
  }

  return {
    store,
    importStravaActivity,
    /** Imports the activities in this order. Those that are also in `known` are replaced. */
    async importAll(activities: readonly StravaActivity[], known: readonly StravaActivity[] = []) {
      const total = activities.length;
      for (let done = 0; done < total && !isStopped; done += atOnce) {
        store.setState({ progress: { done, total } });
        const group = activities.slice(done, done + atOnce);
        await Promise.all(group.map((activity) => importStravaActivity(activity, known.includes(activity))));
      }
      store.setState({ progress: null });
    },
    /** Called when the user has finished the review. */
    clearQueue: () => store.setState({ queue: [] }),
    /** For when the list is loaded again. Activities that are still being imported stay marked. */
    forgetStates: () =>
      store.setState(({ states }) => ({
        states: Object.fromEntries(Object.entries(states).filter(([, state]) => state === 'importing')),
      })),
    open() {
      isStopped = false;
    },
    /** Called when the screen closes. Requests that were sent already still import, but no more follow. */
    stop() {
      isStopped = true;
    },
  };
}

export type Importer = ReturnType<typeof createImporter>;
