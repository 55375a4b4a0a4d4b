import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { readPositiveId } from '@/lib/api/read';
import { requestAsUser } from '@/lib/session/asUser';
import { findOrCreateConversation } from './findOrCreateConversation';

/** Shares an activity with a walker. It appears as a card in their conversation. */
export async function sendToUser(activityId: string, walkerId: string, keys: IdempotencyKeys) {
  const sharedRouteId = readPositiveId(activityId);
  if (!sharedRouteId) throw new Error('This activity link is invalid. Close this screen and try again.');
  const message = await keys.add(jsonBody({ content: null, sharedRouteId }), walkerId);
  await requestAsUser(`/messages/${await findOrCreateConversation(walkerId)}`, message);
}
