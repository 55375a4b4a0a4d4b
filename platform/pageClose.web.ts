import { useEffect } from 'react';
import { navigation } from './navigation';

let held = 0;

/** While held, the browser asks before it closes or reloads the page, and its own Back goes the way of the app's. */
export function useHeldPage(isHeld: boolean) {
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
 * The router shows whatever the browser has gone back to, as it was then, without asking the pages opened since. While
 * one is held, be it behind another tab, the browser returns and the app takes the step by itself. To be called before
 * the router listens.
 */
export function askBeforeBack() {
  let left: NavigationHistoryEntry | null = null;
  // Older browsers don't say where they go.
  window.navigation?.addEventListener('navigate', ({ navigationType, userInitiated, destination }) => {
    const here = window.navigation.currentEntry!;
    const isBack = navigationType === 'traverse' && destination.index < here.index;
    if (held > 0 && isBack && userInitiated && destination.sameDocument) left ??= here;
  });
  addEventListener('popstate', (event) => {
    if (!left) return;
    event.stopImmediatePropagation();
    if (window.navigation.currentEntry!.key !== left.key) return void window.navigation.traverseTo(left.key);
    left = null;
    navigation.back('/');
  });
}

/**
 * Another tab has signed out, or somebody else in: this one starts anew, without a question about what is being written.
 * It would go on with the new account.
 */
export function restartWithSession(mayRestart: () => Promise<boolean>) {
  addEventListener('storage', async ({ key }) => {
    if (key !== 'scarrowden:api_token' || !(await mayRestart())) return;
    addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), { capture: true });
    location.replace('/');
  });
}
