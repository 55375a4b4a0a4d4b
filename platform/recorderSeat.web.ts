import type { RecorderSeat } from './recorderSeat.types';

const LOCK = 'scarrowden-recorder';
const PATIENCE_MS = 500;
/** A page that is being reloaded needs so long at most, however busy the computer, to have its seat again. */
const RELOAD_MS = 5000;

let isTaken = false;
let attempt: Promise<void> | null = null;

// The mark stands only between two pages of a tab: while one is open, a copy of the tab would have it, too.
let patienceMs = sessionStorage.getItem(LOCK) === null ? PATIENCE_MS : RELOAD_MS;
sessionStorage.removeItem(LOCK);
addEventListener('pagehide', () => isTaken && sessionStorage.setItem(LOCK, 'taken'));

/** Two tabs that record one walk would overwrite each other's copies. The browser gives up the lock with the page. */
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
      // The other tab has closed, or is only being reloaded and goes on with its walk.
      await navigator.locks.request(LOCK, () => {});
      await new Promise((resolve) => setTimeout(resolve, RELOAD_MS));
    }
  },
} satisfies RecorderSeat;
