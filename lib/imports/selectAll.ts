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
    const { failed, running: next } = list.store.getState();
    if (next) return false;
    if (failed) return true;
  }
}
