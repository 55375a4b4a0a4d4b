import { createStore } from 'zustand/vanilla';
import { WEB_ORIGIN } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { asObject, asText } from '@/lib/api/read';
import { uploadFile } from '@/lib/files/upload';
import { localActivityMediaFileSize } from '@/lib/imports/limits';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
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

interface SentMedia {
  mediaUrl: string;
  mediaType: string;
}

const PICTURE_ENDINGS: Record<string, string> = {
  'image/png': 'png',
  'image/webp': 'webp',
  'image/heic': 'heic',
  'image/heif': 'heic',
};

/** A photo or video as the chat sends it: pickers may leave its name and type out. */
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

/** Whether it may be sent. A size that can't be learned is for the service to judge. */
export const isSmallEnough = async ({ uri, size }: PendingChatAttachment) =>
  (await localActivityMediaFileSize(uri, size)) <= MAX_ATTACHMENT_BYTES;

/** What to call an attachment of which only the address is known. */
export function attachmentDisplayName(address: string, fallback = 'Attachment'): string {
  try {
    const { pathname } = new URL(address, `${WEB_ORIGIN}/`);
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

export async function uploadAttachment(attachment: PendingChatAttachment): Promise<SentMedia> {
  const reply = asObject(await uploadFile('/messages/upload', attachment, UPLOAD_TIMEOUT_MS));
  const url = asText(reply.url);
  if (!url || !normaliseSafeHttpsUrl(url, WEB_ORIGIN)) throw new Error('Could not upload the file.');
  return { mediaUrl: url, mediaType: asText(reply.mediaType) || kindOf(attachment) };
}

interface PendingState {
  attachment: PendingChatAttachment | null;
  /** It is on its way, so it can't be taken off. */
  isSending: boolean;
}

/** The one file that waits beside the text of a chat. Its copy is removed once nobody needs it. */
export function createPending() {
  const store = createStore<PendingState>(() => ({ attachment: null, isSending: false }));
  const { getState, setState } = store;
  let uploaded: { uri: string; media: SentMedia } | null = null;
  let isLeft = false;

  function put(attachment: PendingChatAttachment | null) {
    const before = getState().attachment;
    setState({ attachment });
    if (before && before.uri !== attachment?.uri) void deleteTemporaryCacheFile(before.uri);
  }

  const pending = {
    store,
    /** Takes the place of the one before, unless it is too large. */
    async set(attachment: PendingChatAttachment) {
      const isFitting = await isSmallEnough(attachment);
      if (isLeft || !isFitting) void deleteTemporaryCacheFile(attachment.uri);
      if (isLeft) return;
      if (isFitting) put(attachment);
      else void dialog.tell('Attachment too large', 'Choose a file that is 25 MB or smaller.');
    },
    remove() {
      if (!getState().isSending) put(null);
    },
    /** Uploads it and hands it on; what has arrived once isn't uploaded again. False when it wasn't taken. */
    async send(attachment: PendingChatAttachment, post: (media: SentMedia) => Promise<boolean>) {
      setState({ isSending: true });
      try {
        if (uploaded?.uri !== attachment.uri) {
          uploaded = { uri: attachment.uri, media: await uploadAttachment(attachment) };
        }
        const isTaken = await post(uploaded.media);
        if (isTaken && getState().attachment?.uri === attachment.uri) put(null);
        return isTaken;
      } finally {
        setState({ isSending: false });
        if (isLeft) put(null);
      }
    },
    open() {
      isLeft = false;
      return () => {
        isLeft = true;
        pending.remove();
      };
    },
  };
  return pending;
}

export type Pending = ReturnType<typeof createPending>;
