import { jsonBody } from '@/lib/api/client';
import { asObject, readPositiveId } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';

/** The id of the conversation with another member. The service creates one if there is none yet. */
export async function findOrCreateConversation(
  memberId: string,
  missing = 'Conversation was not returned.',
): Promise<number> {
  const reply = await fetchJsonAsUser('/messages', jsonBody({ targetUserId: memberId }));
  const id = readPositiveId(asObject(reply).conversationId);
  if (!id) throw new Error(missing);
  return id;
}
