import { ApiError } from '@/lib/api/client';
import { asObject, type JsonObject, readPositiveId, readRecords } from '@/lib/api/read';
import { type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { activityChanged } from '@/lib/changes/activityEdits';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { normaliseActivityDetail } from './activityDetail';
import { normaliseActivityMedia } from './activityParts';
import { type EditedMedia, editFormOf } from './editing';
import { activityPath, enqueueActivityChange } from './requests';

/** Somebody who was invited to join an activity. */
const readParticipant = recordReader(
  {
    /** The invitation's id, not the person's. */
    id: readPositiveId,
    userId: (value) =>
      String(value ?? '')
        .trim()
        .slice(0, 300),
    name: trimmedText(500, 'Scarrowden member'),
    image: rawText(4096),
    /** Anything but "accepted" or "declined" means that the invitation is still open. */
    status: rawText(100, ''),
  },
  'id',
);

export type ActivityParticipant = Read<typeof readParticipant>;

/** Reads the participants among the first `max` entries of a list. */
export const normaliseParticipants = (list: unknown, max = 1000): ActivityParticipant[] =>
  readRecords(list, max, readParticipant);

/** Reads the reply to the request for an activity's photos and videos. */
export const readMedia = (reply: unknown): EditedMedia[] =>
  normaliseActivityMedia(asObject(reply).photos).flatMap(({ id: given, ...item }) => {
    const id = readPositiveId(given);
    return id ? { id, ...item } : [];
  });

async function loadEditable(id: string, signal: AbortSignal) {
  const ask = (rest = '') => fetchJsonAsUser(activityPath(id, rest), { signal });
  let reply: JsonObject;
  try {
    reply = asObject(await enqueueActivityChange(id, ask));
  } catch (error) {
    if (error instanceof ApiError && error.status === 403) return null;
    throw error;
  }
  const raw = asObject(reply.activity ?? reply);
  if (raw.isOwner !== true) return null;
  if (typeof raw.isPrivate !== 'boolean') throw new Error('Activity privacy was missing from the response');
  const activity = normaliseActivityDetail(raw);
  if (!activity) throw new Error('The activity response was invalid.');
  const [photos, participants] = await Promise.all([ask('/photos'), ask('/participants').catch(() => null)]);
  return {
    id,
    form: editFormOf(activity, readMedia(photos)),
    updatedAt: activity.updatedAt,
    hasGpx: activity.hasGpx,
    isPlan: !activity.completed,
    participants: normaliseParticipants(asObject(participants).participants),
  };
}

/** Everything that the editor starts with, or null if the user may not edit the activity. */
export async function loadEditableActivity(
  id: string,
  signal: AbortSignal,
): Promise<Awaited<ReturnType<typeof loadEditable>>> {
  let hasChanged = false;
  const stop = activityChanged.subscribe((changed) => {
    hasChanged ||= changed === id;
  });
  const loaded = await loadEditable(id, signal).finally(stop);
  // Load again if the activity has changed meanwhile, for example because a photo has arrived.
  return hasChanged ? loadEditableActivity(id, signal) : loaded;
}

export type EditableActivity = NonNullable<Awaited<ReturnType<typeof loadEditableActivity>>>;
