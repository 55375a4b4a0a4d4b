import { useEffect, useState } from 'react';
import { useScrollToRow } from '@/components/ui/useScrollToRow';
import type { ChatMessage } from '@/lib/messages/records';

const HIGHLIGHTED_MS = 1150;

/** Scrolls once to the message that a notification or link points to, and highlights it for a moment. */
export function useTargetMessage(messages: ChatMessage[], targetMessageId: string | null) {
  const [isMarked, setMarked] = useState(true);
  const index = targetMessageId ? messages.findIndex(({ id }) => id === targetMessageId) : -1;
  const isThere = index >= 0;
  useEffect(() => {
    if (!isThere) return;
    const timer = setTimeout(setMarked, HIGHLIGHTED_MS, false);
    return () => clearTimeout(timer);
  }, [isThere]);
  return {
    ...useScrollToRow<ChatMessage>(index, { viewPosition: 0.5, waitMs: 150 }),
    highlightedId: isMarked ? targetMessageId : null,
  };
}
