import { useEffect, useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import type { ChatMessage } from '@/lib/messages/records';

const SETTLING_MS = 150;
const HIGHLIGHTED_MS = 1150;
const MEASURING_MS = 100;

/** Brings the message that a notification has led to into the middle, once, and marks it for a moment. */
export function useTargetMessage(messages: ChatMessage[], targetId: string | null) {
  const ref = useRef<FlatList<ChatMessage>>(null);
  const [phase, setPhase] = useState<'awaited' | 'shown' | 'done'>(targetId ? 'awaited' : 'done');
  const index = phase === 'done' ? -1 : messages.findIndex(({ id }) => id === targetId);
  const isThere = index >= 0;
  const scroll = (to: number) => ref.current?.scrollToIndex({ index: to, viewPosition: 0.5, animated: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: what comes later doesn't move the reader again.
  useEffect(() => {
    if (!isThere) return;
    setPhase('shown');
    const timers = [setTimeout(scroll, SETTLING_MS, index), setTimeout(setPhase, HIGHLIGHTED_MS, 'done')];
    return () => timers.forEach(clearTimeout);
  }, [isThere]);

  return {
    ref,
    highlightedId: phase === 'shown' ? targetId : null,
    onScrollToIndexFailed(info: { index: number; averageItemLength: number }) {
      ref.current?.scrollToOffset({ offset: info.averageItemLength * info.index, animated: false });
      setTimeout(scroll, MEASURING_MS, info.index);
    },
  };
}
