import { useNavigation } from 'expo-router';
import { useRef, useState } from 'react';
import { useMessageParams } from '@/components/navigation/useMessageParams';
import { FontScaleLimit } from '@/components/ui/Text';
import { ALL_CONVERSATIONS, type Conversation, createInbox, findConversation } from '@/lib/messages/inbox';
import { useSession } from '@/lib/session/useSession';
import { ChatScreen } from './ChatScreen';
import { InboxView } from './InboxView';

interface OpenChat {
  conversation: Conversation;
  /** A message to open at. */
  targetId: string | null;
}

/** The conversations, or the one that is open. */
export function MessagesScreen() {
  const session = useSession();
  const [inbox] = useState(createInbox);
  // What is looked for stays while a chat is open.
  const [choice, setChoice] = useState(ALL_CONVERSATIONS);
  const [chat, setChat] = useState<OpenChat | null>(null);
  const screen = useNavigation();
  const openings = useRef(0);
  const begin = () => ++openings.current;

  function open(conversation: Conversation, targetId: string | null = null) {
    begin();
    setChat({ conversation, targetId });
  }

  useMessageParams(['conversationId', 'c', 'messageId', 'm'], async (message) => {
    const id = message.conversationId || message.c;
    if (!id) return;
    const opening = begin();
    // Another chat may have been opened while this one was looked for. It stays, since the user may be writing in it.
    const isWanted = () => opening === openings.current;
    const conversation = await findConversation(id, () => isWanted() && screen.isFocused());
    if (conversation && isWanted()) open(conversation, message.messageId || message.m || null);
  });

  return (
    <FontScaleLimit value={1.5}>
      {chat && session ? (
        <ChatScreen
          key={chat.conversation.id}
          {...chat}
          userId={session.userId}
          // Something that ends late must not close the chat that was opened since.
          onBack={() => setChat((now) => (now?.conversation.id === chat.conversation.id ? null : now))}
        />
      ) : (
        <InboxView inbox={inbox} choice={choice} onChoose={setChoice} onBegin={begin} onOpen={open} />
      )}
    </FontScaleLimit>
  );
}
