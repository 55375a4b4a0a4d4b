import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

const clamp = (index: number, count: number) => Math.max(0, Math.min(index, count - 1));

/** Which page of a sideways list is in front. Browsers tell no end of a swipe, so the list's offset counts. */
export function usePosition<Item>(startIndex: number, count: number, width: number) {
  const list = useRef<FlatList<Item>>(null);
  const [asked, setIndex] = useState(startIndex);
  const index = clamp(asked, count);
  // While the list rolls to a page, the ones that it passes don't count.
  const heading = useRef<number | null>(null);

  const stay = useEffectEvent(() => {
    list.current?.scrollToOffset({ offset: index * width, animated: false });
  });
  // Also for a turned phone, and for a list that has lost its last page.
  // biome-ignore lint/correctness/useExhaustiveDependencies: what moves the pages.
  useEffect(stay, [width, count]);

  return {
    list,
    index,
    goTo(next: number) {
      heading.current = clamp(next, count);
      setIndex(heading.current);
      list.current?.scrollToOffset({ offset: heading.current * width, animated: true });
    },
    onTouchStart() {
      heading.current = null;
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      if (width <= 0) return;
      const page = clamp(Math.round(nativeEvent.contentOffset.x / width), count);
      if (heading.current !== null && heading.current !== page) return;
      heading.current = null;
      setIndex(page);
    },
  };
}
