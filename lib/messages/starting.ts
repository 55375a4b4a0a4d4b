import { jsonBody } from '@/lib/api/client';
import { asObject, readPositiveId } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { dialog } from '@/platform/dialog';
import { askConversation, type Conversation } from './inbox';

export const MOST_GROUP_NAME_LETTERS = 80;
/** Besides the user. */
export const MOST_OTHERS = 49;

export async function createGroup(name: string, memberIds: string[]): Promise<number> {
  const reply = await askAsUser('/messages/groups', jsonBody({ name: name.trim(), memberIds }));
  const id = readPositiveId(asObject(reply).conversationId);
  if (!id) throw new Error('Scarrowden did not return the new conversation.');
  return id;
}

/** The conversation that has just been made. It exists, even when it can't be opened at once. */
export async function openCreated(id: number): Promise<Conversation | null> {
  const conversation = await askConversation(String(id)).catch(() => null);
  if (!conversation) {
    void dialog.tell(
      'Conversation ready',
      'The conversation was created, but it could not be opened automatically. You can open it from Messages.',
    );
  }
  return conversation;
}
