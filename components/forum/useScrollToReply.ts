import { useEffect, useRef, useState } from 'react';
import type { ScrollView, View } from 'react-native';

const HEAD_ROOM_PX = 88;
const SETTLING_MS = 120;

/** Scrolls to the reply that a notification points to, each time the replies have been loaded. */
export function useScrollToReply(replies: unknown) {
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const [target, setTarget] = useState<View | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the target moves when the other replies change.
  useEffect(() => {
    if (!target) return;
    const timer = setTimeout(() => {
      if (!content.current) return;
      target.measureLayout(content.current, (_x, y) =>
        scroll.current?.scrollTo({ y: Math.max(0, y - HEAD_ROOM_PX), animated: true }),
      );
    }, SETTLING_MS);
    return () => clearTimeout(timer);
  }, [target, replies]);
  return { scroll, content, target: setTarget };
}
