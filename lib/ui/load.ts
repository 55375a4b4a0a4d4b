import { createStore } from 'zustand/vanilla';
import { hadNoReply, isTemporaryError } from '@/lib/api/errors';
import { sessionStore } from '@/lib/session/currentSession';
import { appState } from '@/platform/appState';
import { network } from '@/platform/network';

/** "quiet" loads start by themselves, "pull" is a reload by the user, "more" is the next page of a list. */
export type LoadKind = 'quiet' | 'pull' | 'more';

export interface LoadState<Value> {
  /** The newest answer. It stays when a later load fails. */
  value: Value | undefined;
  /** The value is the copy saved on the phone, because the service hasn't answered yet. */
  isSaved: boolean;
  running: LoadKind | null;
  /** The last failure. It stays until a later load succeeds. */
  failed: { kind: LoadKind; error: unknown } | null;
  /** The value may be out of date. */
  isOutdated: boolean;
}

/** By default, a screen loads its data once, when it opens. These options add to that. */
export interface LoadOptions<Value> {
  /** Reads the copy saved on the phone, which is shown until the first answer arrives. */
  saved?: () => Promise<Value | null>;
  /** Whether to load again when the screen, or the app, comes back to the front. */
  reloadOnFocus?: () => boolean;
  /** Signals that the value is out of date. It is loaded again as soon as its screen is in front. */
  outdatedBy?: { subscribe(listener: () => void): () => void }[];
  /** Like `outdatedBy`, for changes that the screen itself already shows if they were made there. */
  outdatedElsewhereBy?: LoadOptions<Value>['outdatedBy'];
  /** Signals that the value is wrong. It is dropped and loaded again at once, even behind another screen. */
  renewedBy?: LoadOptions<Value>['outdatedBy'];
  /**
   * By default, a load without an up-to-date answer is repeated until the service can be reached. "always"
   * also repeats it after other temporary errors, and refreshes the value when the phone is online again.
   * "never" waits until the user tries again or comes back to the screen.
   */
  retries?: 'always' | 'never';
}

interface Options<Value> extends LoadOptions<Value> {
  /** `before` is the last answer from the service, never the copy saved on the phone. */
  load: (signal: AbortSignal, kind: LoadKind, before: Value | undefined) => Promise<Value>;
}

const MAX_RETRY_DELAY_MS = 30_000;
const EMPTY = { value: undefined, isSaved: false, running: null, failed: null, isOutdated: false };

/** Loads data for one screen. Only the newest request counts. A change of account starts it again. */
export function createLoad<Value>({
  load,
  saved,
  reloadOnFocus = () => false,
  outdatedBy = [],
  outdatedElsewhereBy = [],
  renewedBy = [],
  retries,
}: Options<Value>) {
  const store = createStore<LoadState<Value>>(() => EMPTY);
  let current = new AbortController();
  let retry: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  let isFocused = false;
  let owner: string | undefined;
  let readingSaved: Promise<void> | undefined;

  async function run(kind: LoadKind) {
    clearTimeout(retry);
    current.abort();
    current = new AbortController();
    const { signal } = current;
    store.setState({ running: kind });
    const before = store.getState();
    try {
      const value = await load(signal, kind, before.isSaved ? undefined : before.value);
      if (signal.aborted) return;
      failures = 0;
      const isOutdated = kind === 'more' && before.isOutdated;
      store.setState({ value, isSaved: false, running: null, failed: null, isOutdated });
    } catch (error) {
      // If the saved copy is still being read, show it before the failure.
      await readingSaved;
      if (signal.aborted) return;
      store.setState({ running: null, failed: { kind, error } });
      // The phone is online, but nothing gets through. No event tells when that ends, so keep trying.
      const isWaiting = retries !== 'never' && lacksAnswer() && network.isOnline() && hadNoReply(error);
      if (kind === 'more' || !(isWaiting || (retries === 'always' && isTemporaryError(error)))) return;
      failures += 1;
      retry = setTimeout(loadIfFocused, Math.min(MAX_RETRY_DELAY_MS, 1000 * 2 ** failures));
    }
  }

  /** True while there is no answer from the service, or only an outdated one. */
  function lacksAnswer() {
    const { value, isSaved, isOutdated } = store.getState();
    return value === undefined || isSaved || isOutdated;
  }

  /** Loads only while the screen is in front, since it may be hidden all day. `onFocus` catches up. */
  function loadIfFocused() {
    const isInFront = isFocused && appState.current() !== 'background';
    if (isInFront && !store.getState().running) void run('quiet');
  }

  function onFocus() {
    const { failed } = store.getState();
    const isRetry = retries === 'always' && failed !== null && failed.kind !== 'more';
    if (lacksAnswer() || isRetry || reloadOnFocus()) loadIfFocused();
  }

  /** Restarts a running request: its answer may already be out of date, or may never arrive. */
  function restart() {
    const { running } = store.getState();
    if (running) void run(running === 'more' ? 'quiet' : running);
    else loadIfFocused();
  }

  function markOutdated() {
    store.setState({ isOutdated: true });
    restart();
  }

  function renew() {
    store.setState({ value: undefined, isSaved: false });
    void run('quiet');
  }

  function onConnectionChange(isOnline: boolean) {
    if (!isOnline || retries === 'never') return;
    if (lacksAnswer()) restart();
    else if (retries === 'always') loadIfFocused();
  }

  async function showSaved() {
    const value = await saved?.().catch(() => null);
    if (value && store.getState().value === undefined) store.setState({ value, isSaved: true });
  }

  /** Removes the previous account's data. The screen may stay open for the next account. */
  function reset() {
    current.abort();
    clearTimeout(retry);
    store.setState(EMPTY);
    readingSaved = isFocused ? showSaved() : undefined;
    loadIfFocused();
  }

  function checkOwner() {
    const userId = sessionStore.getState().session?.userId;
    if (owner && userId && userId !== owner) reset();
    owner = userId ?? owner;
  }

  return {
    store,
    run,
    /** Call this when the screen is mounted, and the returned function when it is unmounted. */
    mount() {
      // A screen can close one of its lists and open it again. The account may have changed in between.
      checkOwner();
      const subscriptions = [
        ...outdatedBy.map((signal) => signal.subscribe(markOutdated)),
        ...outdatedElsewhereBy.map((signal) => signal.subscribe(() => !isFocused && markOutdated())),
        ...renewedBy.map((signal) => signal.subscribe(renew)),
        sessionStore.subscribe(checkOwner),
      ];
      return () => {
        for (const unsubscribe of subscriptions) unsubscribe();
        clearTimeout(retry);
        current.abort();
        // While closed, it misses the signals in `outdatedBy`, so assume that there will be one.
        store.setState({ running: null, isOutdated: store.getState().isOutdated || outdatedBy.length > 0 });
      };
    },
    /** Call this when the screen comes to the front, and the returned function when it no longer is. */
    focus() {
      isFocused = true;
      failures = store.getState().failed ? 1 : 0;
      readingSaved ??= showSaved();
      onFocus();
      const subscriptions = [
        appState.subscribe((state) => {
          if (state === 'active') onFocus();
        }),
        network.subscribe(onConnectionChange),
      ];
      return () => {
        isFocused = false;
        clearTimeout(retry);
        for (const unsubscribe of subscriptions) unsubscribe();
      };
    },
    /** Applies the user's own change. Restarts a running request, since its answer would undo the change. */
    change(update: (value: Value) => Value) {
      const { value, running } = store.getState();
      if (value !== undefined) store.setState({ value: update(value) });
      if (running) void run(running);
    },
  };
}

export type Load<Value> = ReturnType<typeof createLoad<Value>>;
