import { jsonBody } from '@/lib/api/client';
import { requestAsUser } from '@/lib/session/asUser';
import { normaliseParticipants } from './editorSource';
import { activityPath } from './requests';

/** Whoever is invited may accept or decline. */
export const invite = (activityId: string, userId: string) =>
  requestAsUser(activityPath(activityId, '/participants'), jsonBody({ userId }));

/** The same for whoever goes on with the invitation. */
export async function inviteParticipant(activityId: string, userId: string) {
  const [participant] = normaliseParticipants([await (await invite(activityId, userId)).json()], 1);
  if (!participant) throw new Error('Invalid participant response');
  // Whoever is on the list isn't offered again, also when the reply doesn't say who they are.
  return { ...participant, userId: participant.userId || userId };
}

export const removeParticipant = (id: number) =>
  requestAsUser(`/activity/participant/${id}`, { method: 'DELETE' });
