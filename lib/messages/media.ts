import { WEB_ORIGIN } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { attachmentDisplayName } from './attachments';
import type { ChatMessage } from './records';

export interface SharedMedia {
  id: string;
  /** Whole and safe. */
  url: string;
  type: string | null;
  name: string;
}

/** The attachment of a message, when it has one that may be opened. */
export function mediaOf({ id, mediaUrl, mediaType }: ChatMessage): SharedMedia | null {
  const url = mediaUrl && normaliseSafeHttpsUrl(mediaUrl, WEB_ORIGIN);
  return url ? { id, url, type: mediaType, name: attachmentDisplayName(url) } : null;
}

const isGpx = ({ type, name }: SharedMedia) => type === 'gpx' || /\.gpx$/i.test(name);

/** What the loaded messages have brought, by kind. */
export function sharedContent(messages: ChatMessage[]) {
  const all = messages.flatMap((message) => mediaOf(message) ?? []);
  return {
    media: all.filter(({ type }) => type === 'image' || type === 'video'),
    files: all.filter((media) => media.type === 'audio' || (media.type === 'file' && !isGpx(media))),
    gpx: all.filter(isGpx),
  };
}

/** Hands an attachment to the app that the phone opens it with; tells the user when there is none. */
export const openAttachment = ({ url }: SharedMedia, failure: { title: string; message: string }) =>
  links.open(url).catch(() => void dialog.tell(failure.title, failure.message));
