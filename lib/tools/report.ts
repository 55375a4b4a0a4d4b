import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject } from '@/lib/api/read';
import { MAX_ACTIVITY_MEDIA_BYTES } from '@/lib/files/limits';
import type { ListedFile, PickedFiles } from '@/lib/files/pickedFiles';
import { uploadFile } from '@/lib/files/upload';
import { requestAsUser } from '@/lib/session/asUser';

export const MAX_DESCRIPTION_LENGTH = 5000;
const UPLOAD_TIMEOUT_MS = 60_000;

export const SCREENSHOTS = { max: 3, maxBytes: MAX_ACTIVITY_MEDIA_BYTES };
/** Each file's result is the URL that the service gave it. */
export type Screenshots = PickedFiles<string>;

export interface FeedbackReport {
  type: 'issue' | 'idea';
  description: string;
  /** The page or screen that the form was opened from. */
  pageUrl: string;
  /** ISO time. */
  openedAt: string;
}

/** Names the hill's page where there is one, otherwise the screen that opened the form. */
export const reportedPage = (pagePath: string, from: string) =>
  `scarrowdenapp://${/^\/fells\/[a-z\d-]+$/i.test(pagePath) ? pagePath.slice(1) : from || 'app'}`;

async function upload({ uri, name, type, keys }: ListedFile): Promise<string> {
  const file = { uri, name: name ?? `scarrowden-report-${Date.now()}.jpg`, type: type ?? 'image/jpeg' };
  const { url } = asObject(await uploadFile(webApi('/beta-feedback/upload'), file, keys, UPLOAD_TIMEOUT_MS));
  if (typeof url !== 'string') throw new Error('A screenshot could not be uploaded.');
  return url;
}

/** Uploads the screenshots that haven't been sent yet, then sends the report with them. Stops at the first failure. */
export const sendReport = (
  screenshots: Screenshots,
  { type, description, pageUrl, openedAt }: FeedbackReport,
  keys: IdempotencyKeys,
) =>
  screenshots.lockWhile(async () => {
    await screenshots.send(upload);
    const imageUrls = screenshots.store.getState().files.flatMap(({ result }) => result ?? []);
    const body = {
      type,
      description: description.trim() || null,
      imageUrls,
      pageUrl,
      openedAt,
      location: 'android app',
    };
    await requestAsUser(webApi('/beta-feedback'), await keys.add(jsonBody(body)));
    await screenshots.clear();
  });
