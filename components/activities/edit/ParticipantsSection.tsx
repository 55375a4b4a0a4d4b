import UserPlus from 'lucide-react-native/icons/user-plus';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { MemberRow } from '@/components/people/MemberRow';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import type { ActivityParticipant } from '@/lib/activities/editorSource';
import { removeParticipant } from '@/lib/activities/participants';
import { useAction } from '@/lib/ui/useAction';
import { InviteSheet } from './InviteSheet';

const STATES = new Map([
  ['accepted', 'Joined'],
  ['declined', 'Declined'],
]);

export function ParticipantsSection({ editor }: { editor: ActivityEditor }) {
  const participants = useStore(editor.store, (state) => state.participants);
  const [isInviting, setInviting] = useState(false);
  const remove = useAction(
    async ({ id }: ActivityParticipant) => {
      await removeParticipant(id);
      editor.setParticipants((all) => all.filter((one) => one.id !== id));
    },
    {
      question: ({ name }) => ({
        title: 'Remove participant',
        message: `Remove ${name} from this activity?`,
        yes: 'Remove',
        isDestructive: true,
      }),
      failure: { title: 'Participant not removed', message: 'Please try again.' },
    },
  );
  return (
    <Card
      title="Participants"
      action={
        <Button
          size="small"
          kind="outline"
          label="Add"
          spoken="Add participant"
          Icon={UserPlus}
          onPress={() => setInviting(true)}
          style={styles.add}
        />
      }
    >
      {participants.length === 0 && (
        <Text look="note">Invite another Scarrowden member to share this activity and its statistics.</Text>
      )}
      {participants.map((participant) => (
        <MemberRow
          key={participant.id}
          member={{ ...participant, location: null }}
          detail={STATES.get(participant.status) ?? 'Invitation pending'}
          end={
            <IconButton
              Icon={X}
              size={18}
              label={`Remove ${participant.name}`}
              disabled={remove.isBusy}
              onPress={() => remove.run(participant)}
            />
          }
        />
      ))}
      {isInviting && <InviteSheet editor={editor} onClose={() => setInviting(false)} />}
    </Card>
  );
}

const styles = StyleSheet.create({
  add: { alignSelf: 'center' },
});
