import { createStore } from 'zustand/vanilla';
import { isPassing } from '@/lib/api/errors';
import { appState } from '@/platform/appState';
import { network } from '@/platform/network';

/** A quiet load comes by itself, a pull is the user's wish, and more is a further page of a list. */
export type Asking = 'quiet' | 'pull' | 'more';

export interface LoadState<Value> {
  /** The newest answer; a failure keeps the one before. */
  value: Value | undefined;
  running: Asking | null;
  /** Stays until a later load has succeeded. */
  failed: { asking: Asking; error: unknown } | null;
}

export interface LoadOptions<Value> {
  /** What the phone has kept, shown until the first answer is there. */
  saved?: () => Promise<Value | null>;
  /** For what is too large to ask for again and again: one answer is enough, and no timer asks for it. */
  once?: boolean;
}

interface Options<Value> extends LoadOptions<Value> {
  load: (signal: AbortSignal, asking: Asking, before: Value | undefined) => Promise<Value>;
}

const LONGEST_WAIT_MS = 30_000;

/** Something from the service, kept up to date while its screen is in front. Only the newest request counts. */
export function createLoad<Value>({ load, saved, once = false }: Options<Value>) {
  const store = createStore<LoadState<Value>>(() => ({ value: undefined, running: null, failed: null }));
  let current = new AbortController();
  let retry: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  let isShown = false;
  let isDone = false;
  let readingSaved: Promise<void> | undefined;

  async function run(asking: Asking) {
    clearTimeout(retry);
    current.abort();
    current = new AbortController();
    const { signal } = current;
    store.setState({ running: asking });
    try {
      const value = await load(signal, asking, store.getState().value);
      if (signal.aborted) return;
      failures = 0;
      isDone = once;
      store.setState({ value, running: null, failed: null });
    } catch (error) {
      // A page that is about to show what the phone has kept doesn't begin with a failure.
      await readingSaved;
      if (signal.aborted) return;
      store.setState({ running: null, failed: { asking, error } });
      if (asking === 'more' || once || !isPassing(error)) return;
      failures += 1;
      retry = setTimeout(renew, Math.min(LONGEST_WAIT_MS, 1000 * 2 ** failures));
    }
  }

  /** Not while the screen or the app is hidden, which may be all day: coming back loads at once. */
  function renew() {
    const isInFront = isShown && appState.current() !== 'background';
    if (isInFront && !isDone && !store.getState().running) void run('quiet');
  }

  async function showSaved() {
    const value = await saved?.().catch(() => null);
    if (value && store.getState().value === undefined) store.setState({ value });
  }

  return {
    store,
    run,
    /** The screen is in front, until the operation is called that this returns. */
    show() {
      isShown = true;
      failures = 0;
      readingSaved ??= showSaved();
      renew();
      const subscriptions = [
        appState.subscribe((state) => {
          if (state === 'active') renew();
        }),
        network.subscribe((isOnline) => {
          if (isOnline && store.getState().failed) renew();
        }),
      ];
      return () => {
        isShown = false;
        clearTimeout(retry);
        for (const unsubscribe of subscriptions) unsubscribe();
      };
    },
    /** The screen is gone. */
    stop() {
      current.abort();
      store.setState({ running: null });
    },
  };
}

export type Loading<Value> = ReturnType<typeof createLoad<Value>>;
