import { WEB_ORIGIN } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import type { ForumAttachment } from './posts';

interface ShownAttachment {
  key: string;
  id: string | null;
  /** Whole and safe. */
  url: string;
  /** What it is called, when it has a name. */
  caption: string | null;
}

/** The photos and route files among a post's or reply's attachments that can be shown. */
export function usableAttachments(attachments: ForumAttachment[]) {
  const safe = attachments.flatMap(({ id, url, type, name }, index) => {
    const whole = normaliseSafeHttpsUrl(url, WEB_ORIGIN);
    return whole ? [{ type, key: id ?? `${whole}-${index}`, id, url: whole, caption: name }] : [];
  });
  return {
    photos: safe.filter(({ type }) => type === 'image') as ShownAttachment[],
    routes: safe.filter(({ type }) => type === 'gpx') as ShownAttachment[],
  };
}
