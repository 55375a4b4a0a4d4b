import {
  asNonEmptyText,
  asText,
  boundedObjectArray,
  type JsonObject,
  readCount,
  readDateText,
  readId,
  readNonNegative,
  readOptionalNumber,
  readRecords,
  readText,
} from '@/lib/api/read';
import {
  count,
  id,
  isTrue,
  listOf,
  type Read,
  rawText,
  recordReader,
  text,
  trimmedText,
} from '@/lib/api/record';
import { readLatitude, readLongitude } from '@/lib/geo';
import type { FellClassificationFlags } from '@/lib/hills/classifications';
import { readColour } from '@/lib/ui/colour';
import { readListFlags } from './hillListFlags';
import { normaliseTraceSegments, readTracePoint } from './trace';

export interface CardPhoto {
  id: string;
  url: string;
  mediaType: string | null;
}

export interface CardFell extends FellClassificationFlags {
  name: string;
  slug: string | null;
  color: string | null;
  /** Metres. */
  height: number | null;
}

const MAX_ITEMS = 5000;
const MAX_PARTS = 500;
const MAX_TRACE_POINTS = 20_000;

const THOUSANDS = { '': 1, k: 1000, m: 1_000_000 } as const;

/** The service sends steps as a number, or as display text such as "12.5k". */
function readSteps(value: unknown): number {
  if (typeof value !== 'string') return readCount(value);
  const [, digits = '0', unit = ''] =
    /^(\d+(?:\.\d+)?)\s*([km]?)$/.exec(value.trim().toLowerCase().replaceAll(',', '')) ?? [];
  const steps = Number(digits) * THOUSANDS[unit as keyof typeof THOUSANDS];
  return Number.isFinite(steps) ? Math.floor(steps) : 0;
}

const idText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : null;

const readPhotos = (value: unknown, activityId: string): CardPhoto[] =>
  readRecords(value, MAX_PARTS, ({ id, url, mediaType }, index) =>
    typeof url === 'string'
      ? {
          id: idText(id)?.slice(0, 200) ?? `${activityId}-photo-${index}`,
          url: url.slice(0, 4096),
          mediaType: asText(mediaType, 100),
        }
      : null,
  );

function readFell(fell: JsonObject): CardFell | null {
  const name = readText(fell.name, 500);
  const metres = readOptionalNumber(fell.height) ?? -1;
  if (!name) return null;
  return {
    name,
    slug: asNonEmptyText(fell.slug, 500),
    color: readColour(fell.color),
    height: metres > 0 ? metres : null,
    ...readListFlags(fell),
  };
}

function readFellPoint({ lat, lng, icon }: JsonObject) {
  const [latitude, longitude] = [readLatitude(lat), readLongitude(lng)];
  if (latitude === null || longitude === null) return null;
  return { lat: latitude, lng: longitude, ...(typeof icon === 'string' && { icon: icon.slice(0, 200) }) };
}

const readMember = recordReader({
  id: (value) => idText(value)?.slice(0, 200) ?? null,
  name: trimmedText(500, 'Scarrowden member'),
  image: rawText(4096),
});

const readTrace = (value: unknown) =>
  (Array.isArray(value) ? value.slice(0, MAX_TRACE_POINTS) : [])
    .map(readTracePoint)
    .filter((point) => point !== null);

/** One activity, as all feeds show it. Distances and heights are in metres. */
const readItem = recordReader(
  {
    id,
    name: trimmedText(500, 'Untitled activity'),
    description: rawText(20_000),
    distance: readNonNegative,
    ascent: readNonNegative,
    /** Time per kilometre, as the service formats it. */
    pace: text(100),
    steps: readSteps,
    activityType: text(100),
    coverPhotoUrl: text(4096),
    photos: (value, activity) => readPhotos(value, readId(activity.id, 200) ?? ''),
    createdAt: (value) => readDateText(value) ?? '',
    startTime: readDateText,
    isLiked: isTrue,
    isSaved: isTrue,
    likeCount: count,
    isOwner: isTrue,
    isPrivate: isTrue,
    /** There is a recorded track, not only a line to draw. */
    hasGpx: isTrue,
    /** Degrees Celsius. */
    temperature: readOptionalNumber,
    weatherCondition: text(200),
    /** Where it came from: "stitch", "journal", or "strava:" followed by a number. */
    sourceId: (value) => idText(value)?.slice(0, 500) ?? null,
    tracePoints: readTrace,
    /** Null for a track without gaps. */
    traceSegments: normaliseTraceSegments,
    fellNames: listOf(MAX_PARTS, readFell),
    fellPoints: listOf(MAX_PARTS, readFellPoint),
    user: readMember,
  },
  'id',
);

export type ActivityCardItem = Read<typeof readItem>;

/** An entry of a feed, or null if it has no id. An entry without a user gets the fallback member. */
export function normaliseActivityCardItem(value: unknown, fallbackMember?: unknown): ActivityCardItem | null {
  const item = readItem(value);
  return item && { ...item, user: item.user ?? readMember(fallbackMember) };
}

export function normaliseActivityCardItems(
  value: unknown,
  bound = MAX_ITEMS,
  fallbackMember?: unknown,
): ActivityCardItem[] {
  return boundedObjectArray(value, Math.min(bound, MAX_ITEMS)).flatMap(
    (entry) => normaliseActivityCardItem(entry, fallbackMember) ?? [],
  );
}
