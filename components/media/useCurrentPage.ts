import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

const clampIndex = (index: number, count: number) => Math.max(0, Math.min(index, count - 1));

/**
 * Tracks which page of a horizontal list is in front. It uses the scroll offset, because browsers don't
 * report the end of a swipe.
 */
export function useCurrentPage<Item>(startIndex: number, count: number, width: number) {
  const list = useRef<FlatList<Item>>(null);
  const [asked, setIndex] = useState(startIndex);
  const index = clampIndex(asked, count);
  // The page that the list is scrolling to. Pages that it passes on the way don't count.
  const heading = useRef<number | null>(null);

  const stay = useEffectEvent(() => {
    list.current?.scrollToOffset({ offset: index * width, animated: false });
  });
  // Keep the page in place when the phone is rotated or the last page is deleted.
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what moves the pages.
  useEffect(stay, [width, count]);

  return {
    list,
    index,
    goTo(next: number) {
      heading.current = clampIndex(next, count);
      setIndex(heading.current);
      list.current?.scrollToOffset({ offset: heading.current * width, animated: true });
    },
    onTouchStart() {
      heading.current = null;
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      if (width <= 0) return;
      const page = clampIndex(Math.round(nativeEvent.contentOffset.x / width), count);
      if (heading.current !== null && heading.current !== page) return;
      heading.current = null;
      setIndex(page);
    },
  };
}
