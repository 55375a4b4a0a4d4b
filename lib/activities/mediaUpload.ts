import { asObject, asText, readNumber } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { appendFile } from '@/platform/formFile';
import type { FormFile } from '@/platform/formFile.types';
import type { EditedMedia } from './editing';
import { activityPath } from './requests';

const LIMIT_MS = 120_000;

/** Adds a photo or a video to an activity of one's own, and gives the service's reply. */
export async function sendMedia(activityId: string | number, file: FormFile): Promise<unknown> {
  const body = new FormData();
  await appendFile(body, 'file', file);
  return askAsUser(activityPath(String(activityId), '/photos'), {
    method: 'POST',
    body,
    timeoutMs: LIMIT_MS,
    // A sign-out in the middle of the photos would take the rest of the form along.
    redirectOnUnauthorized: false,
  });
}

/** The same for whoever goes on with what was added. */
export async function uploadMedia(activityId: string, file: FormFile) {
  const reply = asObject(await sendMedia(activityId, file));
  const [id, url] = [readNumber(reply.id) ?? 0, asText(reply.url)];
  if (!Number.isSafeInteger(id) || id < 1 || !url)
    throw new Error('Could not upload media. Please try again.');
  const media: EditedMedia = { id, url, caption: null, mediaType: asText(reply.mediaType) ?? file.type };
  return { media, updatedAt: asText(reply.updatedAt) };
}
