import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import type { ForumAttachment } from './posts';

interface ShownAttachment {
  key: string;
  id: string | null;
  /** An absolute address that is safe to open. */
  url: string;
  /** The file's name, if it has one. */
  caption: string | null;
}

/** Picks the attachments of a post or reply that can be shown: photos and route files with a safe address. */
export function usableAttachments(attachments: ForumAttachment[]) {
  const safe = attachments.flatMap(({ id, url, type, name }, index) => {
    const whole = normaliseSafeHttpsUrl(url, WEB_BASE_URL);
    return whole ? [{ type, key: id ?? `${whole}-${index}`, id, url: whole, caption: name }] : [];
  });
  return {
    photos: safe.filter(({ type }) => type === 'image') as ShownAttachment[],
    routes: safe.filter(({ type }) => type === 'gpx') as ShownAttachment[],
  };
}
