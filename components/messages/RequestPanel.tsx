import Check from 'lucide-react-native/icons/check';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { type Conversation, conversationName, type RequestAnswer } from '@/lib/messages/inbox';
import { CHARCOAL_CARD } from '@/lib/ui/theme';
import { useRequestAnswer } from './useRequestAnswer';

interface Props {
  conversation: Conversation;
  onAnswered: (answer: RequestAnswer) => void;
}

/** Replaces the composer until the user has answered a stranger's message request. */
export function RequestPanel({ conversation, onAnswered }: Props) {
  const { run, running } = useRequestAnswer(conversation, onAnswered);
  return (
    <View style={styles.panel}>
      <Text look="title">{conversationName(conversation)} wants to message you</Text>
      <Text look="note">Accept to reply, or decline to remove the request.</Text>
      <View style={styles.buttons}>
        <Button
          kind="outline"
          Icon={X}
          label={running === 'reject' ? 'Declining…' : 'Decline'}
          spoken="Decline message request"
          disabled={running !== null}
          onPress={() => run('reject')}
          style={styles.button}
        />
        <Button
          Icon={Check}
          label={running === 'accept' ? 'Accepting…' : 'Accept'}
          spoken="Accept message request"
          disabled={running !== null}
          onPress={() => run('accept')}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Leaves room for the record button, which sticks out above the tab bar.
  panel: { gap: 6, padding: 16, paddingBottom: 30, backgroundColor: CHARCOAL_CARD },
  buttons: { flexDirection: 'row', gap: 10, marginTop: 8 },
  button: { flex: 1 },
});
