import { jsonBody } from '@/lib/api/client';
import { asObject, readPositiveId } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { dialog } from '@/platform/dialog';
import { askConversation, type Conversation } from './inbox';

export const MOST_GROUP_NAME_LETTERS = 80;
/** Besides the user. */
export const MOST_OTHERS = 49;

async function create(path: string, body: object, missing: string): Promise<string> {
  const id = readPositiveId(asObject(await askAsUser(path, jsonBody(body))).conversationId);
  if (id === null) throw new Error(missing);
  return String(id);
}

export const startConversation = (memberId: string) =>
  create('/messages', { targetUserId: memberId }, 'Scarrowden did not return the conversation.');

export const createGroup = (name: string, memberIds: string[]) =>
  create(
    '/messages/groups',
    { name: name.trim(), memberIds },
    'Scarrowden did not return the new conversation.',
  );

/** The conversation that has just been made. It exists, even when it can't be opened at once. */
export async function openCreated(id: string): Promise<Conversation | null> {
  const conversation = await askConversation(id).catch(() => null);
  if (!conversation) {
    void dialog.tell(
      'Conversation ready',
      'The conversation was created, but it could not be opened automatically. You can open it from Messages.',
    );
  }
  return conversation;
}
