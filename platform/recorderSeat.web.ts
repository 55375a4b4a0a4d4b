import type { RecorderSeat } from './recorderSeat.types';

const LOCK = 'scarrowden-recorder';
const PATIENCE_MS = 500;
/** How long a page may take to reload and get its lock back, even on a busy computer. */
const RELOAD_MS = 5000;

let isTaken = false;
let attempt: Promise<void> | null = null;

// The mark tells a reloaded page that it had the lock before, so that it waits longer to get it back. The
// mark exists only during the reload: if it stayed any longer, a duplicate of the tab would get it, too.
let patienceMs = sessionStorage.getItem(LOCK) === null ? PATIENCE_MS : RELOAD_MS;
sessionStorage.removeItem(LOCK);
addEventListener('pagehide', () => isTaken && sessionStorage.setItem(LOCK, 'taken'));

/**
 * Only one tab may record: two would overwrite each other's files. The browser releases the lock when the
 * page closes, even after a crash.
 */
const tryToTake = () =>
  new Promise<void>((settle) => {
    const signal = AbortSignal.timeout(patienceMs);
    patienceMs = PATIENCE_MS;
    const hold = () => {
      isTaken = true;
      settle();
      return new Promise<never>(() => {});
    };
    navigator.locks.request(LOCK, { signal }, hold).catch(() => settle());
  });

export const recorderSeat = {
  async take() {
    if (isTaken || !navigator.locks) return true;
    attempt ??= tryToTake().finally(() => {
      attempt = null;
    });
    await attempt;
    return isTaken;
  },
  async taken() {
    while (!(await recorderSeat.take())) {
      // The other tab has closed, or is just reloading. Wait, so that it can take the lock again.
      await navigator.locks.request(LOCK, () => {});
      await new Promise((resolve) => setTimeout(resolve, RELOAD_MS));
    }
  },
} satisfies RecorderSeat;
