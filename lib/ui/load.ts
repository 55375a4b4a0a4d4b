import { createStore } from 'zustand/vanilla';
import { hadNoReply, isPassing } from '@/lib/api/errors';
import { sessionStore } from '@/lib/session/currentSession';
import { appState } from '@/platform/appState';
import { network } from '@/platform/network';

/** A quiet load comes by itself, a pull is the user's wish, and more is a further page of a list. */
export type Asking = 'quiet' | 'pull' | 'more';

export interface LoadState<Value> {
  /** The newest answer; a failure keeps the one before. */
  value: Value | undefined;
  /** The value is the phone's own copy: there was no answer yet. */
  isSaved: boolean;
  running: Asking | null;
  /** Stays until a later load has succeeded. */
  failed: { asking: Asking; error: unknown } | null;
  /** The value may no longer hold. */
  isOutdated: boolean;
}

/** Most screens ask once, when they open. What else they do is their own choice. */
export interface LoadOptions<Value> {
  /** What the phone has kept, shown until the first answer is there. */
  saved?: () => Promise<Value | null>;
  /** Whether to ask again when the screen, or the app, comes back to the front. */
  renews?: () => boolean;
  /** Signals after which the answer no longer holds: it is asked for again as soon as its screen is in front. */
  outdatedBy?: { subscribe(listener: () => void): () => void }[];
  /**
   * While it lacks an answer, it asks again when the signal returns. "always" does so after any failure that may pass,
   * and for a newer answer too; "never" leaves it to the user for as long as the screen stays in front.
   */
  retries?: 'always' | 'never';
}

interface Options<Value> extends LoadOptions<Value> {
  /** Is handed the answer before, never the phone's own copy. */
  load: (signal: AbortSignal, asking: Asking, before: Value | undefined) => Promise<Value>;
}

const LONGEST_WAIT_MS = 30_000;
const NOTHING = { value: undefined, isSaved: false, running: null, failed: null, isOutdated: false };

/** Something from the service, for one screen. Only the newest request counts, and only of whoever is signed in. */
export function createLoad<Value>({
  load,
  saved,
  renews = () => false,
  outdatedBy = [],
  retries,
}: Options<Value>) {
  const store = createStore<LoadState<Value>>(() => NOTHING);
  let current = new AbortController();
  let retry: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  let isShown = false;
  let owner: string | undefined;
  let readingSaved: Promise<void> | undefined;

  async function run(asking: Asking) {
    clearTimeout(retry);
    current.abort();
    current = new AbortController();
    const { signal } = current;
    store.setState({ running: asking });
    const before = store.getState();
    try {
      const value = await load(signal, asking, before.isSaved ? undefined : before.value);
      if (signal.aborted) return;
      failures = 0;
      const isOutdated = asking === 'more' && before.isOutdated;
      store.setState({ value, isSaved: false, running: null, failed: null, isOutdated });
    } catch (error) {
      // The phone's own copy may be about to show. The failure comes after it.
      await readingSaved;
      if (signal.aborted) return;
      store.setState({ running: null, failed: { asking, error } });
      // With signal that lets nothing through, only another try can tell when it works again.
      const isWaiting = retries !== 'never' && lacksAnswer() && network.isOnline() && hadNoReply(error);
      if (asking === 'more' || !(isWaiting || (retries === 'always' && isPassing(error)))) return;
      failures += 1;
      retry = setTimeout(ask, Math.min(LONGEST_WAIT_MS, 1000 * 2 ** failures));
    }
  }

  /** There is none of the service's own, or none that still holds. */
  function lacksAnswer() {
    const { value, isSaved, isOutdated } = store.getState();
    return value === undefined || isSaved || isOutdated;
  }

  /** Asks only while the screen is in front, since it may be hidden all day. Coming back to it asks at once. */
  function ask() {
    const isInFront = isShown && appState.current() !== 'background';
    if (isInFront && !store.getState().running) void run('quiet');
  }

  function comeBack() {
    const { failed } = store.getState();
    const isRetry = retries === 'always' && failed !== null && failed.asking !== 'more';
    if (lacksAnswer() || isRetry || renews()) ask();
  }

  /** Starts a running request again: its answer may be too old, or may never arrive. */
  function askAnew() {
    const { running } = store.getState();
    if (running) void run(running === 'more' ? 'quiet' : running);
    else ask();
  }

  function becomeOutdated() {
    store.setState({ isOutdated: true });
    askAnew();
  }

  function hearSignal(isOnline: boolean) {
    if (!isOnline || retries === 'never') return;
    if (lacksAnswer()) askAnew();
    else if (retries === 'always') ask();
  }

  async function showSaved() {
    const value = await saved?.().catch(() => null);
    if (value && store.getState().value === undefined) store.setState({ value, isSaved: true });
  }

  /** Nothing of the account before stays, also on a screen that goes on with the next one. */
  function startAfresh() {
    current.abort();
    clearTimeout(retry);
    store.setState(NOTHING);
    readingSaved = isShown ? showSaved() : undefined;
    ask();
  }

  function checkOwner() {
    const userId = sessionStore.getState().session?.userId;
    if (owner && userId && userId !== owner) startAfresh();
    owner = userId ?? owner;
  }

  return {
    store,
    run,
    /** The screen exists, until the operation is called that this returns. */
    open() {
      // One of several lists of a screen is closed and opened again.
      checkOwner();
      const subscriptions = [
        ...outdatedBy.map((signal) => signal.subscribe(becomeOutdated)),
        sessionStore.subscribe(checkOwner),
      ];
      return () => {
        for (const unsubscribe of subscriptions) unsubscribe();
        clearTimeout(retry);
        current.abort();
        // It no longer hears of changes.
        store.setState({ running: null, isOutdated: store.getState().isOutdated || outdatedBy.length > 0 });
      };
    },
    /** The screen is in front, until the operation is called that this returns. */
    show() {
      isShown = true;
      failures = store.getState().failed ? 1 : 0;
      readingSaved ??= showSaved();
      comeBack();
      const subscriptions = [
        appState.subscribe((state) => {
          if (state === 'active') comeBack();
        }),
        network.subscribe(hearSignal),
      ];
      return () => {
        isShown = false;
        clearTimeout(retry);
        for (const unsubscribe of subscriptions) unsubscribe();
      };
    },
    /** Takes over what the user has just done to the value. An answer from before doesn't undo it. */
    change(update: (value: Value) => Value) {
      const { value, running } = store.getState();
      if (value !== undefined) store.setState({ value: update(value) });
      if (running) void run(running);
    },
  };
}

export type Loading<Value> = ReturnType<typeof createLoad<Value>>;
