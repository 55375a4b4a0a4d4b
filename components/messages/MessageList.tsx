import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { Chat } from '@/lib/messages/chat';
import { attachmentOf } from '@/lib/messages/media';
import type { ChatMessage } from '@/lib/messages/records';
import { colours } from '@/lib/ui/theme';
import { FlatList } from '@/platform/flatList';
import { MessageRow } from './MessageRow';
import { useTargetMessage } from './useTargetMessage';

/** Within this distance of the end, the list follows new messages. */
const NEAR_END_PX = 72;

interface Props {
  chat: Chat;
  targetMessageId: string | null;
  currentUserId: string;
}

/** A conversation's messages, the newest at the bottom. */
export function MessageList({ chat, targetMessageId, currentUserId }: Props) {
  const { thread, isLoadingOlder, hasOlderFailed } = useStore(chat.store);
  const [viewedId, setViewedId] = useState<string | null>(null);
  // The list is inverted: it starts at the bottom, with the newest message.
  const messages = [...thread.messages].reverse();
  const { highlightedId, ...target } = useTargetMessage(messages, targetMessageId);
  if (messages.length === 0) return <NoMessages chat={chat} />;

  const photos = viewedId ? thread.messages.flatMap((message) => photoOf(message) ?? []) : [];
  const viewed = photos.findIndex(({ id }) => id === viewedId);
  return (
    <>
      <FlatList
        {...target}
        inverted
        data={messages}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <MessageRow
            message={item}
            olderTime={messages[index + 1]?.createdAt}
            isMine={item.senderId === currentUserId}
            isHighlighted={item.id === highlightedId}
            onOpenImage={setViewedId}
          />
        )}
        initialNumToRender={20}
        maxToRenderPerBatch={10}
        windowSize={9}
        onEndReached={chat.loadOlderMessages}
        onEndReachedThreshold={0.25}
        maintainVisibleContentPosition={{ minIndexForVisible: 0, autoscrollToTopThreshold: NEAR_END_PX }}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        ListFooterComponent={
          thread.olderCursor === null ? null : (
            <View style={styles.older}>
              {isLoadingOlder && <Spinner label="Loading older messages" />}
              {hasOlderFailed && (
                <Button
                  kind="quiet"
                  label="Try again"
                  spoken="Load older messages again"
                  onPress={chat.retryOlderMessages}
                />
              )}
            </View>
          )
        }
      />
      <ActivityPhotoViewer
        photos={photos}
        startIndex={viewed < 0 ? null : viewed}
        onClose={() => setViewedId(null)}
      />
    </>
  );
}

function photoOf(message: ChatMessage) {
  const media = attachmentOf(message);
  return media?.type === 'image' ? { id: media.id, url: media.url } : null;
}

function NoMessages({ chat }: { chat: Chat }) {
  const { status, message } = useStore(chat.store);
  if (status === 'loading') return <Spinner fills showsLabel label="Loading conversation…" />;
  return (
    <View style={styles.empty}>
      {status === 'error' ? (
        <LoadFailureState compact message={message} onRetry={chat.retryConversationLoad} />
      ) : (
        <>
          <Text style={styles.title}>No messages here yet</Text>
          <Text style={styles.text}>Start the conversation using the message box below.</Text>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 14, paddingVertical: 9 },
  // Always this high, so that the messages below don't jump.
  older: { height: 52 },
  empty: { flex: 1, justifyContent: 'center', gap: 6, padding: 24 },
  title: { color: colours.text, fontSize: 18, fontWeight: '700', textAlign: 'center' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
