import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';

export interface ImageCredit {
  label: string;
  url: string | null;
}

/** The ways in which editors write a link into a photo credit, with or without a label. */
const ADDRESSES = [
  /\[(?<label>[^\]]+)\]\((?<address>https?:\/\/[^)\s]+)\)/i,
  /\[(?<address>https?:\/\/[^\]]+)\]/i,
  /(?<address>https?:\/\/\S+)/i,
];

/** Splits a photo credit into a text and a link. */
export function cleanImageCredit(value: unknown): ImageCredit | null {
  if (typeof value !== 'string' || !value.trim()) return null;
  const text = value.trim().replace(/^photo:\s*/i, '');
  const link = ADDRESSES.map((form) => form.exec(text)).find(Boolean);
  const label = text
    .replace(link?.[0] ?? '', '')
    .replace(/\s+/g, ' ')
    .replace(/\s+(?=[,.;:])/g, '')
    .trim();
  return {
    label: label || link?.groups?.label || 'Image attribution',
    url: link ? normaliseSafeHttpsUrl(link.groups?.address, WEB_BASE_URL) : null,
  };
}
