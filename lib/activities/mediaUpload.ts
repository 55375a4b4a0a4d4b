import { asObject, asText, readPositiveId } from '@/lib/api/read';
import type { RequestKeys } from '@/lib/api/requestKey';
import { uploadFile } from '@/lib/files/upload';
import type { FormFile } from '@/platform/formFile.types';
import type { EditedMedia } from './editing';
import { activityPath } from './requests';

const LIMIT_MS = 120_000;

/** Adds a photo or a video to an activity of one's own, and gives the service's reply. */
export const sendMedia = (activityId: string | number, file: FormFile, keys: RequestKeys): Promise<unknown> =>
  uploadFile(activityPath(String(activityId), '/photos'), file, keys, LIMIT_MS, {
    // A sign-out in the middle of the photos would take the rest of the form along.
    redirectOnUnauthorized: false,
  });

/**
 * The same, and gives what was added. Null when the reply doesn't say: the file has arrived all the same, and mustn't
 * be sent again.
 */
export async function uploadMedia(
  activityId: string,
  file: FormFile,
  keys: RequestKeys,
): Promise<EditedMedia | null> {
  const reply = asObject(await sendMedia(activityId, file, keys));
  const [id, url] = [readPositiveId(reply.id), asText(reply.url)];
  if (!id || !url) return null;
  return { id, url, caption: null, mediaType: asText(reply.mediaType) ?? file.type };
}
