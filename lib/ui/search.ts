import { createStore } from 'zustand/vanilla';

interface SearchState<Found> {
  text: string;
  /** Undefined until there is an answer to a text that is long enough. */
  found: Found | undefined;
  /** Also while it waits for the next letter: nothing may be called missing before the answer. */
  isSearching: boolean;
  error: unknown;
}

export interface SearchOptions<Found> {
  ask: (text: string, signal: AbortSignal) => Promise<Found>;
  /** Letters, without blanks at the ends, before anything is asked. */
  from?: number;
  /** Quiet after the last letter. */
  waitMs?: number;
}

/** Search as you type. Only the answer to the newest text counts. */
export function createSearch<Found>({ ask, from = 2, waitMs = 300 }: SearchOptions<Found>) {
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
      // What an earlier text has found says nothing about this one.
      if (!signal.aborted) store.setState({ ...nothing, error });
    }
  }

  /** Asks for the present text now: after a failure, or when what it may find has changed. */
  function again() {
    const text = store.getState().text.trim();
    if (text.length >= from) void search(text);
  }

  return {
    store,
    again,
    setText(text: string) {
      const before = store.getState().text.trim();
      store.setState({ text });
      if (text.trim() === before) return;
      stop();
      const isLongEnough = text.trim().length >= from;
      store.setState(isLongEnough ? { isSearching: true, error: undefined } : nothing);
      if (isLongEnough) timer = setTimeout(again, waitMs);
    },
    /** The screen is in front, until the operation is called that this returns. */
    show() {
      if (store.getState().isSearching) again();
      return stop;
    },
  };
}

export type Search<Found> = ReturnType<typeof createSearch<Found>>;
