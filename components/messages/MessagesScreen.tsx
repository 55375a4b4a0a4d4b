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
  const openings = useRef(0);

  function open(conversation: Conversation, targetId: string | null = null) {
    openings.current += 1;
    setChat({ conversation, targetId });
  }

  useMessageParams(['conversationId', 'c', 'messageId', 'm'], async (message) => {
    const id = message.conversationId || message.c;
    if (!id) return;
    openings.current += 1;
    const opening = openings.current;
    const conversation = await findConversation(id);
    // Whoever has opened another chat while it was looked for may be writing there.
    if (conversation && opening === openings.current)
      open(conversation, message.messageId || message.m || null);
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
        <InboxView inbox={inbox} choice={choice} onChoose={setChoice} onOpen={open} />
      )}
    </FontScaleLimit>
  );
}
