import {
  asObject,
  asText,
  boundedStringArray,
  isObject,
  readDateText,
  readPositiveId,
  readRecords,
} from '@/lib/api/read';
import { type Read, rawText, recordReader } from '@/lib/api/record';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { formatDate } from '@/lib/ui/format';

const MAX_PHOTOS = 50_000;

const readRoute = recordReader(
  {
    id: readPositiveId,
    name: rawText(500),
    activityType: rawText(100),
    activityDate: readDateText,
    locationName: rawText(500),
    hillNames: (value) => boundedStringArray(value, 500).map((hill) => hill.slice(0, 500)),
  },
  'id',
  'name',
);

/** A photo that a walker added to an activity. */
const readPhoto = recordReader(
  {
    id: readPositiveId,
    /** An absolute address, or one relative to the service's web origin. */
    url: rawText(4096),
    caption: rawText(4000),
    createdAt: readDateText,
    route: readRoute,
  },
  'id',
  'url',
  'createdAt',
  'route',
);

export type MemoryPhoto = Read<typeof readPhoto>;

export const normaliseMemories = (photos: unknown, limit = MAX_PHOTOS): MemoryPhoto[] =>
  readRecords(photos, Math.min(MAX_PHOTOS, limit), readPhoto);

/** The best known date of a photo: the day of the walk, or else that of the upload. */
export const memoryDate = ({ route, createdAt }: MemoryPhoto): string => route.activityDate || createdAt;

export const memoryText = ({ caption, route }: MemoryPhoto): string => caption || route.name;

/** The photos whose caption or activity contains the whole search text. */
export function searchMemories(photos: MemoryPhoto[], query: string): MemoryPhoto[] {
  const wanted = query.trim().toLocaleLowerCase();
  if (!wanted) return photos;
  return photos.filter(({ caption, route }) =>
    [caption, route.name, route.activityType, route.locationName, ...route.hillNames].some((text) =>
      text?.toLocaleLowerCase().includes(wanted),
    ),
  );
}

interface MemoryMonth {
  /** "2024-05". */
  key: string;
  /** "December 2024" and "Dec 2024". */
  monthLabel: string;
  shortMonthLabel: string;
  /** Also counts photos that aren't shown yet. */
  count: number;
  photos: MemoryPhoto[];
}

/** Groups the first `shown` photos by month, newest month first. Within a month, photos keep their order. */
export function memoryMonths(
  photos: MemoryPhoto[],
  shown: number,
  dateOf: (photo: MemoryPhoto) => string = memoryDate,
): MemoryMonth[] {
  const months = new Map<string, MemoryMonth>();
  for (const [at, photo] of photos.entries()) {
    const date = dateOf(photo);
    const key = formatDate(date, 'YYYY-MM')!;
    const month = months.get(key) ?? {
      key,
      monthLabel: formatDate(date, 'MMMM YYYY')!,
      shortMonthLabel: formatDate(date, 'MMM YYYY')!,
      count: 0,
      photos: [],
    };
    months.set(key, month);
    month.count += 1;
    if (at < shown) month.photos.push(photo);
  }
  return [...months.values()]
    .filter((month) => month.photos.length > 0)
    .sort((a, b) => (a.key < b.key ? 1 : -1));
}

export interface Memories {
  name: string;
  /** The walker keeps them private. */
  locked: boolean;
  photos: MemoryPhoto[];
}

/** The photos of another walker or, for null, of the signed-in user. */
export async function loadMemories(walkerId: string | null, signal: AbortSignal): Promise<Memories> {
  const path = walkerId === null ? '/account/memories' : `/users/${encodeURIComponent(walkerId)}/memories`;
  const reply = await fetchJsonAsUser(path, { signal });
  if (walkerId !== null && !isObject(reply)) throw new Error('Invalid memories response');
  const { name, locked, photos } = asObject(reply);
  return { name: asText(name, 500) ?? 'User', locked: locked === true, photos: normaliseMemories(photos) };
}
