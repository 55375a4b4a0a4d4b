import type { StravaList } from './strava';

/**
 * Loads the rest of the list. Resolves to whether it is still the one that was begun with: a refresh meanwhile ends
 * this. What has been loaded before a failure counts.
 */
export async function loadAll(list: StravaList): Promise<boolean> {
  for (;;) {
    const { value, running } = list.store.getState();
    if (running) return false;
    if (!value?.nextPage) return true;
    await list.run('more');
    const after = list.store.getState();
    if (after.running) return false;
    if (after.failed) return true;
    // No further pages once the list has been left.
    if (after.value === value) return false;
  }
}
