import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject } from '@/lib/api/read';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { changeAsUser, createRequestQueue, fetchJsonAsVisitor, requestAsUser } from '@/lib/session/asUser';
import type { ActivityCardItem } from './cardItem';
import type { ActivityComment } from './comments';
import { readPeople } from './people';

/** The API path of an activity, or one below it such as "/activity/7/photos". */
export const activityPath = (id: string, rest = '') => `/activity/${encodeURIComponent(id)}${rest}`;

const MAX_LIKERS = 2000;
const POST = { method: 'POST', headers: { 'Content-Type': 'application/json' } };

// These requests toggle whatever state the service has. After a lost answer that may not be the state that
// the app shows, so the reply decides.

export async function toggleLike({ id, isLiked, likeCount }: ActivityCardItem) {
  const wished = { isLiked: !isLiked, likeCount: Math.max(0, likeCount + (isLiked ? -1 : 1)) };
  const reply = await activityEdits.updateOptimistically(id, wished, () =>
    changeAsUser(activityPath(id, '/like'), POST),
  );
  if (reply.isLiked === isLiked) activityEdits.update(id, { isLiked, likeCount });
}

export async function toggleSaved({ id, isSaved }: ActivityCardItem) {
  const reply = await activityEdits.updateOptimistically(id, { isSaved: !isSaved }, () =>
    changeAsUser(activityPath(id, '/save'), POST),
  );
  if (reply.isSaved === isSaved) activityEdits.update(id, { isSaved });
}

/** Resolves to whether the comment is liked now. A failed request leaves it as it was. */
export async function toggleCommentLike(activityId: string, { id, isLiked }: ActivityComment) {
  const request = changeAsUser(activityPath(activityId, '/comments'), jsonBody({ commentId: id }, 'PATCH'));
  const reply = await request.catch(() => ({ isLiked }));
  return reply.isLiked === isLiked ? isLiked : !isLiked;
}

const queues = new Map<string, ReturnType<typeof createRequestQueue>>();

/**
 * Sends the changes of one walk one after another. Otherwise an earlier "public" could arrive after a later "private".
 * The editor waits for them, too, before it loads. Each walk has a queue of its own.
 */
export function enqueueActivityChange<Result>(id: string, request: () => Promise<Result>): Promise<Result> {
  const enqueue = queues.get(id) ?? createRequestQueue();
  queues.set(id, enqueue);
  return enqueue(request);
}

export async function togglePrivate({ id, isPrivate }: ActivityCardItem) {
  const request = jsonBody({ isPrivate: !isPrivate }, 'PATCH');
  await activityEdits.updateOptimistically(id, { isPrivate: !isPrivate }, () =>
    enqueueActivityChange(id, () => requestAsUser(activityPath(id), request)),
  );
  // The activity's page may be open below this screen. It offers a public link, which must follow the change.
  activityChanged.emit(id);
}

export const highlight = (id: string) => requestAsUser(activityPath(id, '/highlight'), { method: 'POST' });

/** The activity stays in the bin for a week and can be restored. */
export async function moveToBin(id: string) {
  await requestAsUser(activityPath(id), { method: 'DELETE' });
  activityEdits.remove(id);
  // The activity's page may be open again by now. It should say that the activity is gone.
  activityChanged.emit(id);
}

export async function loadLikers(id: string, signal: AbortSignal) {
  const reply = await fetchJsonAsVisitor(activityPath(id, '/likers'), { signal });
  return readPeople(asObject(reply).likers, MAX_LIKERS);
}

export const deletePhoto = (id: string, photoId: string) =>
  changeAsUser(activityPath(id, `/photos/${encodeURIComponent(photoId)}`), { method: 'DELETE' });

export async function decideCompanion(
  id: string,
  suggestionId: string,
  action: 'accept' | 'dismiss',
  keys: IdempotencyKeys,
) {
  const request = await keys.add(jsonBody({ action, suggestionId }), action);
  await requestAsUser(activityPath(id, '/companion-suggestions'), request);
}
