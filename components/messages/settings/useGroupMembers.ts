import type { Question } from '@/lib/confirm';
import { loadGroupMembers, type MemberAction, runMemberAction } from '@/lib/messages/groups';
import type { Conversation } from '@/lib/messages/inbox';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';

function questionFor(action: MemberAction): Question | null {
  switch (action.kind) {
    case 'remove':
      return {
        title: `Remove ${action.member.name}?`,
        message: 'They will no longer be able to read or send messages in this group.',
        yes: 'Remove',
        isDestructive: true,
      };
    case 'leave':
      return {
        title: 'Leave this group?',
        message: 'You will stop receiving its messages and will need to be added again to return.',
        yes: 'Leave group',
        isDestructive: true,
      };
    case 'delete':
      return {
        title: 'Delete this group for everyone?',
        message: 'All messages and shared files in this group will be permanently deleted.',
        yes: 'Delete group',
        isDestructive: true,
      };
    default:
      return null;
  }
}

const FAILURES = {
  add: 'Member not added',
  remove: 'Member not removed',
  admin: 'Admin role not changed',
  leave: 'Could not leave group',
  delete: 'Group not deleted',
};

/** Loads the members of a group and runs actions on them. Loads nothing for a private chat. */
export function useGroupMembers({ id, isGroup }: Conversation, onGroupLeft: () => void) {
  const {
    value: people,
    error,
    reload,
  } = useLoad(id, async (signal) => (isGroup ? loadGroupMembers(id, signal) : null));
  const { run, busyWith } = useAction(
    async (action: MemberAction) => {
      await runMemberAction(id, action);
      if (action.kind === 'leave' || action.kind === 'delete') onGroupLeft();
      else reload();
    },
    {
      question: questionFor,
      failure: ({ kind }) => ({ title: FAILURES[kind], message: 'Please try again.' }),
    },
  );
  return { people: people ?? undefined, error, reload, running: busyWith?.[0] ?? null, run };
}

export type Group = ReturnType<typeof useGroupMembers>;
