import { parseUrl, WEB_ORIGIN } from '@/lib/api/address';
import { readNumber, readTime } from '@/lib/api/read';

const MINUTE_MS = 60_000;

/** The time in which photos of an activity were taken, in milliseconds since the epoch. */
export function activityMediaWindow(start: unknown, end: unknown, marginMinutes = 10) {
  const startMs = readTime(start);
  const endMs = readTime(end);
  if (startMs === null || endMs === null || endMs < startMs) return null;
  const marginMs = marginMinutes * MINUTE_MS;
  return { createdAfter: startMs - marginMs, createdBefore: endMs + marginMs };
}

/** Oldest first; items without a time come last, in the order they had. */
export function sortActivityMediaChronologically<Item extends { creationTime?: unknown }>(
  items: readonly Item[],
): Item[] {
  const time = ({ creationTime }: Item) => readNumber(creationTime ?? undefined) ?? Infinity;
  // Two infinities differ by no number, so the times are compared.
  return [...items].sort((a, b) => (time(a) === time(b) ? 0 : time(a) < time(b) ? -1 : 1));
}

/** What a photo or video is: by its type when it has one, else by the file that its address names. */
export function activityMediaKind(address?: string | null, mediaType?: string | null): 'video' | 'image' {
  const type = mediaType?.trim().toLowerCase() ?? '';
  if (type === 'video' || type.startsWith('video/')) return 'video';
  if (type === 'image' || type.startsWith('image/') || !address) return 'image';

  const url = parseUrl(address, WEB_ORIGIN);
  const isVideo = url
    ? /\.(mp4|mov|webm)(\/|$)/i.test(`${url.pathname}/${url.searchParams.get('media') ?? ''}`)
    : /\.(mp4|mov|webm)([?#]|$)/i.test(address);
  return isVideo ? 'video' : 'image';
}
