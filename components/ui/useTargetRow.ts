import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';

interface Options {
  /** Another key brings the row into view once more. */
  key?: string;
  /** Where the row comes to stand, as a share of the list's height. */
  viewPosition: number;
  /** What the list takes to slide in, and its rows to get their heights. */
  waitMs?: number;
}

/** Scrolls a list to one of its rows as soon as that is there. Only once, so that it never pulls a reader back. */
export function useTargetRow<Item>(index: number, { key = '', viewPosition, waitMs = 250 }: Options) {
  const ref = useRef<FlatList<Item>>(null);
  const reached = useRef<string | null>(null);
  const scroll = (to: number) =>
    ref.current?.scrollToIndex({ index: to, viewOffset: 0, viewPosition, animated: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another row, or another wish for it, moves the list.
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
    /** Rows far below aren't drawn until the list is near them. */
    onScrollToIndexFailed(info: { index: number; averageItemLength: number }) {
      ref.current?.scrollToOffset({ offset: info.averageItemLength * info.index, animated: false });
      setTimeout(scroll, waitMs, info.index);
    },
  };
}
