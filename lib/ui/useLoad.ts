import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { useFocusEffect } from '@/platform/screenFocus';
import type { Listed } from './edits';
import { createLoad, type Loading, type LoadOptions } from './load';
import type { Pages } from './pages';

/** Keeps a load up to date while its screen is in front. */
function useShown<Value>(loading: Loading<Value>) {
  useFocusEffect(loading.show);
  useEffect(() => loading.stop, [loading]);
  return useStore(loading.store);
}

/**
 * What a screen shows of the service or the phone: loads when the screen opens or comes back, and when the key
 * changes, which names all that the load depends on. Values of another key are never shown.
 */
export function useLoad<Value>(
  key: string,
  load: (signal: AbortSignal) => Promise<Value>,
  options: LoadOptions<Value> = {},
) {
  const create = () => ({ key, loading: createLoad({ ...options, load }) });
  const [current, setCurrent] = useState(create);
  if (current.key !== key) setCurrent(create);
  const { value, running, failed } = useShown(current.loading);
  return {
    /** The newest answer; a failed reload keeps the one before. */
    value,
    error: failed?.error,
    /** With nothing to show yet, or because the user asked. */
    isLoading: running === 'pull' || (value === undefined && !failed),
    reload: () => void current.loading.run('pull'),
  };
}

/** A list in pages, with its records as the user has left them. */
export function usePages<Item extends Listed>(pages: Pages<Item>) {
  const { value, running, failed } = useShown(pages);
  const edits = useStore(pages.edits.store);
  return { items: value && pages.edits.apply(value.items, edits), running, failed };
}
