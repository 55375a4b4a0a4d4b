import { type Conversation, type RequestAnswer, respondToRequest } from '@/lib/messages/inbox';
import { useAction } from '@/lib/ui/useAction';

/** Accepts or declines a stranger's message request. `running` is the answer that is being sent, or null. */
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
