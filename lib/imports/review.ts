import { activityMediaWindow, sortActivityMediaChronologically } from '@/lib/activities/media';
import { invite } from '@/lib/activities/participants';
import { uploadPickedMedia } from '@/lib/activities/pickedMedia';
import { type ActivityTypeKey, normalizeActivityType } from '@/lib/activityTypes';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import type { MemberSummary } from '@/lib/api/members';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { MAX_ACTIVITY_MEDIA_BATCH } from '@/lib/files/limits';
import type { PickedFiles } from '@/lib/files/pickedFiles';
import { requestAsUser } from '@/lib/session/asUser';
import { photos } from '@/platform/photos';
import type { LibraryPhoto, MediaKind } from '@/platform/photos.types';
import type { ImportedActivity } from './imported';

/** What the user enters in the review of an imported activity. */
export interface ReviewDraft {
  name: string;
  activityType: ActivityTypeKey;
  journal: string;
  /** Null stands for the account's default. */
  isPrivate: boolean | null;
  people: MemberSummary[];
  /** The addresses of photos that were already added, so that they aren't suggested again. */
  addedPhotos: string[];
}

export const draftOf = ({ name, activityType }: ImportedActivity): ReviewDraft => ({
  name,
  activityType: normalizeActivityType(activityType),
  journal: '',
  isPrivate: null,
  people: [],
  addedPhotos: [],
});

export const REVIEW_MEDIA: readonly MediaKind[] = ['image', 'video'];

/** Photos and videos taken during the activity, oldest first. Null without permission to read the library. */
export async function loadMediaSuggestions({
  startTime,
  endTime,
}: ImportedActivity): Promise<LibraryPhoto[] | null> {
  if (!(await photos.permission(REVIEW_MEDIA))) return null;
  const span = activityMediaWindow(startTime, endTime);
  if (!span) return [];
  const found = await photos.takenBetween({
    from: span.createdAfter,
    to: span.createdBefore,
    max: MAX_ACTIVITY_MEDIA_BATCH,
    kinds: REVIEW_MEDIA,
  });
  return sortActivityMediaChronologically(found);
}

const pathOf = (id: number) => `/activity/${id}`;

/**
 * Saves the activity, then adds its photos and invitations. Resolves to how many of these failed, and to how many
 * photos will be uploaded later.
 */
export async function saveReviewed(
  { id, name: importedName }: ImportedActivity,
  draft: ReviewDraft,
  isPrivate: boolean,
  files: PickedFiles,
  /** The journal text that an earlier save in this review has stored. */
  savedJournal = '',
) {
  const name = draft.name.trim() || importedName;
  const journal = draft.journal.trim();
  // An empty journal keeps the imported description, but deletes one that was written in this review.
  const description = journal || savedJournal ? journal : undefined;
  const { activityType, people } = draft;
  await files.lockWhile(() =>
    requestAsUser(pathOf(id), jsonBody({ name, description, activityType, isPrivate }, 'PATCH')),
  );
  activityEdits.update(String(id), {
    name,
    activityType,
    isPrivate,
    ...(description !== undefined && { description }),
  });
  const { refusals, pendingCount } = await uploadPickedMedia(id, files);
  const keys = createIdempotencyKeys();
  const invitations = await Promise.allSettled(
    people.map((member) => retryOnce(() => invite(String(id), member.id, keys))),
  );
  activityChanged.emit(String(id));
  return {
    photos: refusals.length,
    pendingPhotos: pendingCount,
    invitations: invitations.filter(({ status }) => status === 'rejected').length,
  };
}

const DELETED_AT_ONCE = 3;

const deleteOne = (id: number) =>
  requestAsUser(pathOf(id), { method: 'DELETE', redirectOnUnauthorized: false });

/** Moves the activities to the bin, with one request or, if that fails, one by one. */
export async function doDiscardAll(ids: readonly number[]) {
  let gone = ids;
  try {
    await requestAsUser('/activity/batch-delete', jsonBody({ ids }));
  } catch {
    const results: PromiseSettledResult<unknown>[] = [];
    for (let at = 0; at < ids.length; at += DELETED_AT_ONCE) {
      results.push(...(await Promise.allSettled(ids.slice(at, at + DELETED_AT_ONCE).map(deleteOne))));
    }
    gone = ids.filter((_, at) => results[at]?.status === 'fulfilled');
  }
  activityEdits.remove(...gone.map(String));
  if (gone.length < ids.length) throw new Error('Please check your connection and try again.');
}
