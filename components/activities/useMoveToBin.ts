import { moveToBin } from '@/lib/activities/requests';
import { useAction } from '@/lib/ui/useAction';

interface Texts {
  title: string;
  message: string;
  failure: { title: string; message: string };
}

/** Asks the user first. The activity disappears from all lists when the service has confirmed. */
export const useMoveToBin = (id: string, { title, message, failure }: Texts, onMoved?: () => void) =>
  useAction(
    async () => {
      await moveToBin(id);
      onMoved?.();
    },
    { question: { title, message, yes: 'Move to Bin', isDestructive: true }, failure },
  );
