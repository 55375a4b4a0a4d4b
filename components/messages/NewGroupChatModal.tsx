import Plus from 'lucide-react-native/icons/plus';
import UsersIcon from 'lucide-react-native/icons/users';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { MemberPicker } from '@/components/people/MemberPicker';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import type { MemberSummary } from '@/lib/api/members';
import type { Conversation } from '@/lib/messages/inbox';
import {
  createGroup,
  MAX_GROUP_NAME_LENGTH,
  MAX_OTHER_MEMBERS,
  openCreatedConversation,
} from '@/lib/messages/newConversation';
import { countWithNoun } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

interface Props {
  visible: boolean;
  onClose: () => void;
  /** Called with null if the group was created but couldn't be opened. */
  onCreated: (conversation: Conversation | null) => void;
}

/** Mounted anew at each opening, so that the form starts empty. */
export const NewGroupChatModal = ({ visible, ...props }: Props) => (visible ? <Sheet {...props} /> : null);

function Sheet({ onClose, onCreated }: Omit<Props, 'visible'>) {
  const [name, setName] = useState('');
  const [keys] = useState(createIdempotencyKeys);
  const [members, setMembers] = useState<MemberSummary[]>([]);
  const create = useAction(
    async () => {
      const ids = members.map(({ id }) => id);
      onCreated(await openCreatedConversation(await createGroup(name, ids, keys)));
    },
    {
      failure: { title: 'Could not create group', message: 'Please check your connection and try again.' },
    },
  );

  function add(member: MemberSummary) {
    if (members.length < MAX_OTHER_MEMBERS) return setMembers([...members, member]);
    void dialog.tell('Group is full', 'A Scarrowden group can contain up to 50 people, including you.');
  }

  const people = countWithNoun(members.length + 1, 'person', 'people');
  const isEmpty = members.length === 0;
  return (
    <BottomSheet
      visible
      title="New group chat"
      closeLabel="Close new group chat"
      isBusy={create.isBusy}
      staysOpenOnOutsideTap={!isEmpty}
      onClose={onClose}
      footer={
        <Button
          Icon={UsersIcon}
          label={
            create.isBusy
              ? 'Creating group…'
              : isEmpty
                ? 'Choose at least one person'
                : `Create group · ${people}`
          }
          spoken={isEmpty ? 'Choose at least one person' : `Create group with ${people}`}
          isBusy={create.isBusy}
          disabled={isEmpty || name.trim() === ''}
          onPress={create.run}
        />
      }
    >
      <TextField
        label="Group name"
        placeholder="Weekend walkers"
        autoFocus
        maxLength={MAX_GROUP_NAME_LENGTH}
        value={name}
        onChangeText={setName}
      />
      {!isEmpty && (
        <View style={styles.members}>
          {members.map((member) => (
            <Press
              key={member.id}
              aria-label={`Remove ${member.name} from group`}
              onPress={() => setMembers(members.filter(({ id }) => id !== member.id))}
              style={styles.member}
            >
              <Avatar image={member.image} name={member.name} size={27} />
              <Text numberOfLines={1} style={styles.name}>
                {member.name}
              </Text>
              <X size={15} color={colours.muted} />
            </Press>
          ))}
        </View>
      )}
      <Section isField title="Add people">
        <MemberPicker
          texts={{ label: 'Search people to add to group', none: 'No available walkers found.' }}
          without={members.map(({ id }) => id)}
          rowLabel={(member) => `Add ${member} to group`}
          rowEnd={() => <Plus size={20} color={colours.leaf} />}
          onPick={add}
        />
      </Section>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  members: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  member: {
    minHeight: 44,
    maxWidth: 200,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingLeft: 8,
    paddingRight: 12,
    borderRadius: 22,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  name: { flexShrink: 1, color: colours.text, fontSize: 14, fontWeight: '600' },
});
