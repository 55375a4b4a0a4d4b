import Camera from 'lucide-react-native/icons/camera';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { chooseGroupPhoto, type GroupMembers, saveGroupName } from '@/lib/messages/groups';
import { type Conversation, conversationName } from '@/lib/messages/inbox';
import { MAX_GROUP_NAME_LENGTH } from '@/lib/messages/newConversation';
import { countWithNoun } from '@/lib/ui/format';
import { useAction } from '@/lib/ui/useAction';

interface Props {
  conversation: Conversation;
  /** Undefined until they are loaded. */
  people?: GroupMembers;
}

/** A group's picture and name, which its admins may change. */
export function GroupHeader({ conversation, people }: Props) {
  const { id, groupImage } = conversation;
  const name = conversationName(conversation);
  const [draft, setDraft] = useState(name);
  const rename = useAction((next: string) => saveGroupName(id, next), {
    failure: { title: 'Group name not changed', message: 'Please check your connection and try again.' },
  });
  const photo = useAction(() => chooseGroupPhoto(id), {
    failure: { title: 'Group photo not changed', message: 'Please choose another photo and try again.' },
  });
  const isBusy = rename.isBusy || photo.isBusy;
  const wanted = draft.trim();
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <Avatar image={groupImage} name={name} size={54} Icon={Users} />
        <View style={styles.texts}>
          <Text numberOfLines={1} look="heading">
            {name}
          </Text>
          <Text look="quiet">
            {people ? countWithNoun(people.members.length, 'member') : '— members'}
            {people?.isAdmin && ' · You are an admin'}
          </Text>
        </View>
        {people?.isAdmin && (
          <IconButton
            Icon={Camera}
            label="Change group photo"
            isBusy={photo.isBusy}
            disabled={isBusy}
            onPress={photo.run}
          />
        )}
      </View>
      {people?.isAdmin && (
        <View style={styles.row}>
          <View style={styles.texts}>
            <TextField
              label="Group name"
              hidesLabel
              placeholder="Group name"
              maxLength={MAX_GROUP_NAME_LENGTH}
              value={draft}
              onChangeText={setDraft}
              disabled={isBusy}
            />
          </View>
          <Button
            size="small"
            label="Save"
            spoken="Save group name"
            isBusy={rename.isBusy}
            disabled={isBusy || wanted === '' || wanted === name}
            onPress={() => rename.run(wanted)}
            style={styles.save}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  save: { alignSelf: 'center' },
});
