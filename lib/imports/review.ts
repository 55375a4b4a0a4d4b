import { activityMediaWindow, sortActivityMediaChronologically } from '@/lib/activities/media';
import { sendMedia } from '@/lib/activities/mediaUpload';
import { invite } from '@/lib/activities/participants';
import { type ActivityTypeKey, normalizeActivityType } from '@/lib/activityTypes';
import { jsonBody } from '@/lib/api/client';
import type { MemberSummary } from '@/lib/api/members';
import { createRequestKeys, tryTwice } from '@/lib/api/requestKey';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { MAX_ACTIVITY_MEDIA_BATCH } from '@/lib/files/limits';
import type { ListedFile, PickedFiles } from '@/lib/files/pickedFiles';
import { requestAsUser } from '@/lib/session/asUser';
import { photos } from '@/platform/photos';
import type { LibraryPhoto, MediaKind } from '@/platform/photos.types';
import type { ImportedActivity } from './imported';

/** What the walker makes of an imported activity. */
export interface ReviewDraft {
  name: string;
  activityType: ActivityTypeKey;
  journal: string;
  /** Null follows the account's own choice. */
  isPrivate: boolean | null;
  people: MemberSummary[];
}

export const draftOf = ({ name, activityType }: ImportedActivity): ReviewDraft => ({
  name,
  activityType: normalizeActivityType(activityType),
  journal: '',
  isPrivate: null,
  people: [],
});

export const REVIEW_MEDIA: readonly MediaKind[] = ['image', 'video'];

/** What was taken on the way, the first ones first. Null without leave to look. */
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
    most: MAX_ACTIVITY_MEDIA_BATCH,
    kinds: REVIEW_MEDIA,
  });
  return sortActivityMediaChronologically(found);
}

/** The phone's library tells no types, and its picker sometimes neither name nor type. */
function uploadFile(activityId: number, { uri, kind = 'image', name, type, keys }: ListedFile) {
  const [ending, usualType] = kind === 'video' ? ['mp4', 'video/mp4'] : ['jpg', 'image/jpeg'];
  const file = {
    uri,
    name: name ?? `activity-media-${Date.now()}.${ending}`,
    type: type ?? (name ? `${kind}/${name.slice(name.lastIndexOf('.') + 1)}` : usualType),
  };
  return tryTwice(() => sendMedia(activityId, file, keys));
}

const pathOf = (id: number) => `/activity/${id}`;

/** Saves the activity, then what belongs to it. Gives how many photos and invitations were lost on the way. */
export async function saveReviewed(
  { id, name: importedName }: ImportedActivity,
  draft: ReviewDraft,
  isPrivate: boolean,
  files: PickedFiles,
  /** What it says of the day already. */
  savedJournal = '',
) {
  const name = draft.name.trim() || importedName;
  const journal = draft.journal.trim();
  // Text that came over with the activity stays, one that was erased here goes.
  const description = journal || savedJournal ? journal : undefined;
  const { activityType, people } = draft;
  await files.hold(() =>
    requestAsUser(pathOf(id), jsonBody({ name, description, activityType, isPrivate }, 'PATCH')),
  );
  activityEdits.settle(String(id), {
    name,
    activityType,
    isPrivate,
    ...(description !== undefined && { description }),
  });
  const failedPhotos = await files.send((file) => uploadFile(id, file));
  const keys = createRequestKeys();
  const invitations = await Promise.allSettled(
    people.map((member) => tryTwice(() => invite(String(id), member.id, keys))),
  );
  activityChanged.emit(String(id));
  return {
    photos: failedPhotos.length,
    invitations: invitations.filter(({ status }) => status === 'rejected').length,
  };
}

const DELETED_AT_ONCE = 3;

const deleteOne = (id: number) =>
  requestAsUser(pathOf(id), { method: 'DELETE', redirectOnUnauthorized: false });

/** Moves the activities to the bin, together or else one by one. */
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
