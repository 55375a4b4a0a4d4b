import { jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import type { RequestKeys } from '@/lib/api/requestKey';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { askAsVisitor, requestAsUser } from '@/lib/session/asUser';
import type { ActivityCardItem } from './cardItem';
import { readPeople } from './people';

/** Of the service's paths that begin with an activity. */
export const activityPath = (id: string, rest = '') => `/activity/${encodeURIComponent(id)}${rest}`;

const MOST_LIKERS = 2000;
const POST = { method: 'POST', headers: { 'Content-Type': 'application/json' } };

/** The service turns a like around, whichever way it was. */
export const toggleLike = ({ id, isLiked, likeCount }: ActivityCardItem) =>
  activityEdits.make(id, { isLiked: !isLiked, likeCount: Math.max(0, likeCount + (isLiked ? -1 : 1)) }, () =>
    requestAsUser(activityPath(id, '/like'), POST),
  );

export const toggleSaved = ({ id, isSaved }: ActivityCardItem) =>
  activityEdits.make(id, { isSaved: !isSaved }, () => requestAsUser(activityPath(id, '/save'), POST));

export async function togglePrivate({ id, isPrivate }: ActivityCardItem) {
  await activityEdits.make(id, { isPrivate: !isPrivate }, () =>
    requestAsUser(activityPath(id), jsonBody({ isPrivate: !isPrivate }, 'PATCH')),
  );
  // Its page may lie below, and offers a public link.
  activityChanged.emit(id);
}

export const highlight = (id: string) => requestAsUser(activityPath(id, '/highlight'), { method: 'POST' });

/** It stays there for a week, and can be brought back. */
export async function moveToBin(id: string) {
  await requestAsUser(activityPath(id), { method: 'DELETE' });
  activityEdits.remove(id);
}

export async function askLikers(id: string, signal: AbortSignal) {
  const reply = await askAsVisitor(activityPath(id, '/likers'), { signal });
  return readPeople(asObject(reply).likers, MOST_LIKERS);
}

/** The service's reply, or null when it has nothing to say: the photo is gone either way. */
export async function deletePhoto(id: string, photoId: string): Promise<unknown> {
  const path = activityPath(id, `/photos/${encodeURIComponent(photoId)}`);
  return (await requestAsUser(path, { method: 'DELETE' })).json().catch(() => null);
}

export async function decideCompanion(
  id: string,
  suggestionId: string,
  action: 'accept' | 'dismiss',
  keys: RequestKeys,
) {
  const request = await keys.add(jsonBody({ action, suggestionId }), action);
  await requestAsUser(activityPath(id, '/companion-suggestions'), request);
}
