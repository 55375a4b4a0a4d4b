import { createStore } from 'zustand/vanilla';

interface SearchState<Found> {
  text: string;
  /** Undefined until a search has been answered. */
  found: Found | undefined;
  /** Also true while the user is still typing. Otherwise "nothing found" could show before the answer. */
  isSearching: boolean;
  error: unknown;
}

export interface SearchOptions<Found> {
  ask: (text: string, signal: AbortSignal) => Promise<Found>;
  /** The shortest text to search for, not counting spaces at its ends. */
  minLength?: number;
  /** Debounce after the last keystroke. With null, nothing is searched before `retry` is called. */
  waitMs?: number | null;
}

/** Search as you type. Only the answer to the newest text counts. */
export function createSearch<Found>({ ask, minLength = 2, waitMs = 300 }: SearchOptions<Found>) {
  const nothing = { found: undefined, isSearching: false, error: undefined };
  const store = createStore<SearchState<Found>>(() => ({ text: '', ...nothing }));
  let current = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;

  function stop() {
    clearTimeout(timer);
    current.abort();
  }

  async function search(text: string) {
    stop();
    current = new AbortController();
    const { signal } = current;
    store.setState({ isSearching: true, error: undefined });
    try {
      const found = await ask(text, signal);
      if (!signal.aborted) store.setState({ found, isSearching: false });
    } catch (error) {
      // Also remove the results of the previous text: they don't belong to this one.
      if (!signal.aborted) store.setState({ ...nothing, error });
    }
  }

  /** Searches for the current text without waiting: after a failure, or when the results may have changed. */
  function retry() {
    const text = store.getState().text.trim();
    if (text.length >= minLength) void search(text);
  }

  return {
    store,
    retry,
    setText(text: string) {
      const before = store.getState().text.trim();
      store.setState({ text });
      if (text.trim() === before) return;
      stop();
      const starts = waitMs !== null && text.trim().length >= minLength;
      store.setState(starts ? { isSearching: true, error: undefined } : nothing);
      if (starts) timer = setTimeout(retry, waitMs);
    },
    /** Empties only the field: the other results stay for the next choice. */
    clearText() {
      stop();
      store.setState({ text: '', isSearching: false });
    },
    /** Call this when the screen comes to the front, and the returned function when it no longer is. */
    focus() {
      if (store.getState().isSearching) retry();
      return stop;
    },
  };
}

export type Search<Found> = ReturnType<typeof createSearch<Found>>;
