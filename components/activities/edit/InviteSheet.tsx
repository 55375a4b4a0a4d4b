import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { MemberPicker } from '@/components/people/MemberPicker';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { addParticipant } from '@/lib/activities/participants';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import type { MemberSummary } from '@/lib/api/members';
import { withOpacity } from '@/lib/ui/colour';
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
        path="/users/search?q={text}&limit=12"
        texts={{
          label: 'Search Scarrowden members',
          placeholder: 'Search Scarrowden members',
          button: 'Search for members',
          tooShort: undefined,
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
            <Text style={styles.invite}>Invite</Text>
          )
        }
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  invite: {
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 12,
    borderWidth: 1.5,
    borderColor: withOpacity(colours.leaf, 0.35),
    color: colours.leaf,
    fontSize: 14,
    fontWeight: '700',
  },
});
