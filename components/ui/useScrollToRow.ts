import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';

interface Options {
  /** With a new key, the list scrolls to the row again. */
  key?: string;
  /** Where the row ends up in the list: 0 is the top, 1 the bottom. */
  viewPosition: number;
  /** Time for the list to slide in, and for its rows to get their heights. */
  waitMs?: number;
}

/** Scrolls a list to one of its rows once it is there. Only once, so that it never pulls the user back. */
export function useScrollToRow<Item>(index: number, { key = '', viewPosition, waitMs = 250 }: Options) {
  const ref = useRef<FlatList<Item>>(null);
  const reached = useRef<string | null>(null);
  const scroll = (to: number) =>
    ref.current?.scrollToIndex({ index: to, viewOffset: 0, viewPosition, animated: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another row or a new key scrolls the list.
  useEffect(() => {
    if (index < 0 || reached.current === key) return;
    const timer = setTimeout(() => {
      reached.current = key;
      scroll(index);
    }, waitMs);
    return () => clearTimeout(timer);
  }, [index, key]);

  return {
    ref,
    /** Rows far below aren't rendered until the list is near them. Go near the row first, then try again. */
    onScrollToIndexFailed(info: { index: number; averageItemLength: number }) {
      ref.current?.scrollToOffset({ offset: info.averageItemLength * info.index, animated: false });
      setTimeout(scroll, waitMs, info.index);
    },
  };
}
