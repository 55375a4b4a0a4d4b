import { WEB_ORIGIN } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { formatDistance, formatThousands, roundHalfUp } from '@/lib/ui/format';
import type { ActivityCardItem, CardFell, CardPhoto } from './cardItem';
import { activityBadge, isJournalActivity } from './labels';

export const ROUTE_COLOUR = '#5d7a52';

/** Where an activity came from, when it wasn't recorded or uploaded as it is. */
export function activityOrigin({
  sourceId,
  description,
}: Pick<ActivityCardItem, 'sourceId' | 'description'>) {
  if (sourceId === 'stitch' || description?.includes('stitched together')) return 'stitched';
  return sourceId?.startsWith('strava:') ? 'strava' : null;
}

const safePhotos = (photos: CardPhoto[]): CardPhoto[] =>
  photos.flatMap((photo) => {
    const url = normaliseSafeHttpsUrl(photo.url, WEB_ORIGIN);
    return url ? { ...photo, url, id: photo.id || url } : [];
  });

/** Without a route the first photo stands in the map's place. */
export function cardMedia({ photos, tracePoints }: ActivityCardItem) {
  const safe = safePhotos(photos);
  const hasRoute = tracePoints.length >= 2;
  return { hasRoute, cover: hasRoute ? undefined : safe[0], grid: hasRoute ? safe : safe.slice(1) };
}

export const highestFirst = (fells: CardFell[]): CardFell[] =>
  [...fells].sort((a, b) => (b.height ?? 0) - (a.height ?? 0));

/** The card's row of figures; what is 0 or empty has no place in it, but for the steps. */
export const cardFigures = ({ distance, ascent, pace, steps }: ActivityCardItem) => ({
  distance: distance > 0 && formatDistance(distance, { m: null }),
  ascent: ascent > 0 && `${roundHalfUp(ascent)} m`,
  pace: pace && `${pace}/km`,
  steps: steps === 0 ? '—' : formatThousands(steps),
});

/** The badge, and a journal's own mark where the badge doesn't say so already. */
export function cardBadge(activity: ActivityCardItem) {
  const badge = activityBadge(activity.activityType);
  return { badge, isJournal: isJournalActivity(activity) && badge?.key !== 'journal' };
}
