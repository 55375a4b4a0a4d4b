import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, asText, readPositiveId } from '@/lib/api/read';
import { uploadFile } from '@/lib/files/upload';
import type { FormFile } from '@/platform/formFile.types';
import type { EditedMedia } from './editing';
import { activityPath } from './requests';

const LIMIT_MS = 120_000;

/** Adds a photo or a video to one of the user's own activities. Resolves to the service's reply. */
export const sendMedia = (
  activityId: string | number,
  file: FormFile,
  keys: IdempotencyKeys,
): Promise<unknown> =>
  uploadFile(activityPath(String(activityId), '/photos'), file, keys, LIMIT_MS, {
    // A refused token must not sign the user out between two photos. The rest of the form would be lost.
    redirectOnUnauthorized: false,
  });

/**
 * Like `sendMedia`, but resolves to the new item. Null means that the reply doesn't describe it. The file has
 * arrived all the same and must not be sent again.
 */
export async function uploadMedia(
  activityId: string,
  file: FormFile,
  keys: IdempotencyKeys,
): Promise<EditedMedia | null> {
  const reply = asObject(await sendMedia(activityId, file, keys));
  const [id, url] = [readPositiveId(reply.id), asText(reply.url)];
  if (!id || !url) return null;
  return { id, url, caption: null, mediaType: asText(reply.mediaType) ?? file.type };
}
