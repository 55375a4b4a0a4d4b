import { beforeEach, expect, test } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs as told } from '@/platform/dialog.node';
import { secureStore } from '@/platform/secureStore';
import {
  ALL_CONVERSATIONS,
  type Conversation,
  conversationEdits,
  createInbox,
  findConversation,
  respondToRequest,
  selectConversations,
} from './inbox';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
});

const row = (id: number, more: object = {}) => ({
  id,
  otherParticipants: [{ id: 4, name: 'Moira' }],
  lastMessage: { content: 'Hello' },
  ...more,
});

test('a conversation from a notification is found, tried again without signal, or said to be gone', async () => {
  let isOnline = false;
  const inbox = [row(7), row(8)];
  answerRequests(({ path }) => {
    if (!isOnline) {
      isOnline = true;
      noConnection();
    }
    const id = Number(new URLSearchParams(path.split('?')[1]).get('conversationId'));
    return { conversations: inbox.filter((each) => each.id === id) };
  });
  dialogAnswers.push('yes');
  expect((await findConversation('8'))?.id).toBe('8');
  expect(await findConversation('9')).toBeNull();
  expect(told.at(-1)).toContain('may have been removed');
});

test('an answered request becomes a chat or goes, and one that is there again is shown again', async () => {
  answerRequests(() => ({ conversations: [row(7, { isRequest: true })] }));
  const shown = (all: Conversation[]) => conversationEdits.apply(all, conversationEdits.store.getState());
  const request = (await findConversation('7'))!;
  const chats = { filter: 'chats', search: '' } as const;
  expect(selectConversations([request], { filter: 'requests', search: ' moi' })).toHaveLength(1);
  expect(selectConversations([request], chats)).toHaveLength(0);
  await respondToRequest(request, 'accept');
  expect(selectConversations(shown([request]), chats)).toHaveLength(1);
  // As if an earlier try had reached the service and only its answer was lost.
  answerRequests(({ method }) => (method === 'PATCH' ? 404 : { conversations: [row(7)] }));
  await respondToRequest(request, 'reject');
  expect(shown([request])).toEqual([]);
  expect(shown([(await findConversation('7'))!])).toHaveLength(1);
  expect(
    selectConversations([{ ...request, isRequest: false, lastMessage: null }], ALL_CONVERSATIONS),
  ).toEqual([]);
});

test('a request that is declined takes no later conversation with it', async () => {
  let kept = Array.from({ length: 32 }, (_, at) => row(at + 100));
  answerRequests(({ path, method }) => {
    if (method === 'PATCH') kept = kept.filter(({ id }) => !path.endsWith(`/${id}`));
    const page = Number(new URLSearchParams(path.split('?')[1]).get('page'));
    const pagination = { hasMore: kept.length > page * 30, nextPage: page + 1 };
    return { conversations: kept.slice(page * 30 - 30, page * 30), pagination };
  });
  const inbox = createInbox();
  await inbox.run('pull');
  await respondToRequest(inbox.store.getState().value!.items[0]!, 'reject');
  for (const _ of [1, 2]) await inbox.run('more');
  expect(inbox.store.getState().value!.items.map(({ id }) => Number(id))).toEqual(kept.map(({ id }) => id));
});
