import { useEffect, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { takeInterruptedPick } from '@/lib/messages/attachmentPicker';
import { createChat } from '@/lib/messages/chat';
import { draftOf } from '@/lib/messages/draft';
import { type Conversation, conversationEdits } from '@/lib/messages/inbox';
import { createVoiceRecorder } from '@/lib/messages/voiceNote';
import { messagesRead } from '@/lib/notifications/badge';
import { useItemsWithEdits } from '@/lib/ui/useLoad';
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { useBackKey } from '@/platform/backKey';
import { dialog } from '@/platform/dialog';
import { useFocusEffect } from '@/platform/screenFocus';
import { ChatHeader } from './ChatHeader';
import { Composer } from './Composer';
import { MessageList } from './MessageList';
import { RequestPanel } from './RequestPanel';
import { ChatSettingsPanel } from './settings/ChatSettingsPanel';

interface Props {
  conversation: Conversation;
  /** The message to scroll to when the chat opens. */
  targetMessageId: string | null;
  currentUserId: string;
  onBack: () => void;
}

/** One conversation. Give each conversation its own `key`, so that no state carries over to the next one. */
export function ChatScreen({ targetMessageId, currentUserId, onBack, ...props }: Props) {
  const [edited] = useItemsWithEdits(conversationEdits, [props.conversation]);
  const conversation = edited ?? props.conversation;
  const { id } = conversation;
  const [settings, setSettings] = useState<'closed' | 'open' | 'hidden'>('closed');

  function markConversationUnavailable() {
    conversationEdits.remove(id);
    onBack();
    void dialog.tell(
      'Conversation unavailable',
      'This conversation is no longer available and has been removed from this inbox.',
    );
  }

  const [draft] = useState(() => draftOf(id));
  const [recorder] = useState(() => createVoiceRecorder(draft.attach));
  // A new target message loads the messages again, but keeps the draft.
  const chat = useValueForKey(targetMessageId ?? '', () =>
    createChat({
      conversationId: id,
      targetMessageId,
      onUnavailable: markConversationUnavailable,
      keys: draft.keys,
    }),
  );

  useEffect(() => chat.open(), [chat]);
  // The service counts messages as read once they are loaded here. The badge must follow while the chat is
  // still open, because people often leave the app from there.
  const lastRead = useStore(
    chat.store,
    ({ thread }) => thread.messages.findLast(({ senderId }) => senderId !== currentUserId)?.id,
  );
  useEffect(() => {
    if (lastRead) messagesRead.emit();
  }, [lastRead]);
  // Without signal, the badge may not have followed.
  useEffect(() => () => messagesRead.emit(), []);
  useEffect(() => void takeInterruptedPick(), []);
  useFocusEffect(chat.markOnScreen);
  useFocusEffect(recorder.markOnScreen);
  useBackKey(() => {
    onBack();
    return true;
  });

  const { isGroup, status, createdById } = conversation;
  const isRequest = !isGroup && status === 'request' && createdById !== currentUserId;
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <TopoBackground />
      <ChatHeader
        conversation={conversation}
        isRequest={isRequest}
        onBack={onBack}
        onSettings={() => setSettings('open')}
      />
      <View style={styles.list}>
        <MessageList
          key={targetMessageId}
          chat={chat}
          targetMessageId={targetMessageId}
          currentUserId={currentUserId}
        />
      </View>
      {isRequest ? (
        <RequestPanel
          conversation={conversation}
          onAnswered={(answer) => (answer === 'accept' ? void chat.refresh() : onBack())}
        />
      ) : (
        <Composer conversation={conversation} chat={chat} draft={draft} recorder={recorder} />
      )}
      {settings !== 'closed' && (
        <ChatSettingsPanel
          visible={settings === 'open'}
          conversation={conversation}
          chat={chat}
          currentUserId={currentUserId}
          onClose={() => setSettings('closed')}
          onHide={() => setSettings('hidden')}
          onLeft={onBack}
        />
      )}
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  list: { flex: 1 },
});
