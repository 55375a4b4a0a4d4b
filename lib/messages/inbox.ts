import { ApiError, apiErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { confirm } from '@/lib/confirm';
import { messagesRead } from '@/lib/notifications/badge';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { createPages } from '@/lib/ui/pages';
import { dialog } from '@/platform/dialog';
import { type ConversationSummary, normaliseConversationSummaries } from './records';

/** A conversation with its id as a string, as links and chats use it. */
export type Conversation = Omit<ConversationSummary, 'id'> & { id: string };

/** The name shown for a conversation: the group's name, or the other person's name in a private chat. */
export const conversationName = ({ isGroup, name, otherParticipants }: Conversation): string =>
  isGroup ? name || 'Group' : (otherParticipants[0]?.name ?? 'Walker');

const PAGE_SIZE = 30;
const MAX_CONVERSATIONS = 2000;

const listed = (conversations: ConversationSummary[]): Conversation[] =>
  conversations.map((each) => ({ ...each, id: String(each.id) }));

/** Changes that all views show at once: answered requests, new names, conversations the user has left. */
export const conversationEdits = createEdits<Omit<Conversation, 'id'>>();

export const createInbox = () =>
  createPages<Conversation>({
    edits: conversationEdits,
    pageSize: PAGE_SIZE,
    max: MAX_CONVERSATIONS,
    // A chat or another phone may have changed the list since the last visit.
    reloadOnFocus: () => true,
    retries: 'always',
    async load(page, signal) {
      const reply = asObject(await fetchJsonAsUser(`/messages?page=${page}&limit=${PAGE_SIZE}`, { signal }));
      const { hasMore, nextPage } = asObject(reply.pagination);
      return {
        items: listed(normaliseConversationSummaries(reply.conversations)),
        nextPage: hasMore === true && Number.isInteger(nextPage) ? Number(nextPage) : null,
      };
    },
  });

export type Inbox = ReturnType<typeof createInbox>;

/** Loads the conversation with this id. Resolves to null if it doesn't exist for this user. */
export async function loadConversation(id: string): Promise<Conversation | null> {
  const receive = conversationEdits.startLoad();
  const reply = asObject(
    await fetchJsonAsUser(`/messages?conversationId=${encodeURIComponent(id)}&limit=10`),
  );
  const found = listed(normaliseConversationSummaries(reply.conversations, 10)).find(
    (each) => each.id === id,
  );
  if (found) receive([found]);
  return found ?? null;
}

/**
 * Loads the conversation that a notification or link leads to. Tells the user if the conversation is gone,
 * and lets them try again if the request fails. Neither dialog appears once `isAwaited` returns false.
 */
export async function findConversation(id: string, isAwaited = () => true): Promise<Conversation | null> {
  try {
    const found = await loadConversation(id);
    if (found) return found;
  } catch (error) {
    const isGone = error instanceof ApiError && error.status === 404;
    if (!isGone && isAwaited()) {
      const message = apiErrorMessage(error, 'Please check your connection and try again.');
      const isAgain = await confirm({ title: 'Conversation not opened', message, yes: 'Try again' });
      return isAgain ? findConversation(id, isAwaited) : null;
    }
  }
  if (isAwaited()) {
    void dialog.tell(
      'Conversation unavailable',
      'This conversation may have been removed or is no longer available.',
    );
  }
  return null;
}

export type RequestAnswer = 'accept' | 'reject';

export async function respondToRequest({ id }: Conversation, action: RequestAnswer) {
  const request = { ...jsonBody({ action }, 'PATCH'), deletes: action === 'reject' };
  await requestAsUser(`/messages/${id}`, request);
  if (action === 'accept') return conversationEdits.update(id, { status: 'active', isRequest: false });
  conversationEdits.remove(id);
  messagesRead.emit();
}

export type InboxFilter = 'all' | 'chats' | 'groups' | 'requests';

const BELONGS: Record<InboxFilter, (conversation: Conversation) => boolean> = {
  all: () => true,
  chats: ({ isGroup, isRequest }) => !isGroup && !isRequest,
  groups: ({ isGroup }) => isGroup,
  requests: ({ isRequest }) => isRequest,
};

export interface InboxChoice {
  filter: InboxFilter;
  /** What the user has typed into the search field: part of a name. */
  search: string;
}

export const ALL_CONVERSATIONS: InboxChoice = { filter: 'all', search: '' };

/** Picks the conversations that match. Private chats without any messages are left out. */
export function selectConversations(all: Conversation[], { filter, search }: InboxChoice): Conversation[] {
  const wanted = search.trim().toLowerCase();
  return all.filter(
    (each) =>
      (each.isGroup || each.isRequest || each.lastMessage) &&
      BELONGS[filter](each) &&
      conversationName(each).toLowerCase().includes(wanted),
  );
}
