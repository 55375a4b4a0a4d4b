import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, readPositiveId } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { dialog } from '@/platform/dialog';
import { type Conversation, loadConversation } from './inbox';

export const MAX_GROUP_NAME_LENGTH = 80;
/** Members of a group, not counting the user. */
export const MAX_OTHER_MEMBERS = 49;

/** `keys` belongs to the form. With it, a retry after a lost answer doesn't create a second group. */
export async function createGroup(name: string, memberIds: string[], keys: IdempotencyKeys): Promise<number> {
  const body = jsonBody({ name: name.trim(), memberIds });
  const reply = await fetchJsonAsUser('/messages/groups', await keys.add(body, body.body));
  const id = readPositiveId(asObject(reply).conversationId);
  if (!id) throw new Error('Scarrowden did not return the new conversation.');
  return id;
}

/** Loads a new conversation. If that fails, tells the user where to find it and resolves to null. */
export async function openCreatedConversation(id: number): Promise<Conversation | null> {
  const conversation = await loadConversation(String(id)).catch(() => null);
  if (!conversation) {
    void dialog.tell(
      'Conversation ready',
      'The conversation was created, but it could not be opened automatically. You can open it from Messages.',
    );
  }
  return conversation;
}
