import type { MemberSummary } from '@/lib/api/members';
import { blockMember } from '@/lib/community/memberBlocked';
import { useAction } from '@/lib/ui/useAction';

/** Blocks a member: asks the user first, and calls `onBlocked` once the service has confirmed. */
export const useBlock = ({ id, name }: Pick<MemberSummary, 'id' | 'name'>, onBlocked: () => void) =>
  useAction(
    async () => {
      await blockMember(id);
      onBlocked();
    },
    {
      question: {
        title: `Block ${name}?`,
        message:
          'You will no longer see each other’s profiles, activities, comments, messages, or notifications. You can unblock them later in Settings → Privacy.',
        yes: 'Block',
        isDestructive: true,
      },
      failure: { title: 'Could not block member', message: 'Please try again.' },
    },
  );
