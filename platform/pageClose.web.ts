import { useEffect } from 'react';
import { navigation } from './navigation';

let held = 0;

/** While a page is held, the browser asks before closing or reloading it. For Back, see `askBeforeBack`. */
export function useConfirmPageClose(isHeld: boolean) {
  useEffect(() => {
    if (!isHeld) return;
    const hold = (event: BeforeUnloadEvent) => event.preventDefault();
    addEventListener('beforeunload', hold);
    held += 1;
    return () => {
      removeEventListener('beforeunload', hold);
      held -= 1;
    };
  }, [isHeld]);
}

/**
 * The browser's Back button would close a page without asking about unsaved changes. While a page is held,
 * even behind another tab, this undoes the browser's step. Then the app itself goes back, which asks the
 * user. Call this before the router starts to listen.
 */
export function askBeforeBack() {
  let left: NavigationHistoryEntry | null = null;
  // Firefox doesn't say whether a step back is the user's own, so this remembers the app's steps.
  let isAppStep = false;
  const go = history.go.bind(history);
  history.go = (steps) => {
    isAppStep = true;
    go(steps);
  };
  // Older browsers don't have `navigation`. There, Back closes the page without asking.
  window.navigation?.addEventListener('navigate', ({ navigationType, destination }) => {
    const here = window.navigation.currentEntry;
    const isBack = here && navigationType === 'traverse' && destination.index < here.index;
    if (held > 0 && isBack && !isAppStep && destination.sameDocument) left ??= here;
  });
  addEventListener('popstate', (event) => {
    isAppStep = false;
    if (!left) return;
    event.stopImmediatePropagation();
    // In Firefox, this may be missing after the user has entered the page's address again.
    const here = window.navigation.currentEntry;
    if (here && here.key !== left.key) return void window.navigation.traverseTo(left.key);
    left = null;
    // An open question must be answered first.
    if (!document.querySelector('dialog')) navigation.back('/');
  });
}

const RETRY_INTERVAL_MS = 5000;

/**
 * Reloads this tab when the session has changed in another one, without asking about unsaved text. Otherwise it would
 * go on, and post that text, as the new account. If the tab may not restart yet, it waits until it may.
 */
export function reloadOnSessionChange(mayRestart: () => Promise<boolean>) {
  let hadSession = false;
  async function restart() {
    if (!(await mayRestart())) return void setTimeout(restart, RETRY_INTERVAL_MS);
    addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), { capture: true });
    if (hadSession) location.replace('/');
    // A visitor's page stays open. If it was waiting for the sign-in, it now leads on.
    else location.reload();
  }
  addEventListener('storage', ({ key, oldValue }) => {
    if (key !== 'scarrowden:api_token') return;
    hadSession ||= Boolean(oldValue);
    void restart();
  });
}
