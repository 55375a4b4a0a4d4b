import { isTemporaryError } from '@/lib/api/errors';
import type { ListItem } from '@/lib/ui/edits';
import type { Pages } from '@/lib/ui/pages';
import { network } from '@/platform/network';

const WAITS_MS = [0, 1500, 4000, 8000];

/**
 * Reloads the top of a list when the network returns. A network that has just come up may answer in place of
 * the service, with errors of its own. Such errors get a few more tries. (The list itself retries after
 * temporary failures.) Returns a function that stops this.
 */
export function reloadOnReconnect<Item extends ListItem>(pages: Pages<Item>): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let tries = 0;

  async function load() {
    // The list may already have started to load by itself.
    if (!pages.store.getState().running) await pages.run('quiet');
    const { failed } = pages.store.getState();
    if (failed && !isTemporaryError(failed.error)) wait();
  }

  function wait() {
    const ms = WAITS_MS[tries];
    tries += 1;
    if (ms !== undefined) timer = setTimeout(load, ms);
  }

  const unsubscribe = network.subscribe((isOnline) => {
    clearTimeout(timer);
    tries = 0;
    if (isOnline) wait();
  });
  return () => {
    clearTimeout(timer);
    unsubscribe();
  };
}
