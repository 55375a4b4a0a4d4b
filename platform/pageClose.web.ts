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

/** If Back is pressed several times quickly, the browser needs a moment to take all these steps. */
const SETTLE_MS = 50;

/**
 * The browser's Back button would close a page without asking about unsaved changes. While a page is held,
 * even behind another tab, this undoes the browser's step. Then the app itself goes back, which asks the
 * user. Call this before the router starts to listen.
 */
export function askBeforeBack() {
  // Browsers don't tell reliably where in the history a page is, or who has taken a step. So this numbers the pages,
  // and remembers where the app's own steps lead.
  let here: number = history.state?.page ?? 0;
  let appGoesTo: number | null = null;
  /** The page that the user wants to leave, until the browser has returned there. */
  let left: number | null = null;
  let returning: ReturnType<typeof setTimeout> | undefined;
  let mayGoBack = true;
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  history.pushState = (state, ...rest) => {
    // The app has opened another page meanwhile. There is no way back to the one before.
    left = null;
    push({ ...state, page: ++here }, ...rest);
  };
  history.replaceState = (state, ...rest) => replace({ ...state, page: here }, ...rest);
  history.go = (steps = 0) => {
    appGoesTo = here + steps;
    go(steps);
  };

  addEventListener('popstate', (event) => {
    const before = here;
    here = event.state?.page ?? here;
    const isAppStep = here === appGoesTo;
    appGoesTo = null;
    if (left === null) {
      if (held === 0 || here >= before || isAppStep) return;
      event.stopImmediatePropagation();
      left = before;
      // An open question must be answered first.
      mayGoBack = !document.querySelector('dialog');
      return go(left - here);
    }
    event.stopImmediatePropagation();
    clearTimeout(returning);
    if (here !== left) {
      returning = setTimeout(() => left !== null && go(left - here), SETTLE_MS);
      return;
    }
    left = null;
    if (mayGoBack) navigation.back('/');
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
