import { useEffect } from 'react';
import { useStore } from 'zustand';
import { useFocusEffect } from '@/platform/screenFocus';
import type { Edits, Listed } from './edits';
import { createLoad, type Loading, type LoadOptions } from './load';
import type { Pages } from './pages';
import { useKeyed } from './useKeyed';

/** Lets a load know when its screen is there and in front. */
function useOpened<Value>(loading: Loading<Value>) {
  useEffect(() => loading.open(), [loading]);
  useFocusEffect(loading.show);
  return useStore(loading.store);
}

/**
 * What a screen shows of the service or the phone. The key names all that the load depends on: values of another
 * key are never shown. It loads when the screen opens and when the key changes; see the options for more.
 */
export const useLoad = <Value>(
  key: string,
  load: (signal: AbortSignal) => Promise<Value>,
  options: LoadOptions<Value> = {},
) => useKeptLoad(useKeyed(key, () => createLoad({ ...options, load })));

/** The same for a part of a screen that comes and goes: the screen keeps the load, and with it the answer. */
export function useKeptLoad<Value>(loading: Loading<Value>) {
  const { value, isSaved, running, failed, isOutdated } = useOpened(loading);
  // After "Try again" with nothing to show yet, the screen shows a spinner and not the old failure.
  const isRetried = running === 'pull' && value === undefined;
  return {
    /** The newest answer; a failed reload keeps the one before. */
    value,
    /** The value is the phone's own copy. */
    isSaved,
    /** The value may no longer hold, and a newer one is on its way or asked for later. */
    isOutdated,
    error: isRetried ? undefined : failed?.error,
    /** With nothing to show yet, or because the user asked. */
    isLoading: running === 'pull' || (value === undefined && !failed),
    reload: () => void loading.run('pull'),
    /** Takes over what the user has just done to the value. */
    change: loading.change,
  };
}

/** A list in pages, for what stands beside it on its screen: its records are as the user has left them. */
export function useListed<Item extends Listed, About>(pages: Pages<Item, About>) {
  const { value, isSaved, running, failed, isOutdated } = useStore(pages.store);
  const edits = useStore(pages.edits.store);
  return {
    /** Undefined until there is something to tell: an empty list is an answer. */
    items: value && pages.edits.apply(value.items, edits),
    about: value?.about,
    /** Null when there is no further page. */
    nextPage: value?.nextPage ?? null,
    isSaved,
    running,
    failed,
    isOutdated,
  };
}

/** The list itself: it loads when its screen opens. */
export function usePages<Item extends Listed, About>(pages: Pages<Item, About>) {
  useOpened(pages);
  return useListed(pages);
}

/** Records of the screen's own, as the user has left them; one that was removed is missing. */
export function useEdited<Item extends Listed, Fields extends object>(
  edits: Edits<Fields>,
  items: readonly Item[],
): Item[] {
  return edits.apply(items, useStore(edits.store));
}
