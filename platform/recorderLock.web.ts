import type { RecorderLock } from './recorderLock.types';

const LOCK = 'scarrowden-recorder';
/** How long a page may take to reload and get its lock back, even on a busy computer. */
const RELOAD_MS = 5000;

let isAcquired = false;
let attempt: Promise<void> | null = null;

// The mark tells a reloaded page that it had the lock before, so that it waits to get it back. The mark
// exists only during the reload: if it stayed any longer, a duplicate of the tab would get it, too.
let isReloaded = sessionStorage.getItem(LOCK) !== null;
sessionStorage.removeItem(LOCK);
addEventListener('pagehide', () => {
  if (!isAcquired) return;
  sessionStorage.setItem(LOCK, 'taken');
  localStorage.setItem(LOCK, String(Date.now()));
});

/** For the other tabs: whether the recording tab has closed just now. It may be reloading. */
const hasJustClosed = () => Date.now() - Number(localStorage.getItem(LOCK)) < RELOAD_MS;

/**
 * Only one tab may record: two would overwrite each other's files. The browser releases the lock when the
 * page closes, even after a crash.
 */
const requestLock = () =>
  new Promise<void>((settle) => {
    const options = isReloaded ? { signal: AbortSignal.timeout(RELOAD_MS) } : { ifAvailable: true };
    isReloaded = false;
    const onLock = (lock: Lock | null) => {
      isAcquired ||= lock !== null;
      settle();
      return lock && new Promise<never>(() => {});
    };
    navigator.locks.request(LOCK, options, onLock).catch(() => settle());
  });

export const recorderLock = {
  async tryAcquire() {
    if (isAcquired || !navigator.locks) return true;
    attempt ??= requestLock().finally(() => {
      attempt = null;
    });
    await attempt;
    return isAcquired;
  },
  async acquire() {
    do {
      await navigator.locks.request(LOCK, () => {});
      await new Promise((resolve) => setTimeout(resolve, RELOAD_MS));
    } while (hasJustClosed() || !(await recorderLock.tryAcquire()));
  },
} satisfies RecorderLock;
