import { useState } from 'react';
import { useMessageParams } from '@/components/navigation/useMessageParams';
import { FontScaleLimit } from '@/components/ui/Text';
import { type Conversation, createInbox, findConversation } from '@/lib/messages/inbox';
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
  const [chat, setChat] = useState<OpenChat | null>(null);

  useMessageParams(['conversationId', 'c', 'messageId', 'm'], async (message) => {
    const id = message.conversationId || message.c;
    const conversation = id ? await findConversation(id) : null;
    if (conversation) setChat({ conversation, targetId: message.messageId || message.m || null });
  });

  return (
    <FontScaleLimit value={1.5}>
      {chat && session ? (
        <ChatScreen
          key={`${chat.conversation.id} ${chat.targetId}`}
          {...chat}
          userId={session.userId}
          // Something that ends late must not close the chat that was opened since.
          onBack={() => setChat((now) => (now === chat ? null : now))}
        />
      ) : (
        <InboxView inbox={inbox} onOpen={(conversation) => setChat({ conversation, targetId: null })} />
      )}
    </FontScaleLimit>
  );
}
