import { moveToBin } from '@/lib/activities/requests';
import { useAction } from '@/lib/ui/useAction';

/** Asks the user first. The activity disappears from all lists when the service has confirmed. */
export function useMoveToBin(id: string, onMoved?: () => void) {
  return useAction(
    async () => {
      await moveToBin(id);
      onMoved?.();
    },
    {
      question: {
        title: 'Move Activity to Bin',
        message: 'This activity will move to Recently Deleted, where you can restore it for 7 days.',
        yes: 'Move to Bin',
        isDestructive: true,
      },
      failure: {
        title: 'Activity not deleted',
        message: 'Please check your connection and try again.',
      },
    },
  );
}
