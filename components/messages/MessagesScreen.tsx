import { useNavigation } from 'expo-router';
import { useRef, useState } from 'react';
import { useOneTimeParams } from '@/components/navigation/useOneTimeParams';
import { FontScaleLimit } from '@/components/ui/Text';
import { ALL_CONVERSATIONS, type Conversation, createInbox, findConversation } from '@/lib/messages/inbox';
import { useSession } from '@/lib/session/useSession';
import { ChatScreen } from './ChatScreen';
import { InboxView } from './InboxView';

interface OpenChat {
  conversation: Conversation;
  /** The message to scroll to when the chat opens. */
  targetMessageId: string | null;
}

/** The list of conversations, or the open conversation. */
export function MessagesScreen() {
  const session = useSession();
  const [inbox] = useState(createInbox);
  // The filter and the search text are kept while a chat is open.
  const [choice, setChoice] = useState(ALL_CONVERSATIONS);
  const [chat, setChat] = useState<OpenChat | null>(null);
  const screen = useNavigation();
  const openings = useRef(0);
  const begin = () => ++openings.current;

  function open(conversation: Conversation, targetMessageId: string | null = null) {
    begin();
    setChat({ conversation, targetMessageId });
  }

  useOneTimeParams(['conversationId', 'c', 'messageId', 'm'], async (message) => {
    const id = message.conversationId || message.c;
    if (!id) return;
    const opening = begin();
    // The user may have opened another chat while this one was loading. That chat stays open, because they
    // may be writing in it.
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
          currentUserId={session.userId}
          // A late call from this chat must not close a chat that was opened since.
          onBack={() => setChat((now) => (now?.conversation.id === chat.conversation.id ? null : now))}
        />
      ) : (
        <InboxView
          inbox={inbox}
          choice={choice}
          onChoose={setChoice}
          onNewConversation={begin}
          onOpen={open}
        />
      )}
    </FontScaleLimit>
  );
}
