import { useState } from 'react';
import { useStore } from 'zustand';
import { useFocusEffect } from '@/platform/screenFocus';
import { createSearch, type SearchOptions } from './search';

/** A search that belongs to one component. It keeps the options of the first render. */
export function useSearch<Found>(options: SearchOptions<Found>) {
  const [search] = useState(() => createSearch(options));
  useFocusEffect(search.focus);
  return { ...useStore(search.store), setText: search.setText, retry: search.retry };
}
