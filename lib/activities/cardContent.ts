import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { formatDistance, formatThousands, roundHalfUp } from '@/lib/ui/format';
import type { ActivityCardItem, CardFell, CardPhoto } from './cardItem';
import { activityBadge, isJournalActivity } from './labels';

export const ROUTE_COLOUR = '#5d7a52';

/** Whether an activity was stitched from two recordings or imported from Strava. Null for all others. */
export function activityOrigin({
  sourceId,
  description,
}: Pick<ActivityCardItem, 'sourceId' | 'description'>) {
  if (sourceId === 'stitch' || description?.includes('stitched together')) return 'stitched';
  return sourceId?.startsWith('strava:') ? 'strava' : null;
}

const safePhotos = (photos: CardPhoto[]): CardPhoto[] =>
  photos.flatMap((photo) => {
    const url = normaliseSafeHttpsUrl(photo.url, WEB_BASE_URL);
    return url ? { ...photo, url, id: photo.id || url } : [];
  });

/** A card without a route shows its first photo in place of the map. */
export function cardMedia({ photos, tracePoints }: ActivityCardItem) {
  const safe = safePhotos(photos);
  const hasRoute = tracePoints.length >= 2;
  return { hasRoute, cover: hasRoute ? undefined : safe[0], grid: hasRoute ? safe : safe.slice(1) };
}

export const highestFirst = (fells: CardFell[]): CardFell[] =>
  [...fells].sort((a, b) => (b.height ?? 0) - (a.height ?? 0));

/** The card's row of figures. Unknown ones are left out, except for the steps. */
export const cardFigures = ({ distance, ascent, pace, steps }: ActivityCardItem) => ({
  distance: distance > 0 && formatDistance(distance, { m: null }),
  ascent: ascent > 0 && `${roundHalfUp(ascent)} m`,
  pace: pace && `${pace}/km`,
  steps: steps === 0 ? '—' : formatThousands(steps),
});

/** The card's badge. `isJournal` asks for a journal mark as well, unless the badge already says it. */
export function cardBadge(activity: ActivityCardItem) {
  const badge = activityBadge(activity.activityType);
  return { badge, isJournal: isJournalActivity(activity) && badge?.key !== 'journal' };
}
