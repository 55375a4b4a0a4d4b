import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { requestAsUser } from '@/lib/session/asUser';
import { normaliseParticipants } from './editorSource';
import { activityPath } from './requests';

/** Invites a member, who can accept or decline. */
export async function invite(activityId: string, userId: string, keys: IdempotencyKeys) {
  const request = await keys.add(jsonBody({ userId }), userId);
  return requestAsUser(activityPath(activityId, '/participants'), request);
}

/** Like `invite`, but resolves to the new invitation. */
export async function addParticipant(activityId: string, userId: string, keys: IdempotencyKeys) {
  const [participant] = normaliseParticipants([await (await invite(activityId, userId, keys)).json()], 1);
  if (!participant) throw new Error('Invalid participant response');
  // If this person is removed and invited again, that must count as a new request.
  keys.renew();
  // The reply may lack the id. The member search needs it to leave out people who are already invited.
  return { ...participant, userId: participant.userId || userId };
}

export const removeParticipant = (id: number) =>
  requestAsUser(`/activity/participant/${id}`, { method: 'DELETE' });
