import { jsonBody } from '@/lib/api/client';
import { readPositiveId } from '@/lib/api/read';
import { requestAsUser } from '@/lib/session/asUser';
import { conversationWith } from './conversationWith';

/** Posts the activity in the conversation with a walker, which shows it as a card. */
export async function sendToWalker(activityId: string, walkerId: string) {
  const sharedRouteId = readPositiveId(activityId);
  if (!sharedRouteId) throw new Error('This activity link is invalid. Close this screen and try again.');
  await requestAsUser(
    `/messages/${await conversationWith(walkerId)}`,
    jsonBody({ content: null, sharedRouteId }),
  );
}
