import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MemberPicker } from '@/components/people/MemberPicker';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Section } from '@/components/ui/Section';
import { Spinner } from '@/components/ui/Spinner';
import type { MemberSummary } from '@/lib/api/members';
import { findOrCreateConversation } from '@/lib/messages/findOrCreateConversation';
import type { Conversation } from '@/lib/messages/inbox';
import { openCreatedConversation } from '@/lib/messages/newConversation';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

const NOT_RETURNED = 'Scarrowden did not return the conversation.';

interface Props {
  visible: boolean;
  onClose: () => void;
  /** Called with null if the conversation was created but couldn't be opened. */
  onCreated: (conversation: Conversation | null) => void;
}

/** Lets the user choose a person and opens a private conversation with them. */
export function NewConversationModal({ visible, onClose, onCreated }: Props) {
  const [startedId, setStartedId] = useState<string | null>(null);
  const startConversation = useAction(
    async ({ id }: MemberSummary) => {
      setStartedId(id);
      onCreated(await openCreatedConversation(await findOrCreateConversation(id, NOT_RETURNED)));
    },
    {
      failure: {
        title: 'Could not start conversation',
        message: 'Please check your connection and try again.',
      },
    },
  );
  return (
    <BottomSheet
      visible={visible}
      title="New conversation"
      closeLabel="Close new conversation"
      isBusy={startConversation.isBusy}
      onClose={onClose}
    >
      <View style={styles.people}>
        <Section isField title="Choose a person">
          <MemberPicker
            autoFocus
            texts={{
              label: 'Search for someone to message',
              ready: 'Choose someone to open a private conversation.',
            }}
            rowLabel={(name) => `Start conversation with ${name}`}
            rowEnd={({ id }) =>
              startConversation.isBusy && id === startedId ? (
                <Spinner isIcon colour={colours.leaf} />
              ) : (
                <MessageCircle size={19} color={colours.leaf} />
              )
            }
            onPick={startConversation.run}
          />
        </Section>
      </View>
    </BottomSheet>
  );
}

// Keeps the sheet's height while the search results change.
const styles = StyleSheet.create({ people: { minHeight: 360 } });
