import { useState } from 'react';
import { type Conversation, type RequestAnswer, respondToRequest } from '@/lib/messages/inbox';
import { useAction } from '@/lib/ui/useAction';

/** Accepts or declines a stranger's request; `running` tells which of the two is on its way. */
export function useRequestAnswer(conversation: Conversation, onAnswered?: (answer: RequestAnswer) => void) {
  const [running, setRunning] = useState<RequestAnswer | null>(null);
  const { run } = useAction(
    async (answer: RequestAnswer) => {
      setRunning(answer);
      try {
        await respondToRequest(conversation, answer);
      } finally {
        setRunning(null);
      }
      onAnswered?.(answer);
    },
    { failure: { title: 'Request not updated', message: 'Please try again.' } },
  );
  return { run, running };
}
