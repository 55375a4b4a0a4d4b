import UserPlus from 'lucide-react-native/icons/user-plus';
import { useState } from 'react';
import { useStore } from 'zustand';
import { MemberPicker } from '@/components/people/MemberPicker';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Spinner } from '@/components/ui/Spinner';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { addParticipant } from '@/lib/activities/participants';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import type { MemberSummary } from '@/lib/api/members';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

interface Props {
  editor: ActivityEditor;
  onClose: () => void;
}

/** Invites people to an activity, several in a row if the user likes. Render it only while it is open. */
export function InviteSheet({ editor, onClose }: Props) {
  const participants = useStore(editor.store, (state) => state.participants);
  const [invitedId, setInvitedId] = useState<string | null>(null);
  const [keys] = useState(createIdempotencyKeys);
  const invite = useAction(
    async ({ id }: MemberSummary) => {
      setInvitedId(id);
      const added = await addParticipant(editor.id, id, keys);
      editor.setParticipants((all) => [...all.filter((one) => one.id !== added.id), added]);
    },
    { failure: { title: 'Participant not invited', message: 'Please try again.' } },
  );
  return (
    <BottomSheet
      visible
      title="Invite a participant"
      subtitle="They can accept or decline the activity invitation."
      closeLabel="Close participant search"
      onClose={onClose}
    >
      <MemberPicker
        path="/users/search?limit=12&q="
        texts={{
          label: 'Search Scarrowden members',
          placeholder: 'Search Scarrowden members',
          none: 'No available members found.',
          failure: 'People search unavailable',
        }}
        without={participants.map(({ userId }) => userId)}
        disabled={invite.isBusy}
        onPick={invite.run}
        rowLabel={(name) => `Invite ${name}`}
        rowEnd={({ id }) =>
          invite.isBusy && id === invitedId ? (
            <Spinner isIcon colour={colours.leaf} />
          ) : (
            <UserPlus size={19} color={colours.leaf} />
          )
        }
      />
    </BottomSheet>
  );
}
