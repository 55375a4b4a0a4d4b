import {
  asObject,
  asText,
  boundedObjectArray,
  cutText,
  isObject,
  type JsonObject,
  readAmount,
  readCount,
  readDateText,
  readFigure,
  readId,
  readRecords,
  readText,
} from '@/lib/api/read';
import type { FellClassificationFlags } from '@/lib/hills/classifications';
import { readColour } from '@/lib/ui/colour';
import type { Listed } from '@/lib/ui/edits';
import { readLatitude, readListFlags, readLongitude } from './fields';
import { normaliseTraceSegments, readTracePoint, type TracePoint } from './trace';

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

interface CardMember {
  id: string | null;
  name: string;
  image: string | null;
}

/** One activity as every feed shows it. Lengths and heights are metres. */
export interface ActivityCardItem extends Listed {
  id: string;
  name: string;
  description: string | null;
  distance: number;
  ascent: number;
  /** Of a kilometre, as the service writes it. */
  pace: string | null;
  steps: number;
  activityType: string | null;
  coverPhotoUrl: string | null;
  photos: CardPhoto[];
  createdAt: string;
  startTime: string | null;
  isLiked: boolean;
  isSaved: boolean;
  likeCount: number;
  isOwner: boolean;
  isPrivate: boolean;
  /** It has a recorded track, and not just a line to draw. */
  hasGpx: boolean;
  /** Degrees Celsius. */
  temperature: number | null;
  weatherCondition: string | null;
  /** Where it came from: "stitch", "journal", "strava:" and a number. */
  sourceId: string | null;
  tracePoints: TracePoint[];
  /** Null for a track without gaps. */
  traceSegments: TracePoint[][] | null;
  fellNames: CardFell[];
  fellPoints: { lat: number; lng: number; icon?: string }[];
  user: CardMember | null;
}

const MOST_ITEMS = 5000;
const MOST_PARTS = 500;
const MOST_TRACE_POINTS = 20_000;

const THOUSANDS = { '': 1, k: 1000, m: 1_000_000 } as const;

/** Steps come as a number or as the service shows them: "12.5k". */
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
  readRecords(value, MOST_PARTS, ({ id, url, mediaType }, index) =>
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
  const metres = readFigure(fell.height) ?? -1;
  if (!name) return null;
  return {
    name,
    slug: cutText(fell.slug, 500),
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

const readMember = ({ id, name, image }: JsonObject): CardMember => ({
  id: idText(id)?.slice(0, 200) ?? null,
  name: readText(name, 500) ?? 'Scarrowden member',
  image: asText(image, 4096),
});

/** An entry of a feed, or null without an id. The fallback member stands for an entry that names nobody. */
export function normaliseActivityCardItem(value: unknown, fallbackMember?: unknown): ActivityCardItem | null {
  const entry = asObject(value);
  const id = readId(entry.id, 200);
  if (!id) return null;
  const member = [entry.user, fallbackMember].find(isObject);
  const points = Array.isArray(entry.tracePoints) ? entry.tracePoints.slice(0, MOST_TRACE_POINTS) : [];
  return {
    id,
    name: readText(entry.name, 500) ?? 'Untitled activity',
    description: asText(entry.description, 20_000),
    distance: readAmount(entry.distance),
    ascent: readAmount(entry.ascent),
    pace: cutText(entry.pace, 100),
    steps: readSteps(entry.steps),
    activityType: cutText(entry.activityType, 100),
    coverPhotoUrl: cutText(entry.coverPhotoUrl, 4096),
    photos: readPhotos(entry.photos, id),
    createdAt: readDateText(entry.createdAt) ?? '',
    startTime: readDateText(entry.startTime),
    isLiked: entry.isLiked === true,
    isSaved: entry.isSaved === true,
    likeCount: readCount(entry.likeCount),
    isOwner: entry.isOwner === true,
    isPrivate: entry.isPrivate === true,
    hasGpx: entry.hasGpx === true,
    temperature: readFigure(entry.temperature),
    weatherCondition: cutText(entry.weatherCondition, 200),
    sourceId: idText(entry.sourceId)?.slice(0, 500) ?? null,
    tracePoints: points.map(readTracePoint).filter((point) => point !== null),
    traceSegments: normaliseTraceSegments(entry.traceSegments),
    fellNames: readRecords(entry.fellNames, MOST_PARTS, readFell),
    fellPoints: readRecords(entry.fellPoints, MOST_PARTS, readFellPoint),
    user: member ? readMember(member) : null,
  };
}

export function normaliseActivityCardItems(
  value: unknown,
  bound = MOST_ITEMS,
  fallbackMember?: unknown,
): ActivityCardItem[] {
  return boundedObjectArray(value, Math.min(bound, MOST_ITEMS)).flatMap(
    (entry) => normaliseActivityCardItem(entry, fallbackMember) ?? [],
  );
}
