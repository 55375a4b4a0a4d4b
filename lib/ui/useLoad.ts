import { useEffect } from 'react';
import { useStore } from 'zustand';
import { useFocusEffect } from '@/platform/screenFocus';
import type { Edits, ListItem } from './edits';
import { createLoad, type Load, type LoadOptions } from './load';
import type { Pages } from './pages';
import { useValueForKey } from './useValueForKey';

/** Tells a load when its screen is mounted and when it is in front. */
function useLoadLifecycle<Value>(loading: Load<Value>) {
  useEffect(() => loading.mount(), [loading]);
  useFocusEffect(loading.focus);
  return useStore(loading.store);
}

/**
 * Loads data when a screen opens and when the key changes. `LoadOptions` can make it load again later. The
 * key must name everything that the load depends on: a value loaded for another key is never shown.
 */
export const useLoad = <Value>(
  key: string,
  load: (signal: AbortSignal) => Promise<Value>,
  options: LoadOptions<Value> = {},
) => useExistingLoad(useValueForKey(key, () => createLoad({ ...options, load })));

/** `useLoad` for a part of a screen that opens and closes. The screen keeps the load, and so its answer. */
export function useExistingLoad<Value>(loading: Load<Value>) {
  const { value, isSaved, running, failed, isOutdated } = useLoadLifecycle(loading);
  // After "Try again" with nothing to show yet, the screen shows a spinner and not the old failure.
  const isRetried = running === 'pull' && value === undefined;
  return {
    /** The newest answer. It stays when a reload fails. */
    value,
    /** The value is the copy saved on the phone. */
    isSaved,
    /** The value may be out of date. A newer one is loading, or will be loaded later. */
    isOutdated,
    error: isRetried ? undefined : failed?.error,
    /** True while there is nothing to show yet, and during a reload that the user asked for. */
    isLoading: running === 'pull' || (value === undefined && !failed),
    reload: () => void loading.run('pull'),
    /** Applies the user's own change to the value. */
    change: loading.change,
  };
}

/** A paged list with the user's own changes, for other parts of its screen. It doesn't start a load. */
export function usePagesState<Item extends ListItem, About>(pages: Pages<Item, About>) {
  const { value, isSaved, running, failed, isOutdated } = useStore(pages.store);
  const edits = useStore(pages.edits.store);
  return {
    /** Undefined until records have been loaded. An empty array means that there are none. */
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

/** Like `usePagesState`, for the list itself: loads it when its screen opens. */
export function usePages<Item extends ListItem, About>(pages: Pages<Item, About>) {
  useLoadLifecycle(pages);
  return usePagesState(pages);
}

/** Applies the user's own changes to records that the screen already has. Removed records are left out. */
export function useItemsWithEdits<Item extends ListItem, Fields extends object>(
  edits: Edits<Fields>,
  items: readonly Item[],
): Item[] {
  return edits.apply(items, useStore(edits.store));
}
