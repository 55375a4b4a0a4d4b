import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, asText, readPositiveId } from '@/lib/api/read';
import { uploadFile } from '@/lib/files/upload';
import { createSignal } from '@/lib/signal';
import type { FormFile } from '@/platform/formFile.types';
import type { EditedMedia } from './editing';
import { activityPath } from './requests';

const LIMIT_MS = 120_000;

/** Emits when a photo or a video has been added to an activity. */
export const mediaUploaded = createSignal<[activityId: string, item: EditedMedia]>();

/**
 * Adds a photo or a video to one of the user's own activities. Resolves to the new item, or to null if the reply
 * doesn't describe it. The file has arrived all the same and must not be sent again.
 */
export async function uploadMedia(
  activityId: string,
  file: FormFile,
  keys: IdempotencyKeys,
): Promise<EditedMedia | null> {
  const path = activityPath(activityId, '/photos');
  // A refused token must not sign the user out between two photos. The rest of the form would be lost.
  const options = { redirectOnUnauthorized: false };
  const reply = asObject(await uploadFile(path, file, keys, LIMIT_MS, options));
  const [id, url] = [readPositiveId(reply.id), asText(reply.url)];
  if (!id || !url) return null;
  return { id, url, caption: null, mediaType: asText(reply.mediaType) ?? file.type };
}
