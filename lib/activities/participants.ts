import { jsonBody } from '@/lib/api/client';
import type { RequestKeys } from '@/lib/api/requestKey';
import { requestAsUser } from '@/lib/session/asUser';
import { normaliseParticipants } from './editorSource';
import { activityPath } from './requests';

/** Invites a member, who can accept or decline. */
export async function invite(activityId: string, userId: string, keys: RequestKeys) {
  const request = await keys.add(jsonBody({ userId }), userId);
  return requestAsUser(activityPath(activityId, '/participants'), request);
}

/** The same, and gives the invitation as the service has made it. */
export async function addParticipant(activityId: string, userId: string, keys: RequestKeys) {
  const [participant] = normaliseParticipants([await (await invite(activityId, userId, keys)).json()], 1);
  if (!participant) throw new Error('Invalid participant response');
  // Taken off the list, they may be invited again.
  keys.renew();
  // The search leaves out whoever is on the list, which takes their id: the reply may lack it.
  return { ...participant, userId: participant.userId || userId };
}

export const removeParticipant = (id: number) =>
  requestAsUser(`/activity/participant/${id}`, { method: 'DELETE' });
