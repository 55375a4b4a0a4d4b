import type { StravaList } from './strava';

/**
 * Loads the remaining pages. Resolves to false if the list was refreshed or closed meanwhile. If a page
 * fails, it resolves to true: the pages before it still count.
 */
export async function loadAllPages(list: StravaList): Promise<boolean> {
  for (;;) {
    const { value, running } = list.store.getState();
    if (running) return false;
    if (!value?.nextPage) return true;
    await list.run('more');
    const after = list.store.getState();
    if (after.running) return false;
    if (after.failed) return true;
    // The list was closed, so it has loaded nothing more.
    if (after.value === value) return false;
  }
}
