import { useState } from 'react';
import { useStore } from 'zustand';
import { useFocusEffect } from '@/platform/screenFocus';
import { createSearch, type SearchOptions } from './search';

/** A search that belongs to one component. It keeps the options of the first render. */
export function useSearch<Found>(options: SearchOptions<Found>) {
  const [{ store, focus, ...actions }] = useState(() => createSearch(options));
  useFocusEffect(focus);
  return { ...useStore(store), ...actions };
}
