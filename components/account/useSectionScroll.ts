import { type RefObject, useEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native';
import { scrollThumb, sectionAt } from '@/lib/ui/sectionScrollbar';

const STAYS_MS = 700;

/** Tracks the scroll position of a list with sections, for a scrollbar that names the current section. */
export function useSectionScroll(list: RefObject<ScrollView | null>, keys: string[]) {
  const [height, setHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(0);
  const [offset, setOffset] = useState(0);
  const [isActive, setActive] = useState(false);
  const [tops, setTops] = useState<ReadonlyMap<string, number>>(new Map());
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(hiding.current), []);

  const activate = () => {
    clearTimeout(hiding.current);
    setActive(true);
  };
  const rest = () => {
    clearTimeout(hiding.current);
    hiding.current = setTimeout(setActive, STAYS_MS, false);
  };
  const thumb = scrollThumb({ height, contentHeight, offset });
  return {
    thumb,
    isActive,
    section: sectionAt(keys, tops, offset),
    activate,
    rest,
    /** Scrolls the list to where the finger is, measured from the top of the scrollbar. */
    dragTo(touchY: number) {
      if (!thumb) return;
      const target = thumb.offsetFor(touchY);
      list.current?.scrollTo({ y: target, animated: false });
      setOffset(target);
    },
    onAreaLayout: ({ nativeEvent }: LayoutChangeEvent) => setHeight(nativeEvent.layout.height),
    onSectionLayout: (key: string) => (event: LayoutChangeEvent) => {
      const { y } = event.nativeEvent.layout;
      setTops((before) => (before.get(key) === y ? before : new Map(before).set(key, y)));
    },
    listeners: {
      onContentSizeChange: (_: number, newHeight: number) => setContentHeight(newHeight),
      onScrollBeginDrag: activate,
      onMomentumScrollBegin: activate,
      onScrollEndDrag: rest,
      onMomentumScrollEnd: rest,
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
        setOffset(nativeEvent.contentOffset.y),
    },
  };
}

export type SectionScroll = ReturnType<typeof useSectionScroll>;
