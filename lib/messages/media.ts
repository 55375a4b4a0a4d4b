import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { attachmentDisplayName } from './attachments';
import type { ChatMessage } from './records';

export interface SharedMedia {
  id: string;
  /** An absolute address that is safe to open. */
  url: string;
  type: string | null;
  name: string;
}

/** Returns a message's attachment, or null if there is none or its address isn't safe to open. */
export function attachmentOf({ id, mediaUrl, mediaType }: ChatMessage): SharedMedia | null {
  const url = mediaUrl && normaliseSafeHttpsUrl(mediaUrl, WEB_BASE_URL);
  return url ? { id, url, type: mediaType, name: attachmentDisplayName(url) } : null;
}

const isGpx = ({ type, name }: SharedMedia) => type === 'gpx' || /\.gpx$/i.test(name);

/** Sorts the attachments of the loaded messages by kind. */
export function sharedContent(messages: ChatMessage[]) {
  const all = messages.flatMap((message) => attachmentOf(message) ?? []);
  return {
    media: all.filter(({ type }) => type === 'image' || type === 'video'),
    files: all.filter((media) => media.type === 'audio' || (media.type === 'file' && !isGpx(media))),
    gpx: all.filter(isGpx),
  };
}

/** Opens an attachment in another app. Shows the given alert if the phone can't open it. */
export const openAttachment = ({ url }: SharedMedia, failure: { title: string; message: string }) =>
  links.open(url).catch(() => void dialog.tell(failure.title, failure.message));
