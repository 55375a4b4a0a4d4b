import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import Settings from 'lucide-react-native/icons/settings';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { type Conversation, conversationName } from '@/lib/messages/inbox';
import { CHARCOAL, CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ConversationPicture } from './ConversationRow';

interface Props {
  conversation: Conversation;
  /** A message request that the user hasn't answered yet. */
  isRequest: boolean;
  onBack: () => void;
  onSettings: () => void;
}

export function ChatHeader({ conversation, isRequest, onBack, onSettings }: Props) {
  const { top } = useSafeAreaInsets();
  const { isGroup, otherParticipants } = conversation;
  const name = conversationName(conversation);
  const partnerId = isGroup ? undefined : otherParticipants[0]?.id;
  const members = isGroup && otherParticipants.length > 0 ? `${otherParticipants.length + 1} members` : null;
  const line = members ?? (isRequest ? 'Message request' : 'Away');
  return (
    <View style={[styles.bar, { paddingTop: top + 6 }]}>
      <IconButton Icon={ArrowLeft} label="Back to messages" colour={colours.soft} onPress={onBack} />
      <ConversationPicture conversation={conversation} size={40} />
      <View style={styles.texts}>
        <Text role="heading" numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text look="small">{line}</Text>
      </View>
      {partnerId && (
        <Button
          kind="quiet"
          size="small"
          label="Profile"
          spoken={`View ${name}'s profile`}
          onPress={() => navigation.push(`/profile/${encodeURIComponent(partnerId)}`)}
          style={styles.profile}
        />
      )}
      <IconButton Icon={Settings} label="Conversation settings" onPress={onSettings} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 6,
    paddingBottom: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL,
  },
  texts: { flex: 1, marginLeft: 4 },
  name: { color: colours.text, fontSize: 17, fontWeight: '800' },
  // Kept narrow, to leave more room for the name.
  profile: { marginRight: -8, paddingHorizontal: 2 },
});
