import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';
import Navigation from 'lucide-react-native/icons/navigation';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Send from 'lucide-react-native/icons/send-horizontal';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { TextInput } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { type AttachmentSource, attachFrom } from '@/lib/messages/attachmentPicker';
import type { Chat } from '@/lib/messages/chat';
import type { Draft } from '@/lib/messages/draft';
import { type Conversation, conversationName } from '@/lib/messages/inbox';
import { createShareableRoutes, type ShareableRouteKind } from '@/lib/messages/routeLibrary';
import type { VoiceRecorder } from '@/lib/messages/voiceNote';
import { CHARCOAL, CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { dialog } from '@/platform/dialog';
import { AttachmentPreview } from './AttachmentPreview';
import { RoutePicker } from './RoutePicker';
import { VoiceButton } from './VoiceButton';

const MAX_LENGTH = 1000;

const SOURCES = [
  { source: 'camera', Icon: Camera, label: 'Take a photo or video' },
  { source: 'library', Icon: ImageIcon, label: 'Choose photo or video' },
  { source: 'files', Icon: Paperclip, label: 'Attach a file' },
] as const;

interface Props {
  conversation: Conversation;
  chat: Chat;
  draft: Draft;
  recorder: VoiceRecorder;
}

/** The field for writing a message, with buttons to attach a file or share a route. */
export function Composer({ conversation, chat, draft, recorder }: Props) {
  const { text, attachment, isSending } = useStore(draft.store);
  const [openSource, setOpenSource] = useState<AttachmentSource | null>(null);
  const [isChoosingRoute, setChoosingRoute] = useState(false);
  const [routes] = useState(createShareableRoutes);
  const [routeKind, setRouteKind] = useState<ShareableRouteKind>('completed');
  const name = conversationName(conversation);

  async function attach(source: AttachmentSource) {
    setOpenSource(source);
    await attachFrom(source, draft, conversation.id);
    setOpenSource(null);
  }

  async function send() {
    try {
      await draft.send(chat.sendMessage);
    } catch (error) {
      if (isCancelled(error)) return;
      void dialog.tell('Upload failed', apiErrorMessage(error, 'Could not upload the file.'));
    }
  }

  return (
    <View style={styles.composer}>
      <AttachmentPreview draft={draft} />
      <View style={styles.tools}>
        {SOURCES.map(({ source, Icon, label }) => (
          <IconButton
            key={source}
            Icon={Icon}
            label={label}
            isBusy={openSource === source}
            disabled={openSource !== null || isSending}
            onPress={() => attach(source)}
          />
        ))}
        <VoiceButton recorder={recorder} disabled={isSending} />
        <IconButton
          Icon={Navigation}
          label="Share a route"
          disabled={isSending}
          onPress={() => setChoosingRoute(true)}
        />
      </View>
      <View style={styles.row}>
        <TextInput
          multiline
          maxLength={MAX_LENGTH}
          value={text}
          onChangeText={draft.write}
          aria-label={`Message ${name}`}
          placeholder={`Message ${name}…`}
          style={styles.input}
        />
        <IconButton
          Icon={Send}
          label="Send message"
          colour={colours.white}
          isBusy={isSending}
          disabled={text.trim() === '' && !attachment}
          onPress={send}
          style={styles.send}
        />
      </View>
      {isChoosingRoute && (
        <RoutePicker
          chat={chat}
          routes={routes}
          routeKind={routeKind}
          onRouteKind={setRouteKind}
          onClose={() => setChoosingRoute(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  composer: {
    paddingHorizontal: 10,
    // Leaves room for the record button, which sticks out above the tab bar.
    paddingBottom: 24,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL,
  },
  tools: { flexDirection: 'row', gap: 4 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    maxHeight: 100,
    paddingHorizontal: 16,
    paddingVertical: 11,
    borderRadius: 22,
    fontSize: 16,
    lineHeight: 21,
    color: colours.text,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  send: { backgroundColor: colours.action },
});
