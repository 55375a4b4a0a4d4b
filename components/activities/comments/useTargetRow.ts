import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import type { CommentRow } from '@/lib/activities/comments';

// The sheet slides in first, and rows get their heights.
const FIRST_TRY_MS = 250;
const NEXT_TRY_MS = 150;

/** Rolls a list to one of its rows, once: whoever reads on isn't called back. */
export function useTargetRow(index: number) {
  const ref = useRef<FlatList<CommentRow>>(null);
  const isDone = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (index < 0 || isDone.current) return;
    timer.current = setTimeout(() => {
      isDone.current = true;
      ref.current?.scrollToIndex({ index, viewPosition: 0.25, animated: true });
    }, FIRST_TRY_MS);
    return () => clearTimeout(timer.current);
  }, [index]);

  return {
    ref,
    /** Rows far below aren't drawn until the list is near them. */
    onScrollToIndexFailed({ averageItemLength }: { averageItemLength: number }) {
      ref.current?.scrollToOffset({ offset: averageItemLength * index, animated: false });
      timer.current = setTimeout(() => ref.current?.scrollToIndex({ index, animated: true }), NEXT_TRY_MS);
    },
  };
}
