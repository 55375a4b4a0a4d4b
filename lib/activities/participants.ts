import { jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import { readParticipant } from './editorSource';
import { activityPath } from './requests';

/** Whoever is invited may accept or decline. */
export async function inviteParticipant(activityId: string, userId: string) {
  const path = activityPath(activityId, '/participants');
  const participant = readParticipant(asObject(await askAsUser(path, jsonBody({ userId }))));
  if (!participant) throw new Error('Invalid participant response');
  return participant;
}

export const removeParticipant = (id: number) =>
  requestAsUser(`/activity/participant/${id}`, { method: 'DELETE' });
