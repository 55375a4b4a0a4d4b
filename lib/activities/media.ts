import { parseUrl, WEB_BASE_URL } from '@/lib/api/address';
import { readNumber, readTime } from '@/lib/api/read';

const MINUTE_MS = 60_000;

/** The time window in which a photo counts as taken during the activity, in milliseconds since the epoch. */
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
  // Compare the times. Subtracting them doesn't work: Infinity minus Infinity is NaN.
  return [...items].sort((a, b) => (time(a) === time(b) ? 0 : time(a) < time(b) ? -1 : 1));
}

/** Tells photos from videos by the media type or, without one, by the file extension in the address. */
export function activityMediaKind(address?: string | null, mediaType?: string | null): 'video' | 'image' {
  const type = mediaType?.trim().toLowerCase() ?? '';
  if (type === 'video' || type.startsWith('video/')) return 'video';
  if (type === 'image' || type.startsWith('image/') || !address) return 'image';

  const url = parseUrl(address, WEB_BASE_URL);
  const isVideo = url
    ? /\.(mp4|mov|webm)(\/|$)/i.test(`${url.pathname}/${url.searchParams.get('media') ?? ''}`)
    : /\.(mp4|mov|webm)([?#]|$)/i.test(address);
  return isVideo ? 'video' : 'image';
}
