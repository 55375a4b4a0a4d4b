import MessageCircle from 'lucide-react-native/icons/message-circle';
import SquarePen from 'lucide-react-native/icons/square-pen';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { PagedList } from '@/components/ui/PagedList';
import { PageHeader } from '@/components/ui/PageHeader';
import { SearchField } from '@/components/ui/SearchField';
import { Segments } from '@/components/ui/Segments';
import { TopoBackground } from '@/components/ui/TopoBackground';
import {
  type Conversation,
  type Inbox,
  type InboxChoice,
  type InboxFilter,
  selectConversations,
} from '@/lib/messages/inbox';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ConversationRow } from './ConversationRow';
import { NewConversationModal } from './NewConversationModal';
import { NewGroupChatModal } from './NewGroupChatModal';

const FILTERS = [
  { key: 'all', label: 'All', spoken: 'Show all conversations' },
  { key: 'chats', label: 'Chats', spoken: 'Show direct conversations' },
  { key: 'groups', label: 'Groups', spoken: 'Show group conversations' },
  { key: 'requests', label: 'Requests', spoken: 'Show message requests' },
] as const;

const START = 'Find walkers and start a conversation.';

type Sheet = 'chat' | 'group';

const EMPTY: Record<InboxFilter, { title: string; text: string; begins?: Sheet }> = {
  all: { title: 'No messages yet', text: START, begins: 'chat' },
  chats: { title: 'No chats yet', text: START, begins: 'chat' },
  groups: {
    title: 'No group chats yet',
    text: 'Create a group to plan and chat together.',
    begins: 'group',
  },
  requests: { title: 'No message requests', text: 'New message requests will appear here.' },
};

const NOT_LOADED = {
  message: 'Your conversations could not be loaded. Check your connection and try again.',
};

const BEGIN: Record<Sheet, string> = { chat: 'Start a conversation', group: 'Create a group' };
const NOTHING_FOUND: (typeof EMPTY)[InboxFilter] = { title: 'No results', text: 'Try a different search.' };

interface Props {
  inbox: Inbox;
  choice: InboxChoice;
  onChoose: (choice: InboxChoice) => void;
  /** Called when the user starts to create a conversation. */
  onNewConversation: () => void;
  onOpen: (conversation: Conversation) => void;
}

export function InboxView({ inbox, choice, onChoose, onNewConversation, onOpen }: Props) {
  const { filter, search } = choice;
  const [sheet, setSheet] = useState<Sheet | null>(null);
  const { begins, ...nothing } = search ? NOTHING_FOUND : EMPTY[filter];
  const start = (next: Sheet) => {
    onNewConversation();
    setSheet(next);
  };
  const begin = (conversation: Conversation | null) => {
    setSheet(null);
    if (conversation) onOpen(conversation);
    else void inbox.run('pull');
  };
  return (
    <>
      <TopoBackground />
      <PageHeader
        title="Messages"
        onBack={() => navigation.back('/')}
        actions={
          <>
            <IconButton Icon={Users} label="Create a group chat" onPress={() => start('group')} />
            <IconButton
              Icon={SquarePen}
              label="Start a new conversation"
              colour={colours.leaf}
              onPress={() => start('chat')}
            />
          </>
        }
      />
      <View style={styles.tools}>
        <SearchField
          label="Search conversations"
          placeholder="Search conversations…"
          clearLabel="Clear conversation search"
          text={search}
          onChangeText={(text) => onChoose({ ...choice, search: text })}
        />
        <Segments
          options={FILTERS}
          chosen={filter}
          onChoose={(key) => onChoose({ ...choice, filter: key })}
        />
      </View>
      <PagedList
        pages={inbox}
        select={(all) => selectConversations(all, choice)}
        row={(conversation) => (
          <ConversationRow conversation={conversation} onPress={() => onOpen(conversation)} />
        )}
        empty={{
          Icon: MessageCircle,
          ...nothing,
          button: begins && <Button label={BEGIN[begins]} onPress={() => start(begins)} />,
        }}
        loadingMore="Loading more conversations"
        searchingText={'Checking older conversations…\nLooking for a match in your earlier messages.'}
        failure={() => NOT_LOADED}
        style={styles.list}
      />
      <NewConversationModal visible={sheet === 'chat'} onClose={() => setSheet(null)} onCreated={begin} />
      <NewGroupChatModal visible={sheet === 'group'} onClose={() => setSheet(null)} onCreated={begin} />
    </>
  );
}

const styles = StyleSheet.create({
  tools: { gap: 10, padding: 12, paddingBottom: 4 },
  // Leaves room for the record button, which sticks out above the tab bar.
  list: { gap: 6, padding: 12, paddingBottom: 36 },
});
