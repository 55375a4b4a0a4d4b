import { type Conversation, type RequestAnswer, respondToRequest } from '@/lib/messages/inbox';
import { useAction } from '@/lib/ui/useAction';

/** Accepts or declines a stranger's request; `running` tells which of the two is on its way. */
export function useRequestAnswer(conversation: Conversation, onAnswered?: (answer: RequestAnswer) => void) {
  const { run, busyWith } = useAction(
    async (answer: RequestAnswer) => {
      await respondToRequest(conversation, answer);
      onAnswered?.(answer);
    },
    { failure: { title: 'Request not updated', message: 'Please try again.' } },
  );
  return { run, running: busyWith?.[0] ?? null };
}
