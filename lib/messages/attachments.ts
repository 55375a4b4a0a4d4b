import { WEB_BASE_URL } from '@/lib/api/address';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { asObject, asText } from '@/lib/api/read';
import { localActivityMediaFileSize } from '@/lib/files/limits';
import { uploadFile } from '@/lib/files/upload';
import type { PickedPhoto } from '@/platform/photos.types';

const MAX_ATTACHMENT_BYTES = 26_214_400;
const UPLOAD_TIMEOUT_MS = 120_000;

export interface PendingChatAttachment {
  uri: string;
  name: string;
  /** MIME type. */
  type: string;
  /** Bytes, when known. */
  size?: number;
}

export interface SentMedia {
  mediaUrl: string;
  mediaType: string;
}

const PICTURE_ENDINGS: Record<string, string> = {
  'image/png': 'png',
  'image/webp': 'webp',
  'image/heic': 'heic',
  'image/heif': 'heic',
};

/** Turns a picked photo or video into an attachment. Some pickers give no name or type. */
export function pendingFileFromPickerAsset({
  uri,
  kind,
  type,
  name,
  size,
}: PickedPhoto): PendingChatAttachment {
  const isVideo = kind === 'video' || type?.startsWith('video/');
  const mimeType = type ?? (isVideo ? 'video/mp4' : 'image/jpeg');
  const given = isVideo
    ? `video_${Date.now()}.mp4`
    : `photo_${Date.now()}.${PICTURE_ENDINGS[mimeType] ?? 'jpg'}`;
  return { uri, name: name ?? given, type: mimeType, size };
}

/** A file of unknown size is let through. The service then decides. */
export const isSmallEnough = async ({ uri, size }: PendingChatAttachment) =>
  (await localActivityMediaFileSize(uri, size)) <= MAX_ATTACHMENT_BYTES;

/** Names an attachment by the file name in its URL. */
export function attachmentDisplayName(address: string, fallback = 'Attachment'): string {
  try {
    const { pathname } = new URL(address, `${WEB_BASE_URL}/`);
    return decodeURIComponent(pathname.slice(pathname.lastIndexOf('/') + 1)) || fallback;
  } catch {
    return fallback;
  }
}

function kindOf({ type, name }: PendingChatAttachment): string {
  const [family = ''] = type.split('/');
  if (family === 'image' || family === 'video') return family;
  return name.endsWith('.gpx') ? 'gpx' : 'file';
}

export async function uploadAttachment(
  attachment: PendingChatAttachment,
  keys: IdempotencyKeys,
): Promise<SentMedia> {
  const reply = asObject(await uploadFile('/messages/upload', attachment, keys, UPLOAD_TIMEOUT_MS));
  const url = asText(reply.url);
  if (!url || !normaliseSafeHttpsUrl(url, WEB_BASE_URL)) throw new Error('Could not upload the file.');
  return { mediaUrl: url, mediaType: asText(reply.mediaType) || kindOf(attachment) };
}
