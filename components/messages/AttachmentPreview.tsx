import Paperclip from 'lucide-react-native/icons/paperclip';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { IconTile } from '@/components/ui/IconTile';
import { Text } from '@/components/ui/Text';
import type { PendingChatAttachment } from '@/lib/messages/attachments';
import type { Draft } from '@/lib/messages/draft';
import { colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { VoiceNoteBubble } from './VoiceNoteBubble';

/** The attachment of the unsent message. It can't be removed while the message is being sent. */
export function AttachmentPreview({ draft }: { draft: Draft }) {
  const { attachment, isSending } = useStore(draft.store);
  if (!attachment) return null;
  return (
    <View style={styles.preview}>
      <Content attachment={attachment} />
      <IconButton Icon={X} label="Remove attachment" disabled={isSending} onPress={draft.detach} />
    </View>
  );
}

function Content({ attachment: { uri, type, name } }: { attachment: PendingChatAttachment }) {
  if (type.startsWith('image/')) return <Picture source={{ uri }} style={styles.picture} />;
  if (type.startsWith('audio/')) return <VoiceNoteBubble uri={uri} isPending />;
  return (
    <>
      <IconTile Icon={Paperclip} colour={colours.leaf} size={48} />
      <Text numberOfLines={2} style={styles.name}>
        {name}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  preview: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingTop: 10 },
  picture: { width: 72, height: 72, borderRadius: 14 },
  name: { flexShrink: 1, color: colours.text, fontSize: 15, fontWeight: '600' },
});
