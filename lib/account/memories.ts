import {
  asObject,
  asText,
  boundedStringArray,
  isObject,
  type JsonObject,
  readDateText,
  readPositiveId,
  readRecords,
} from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { formatDate } from '@/lib/ui/format';

interface MemoryRoute {
  id: number;
  name: string;
  activityType: string | null;
  activityDate: string | null;
  locationName: string | null;
  hillNames: string[];
}

/** A photo that a walker added to an activity. */
export interface MemoryPhoto {
  id: number;
  /** Relative to the service's web origin, or whole. */
  url: string;
  caption: string | null;
  createdAt: string;
  route: MemoryRoute;
}

const MOST_PHOTOS = 50_000;

function readRoute(value: unknown): MemoryRoute | null {
  if (!isObject(value)) return null;
  const [id, name] = [readPositiveId(value.id), asText(value.name, 500)];
  if (id === null || name === null) return null;
  return {
    id,
    name,
    activityType: asText(value.activityType, 100),
    activityDate: readDateText(value.activityDate),
    locationName: asText(value.locationName, 500),
    hillNames: boundedStringArray(value.hillNames, 500).map((hill) => hill.slice(0, 500)),
  };
}

function readPhoto(entry: JsonObject): MemoryPhoto | null {
  const [id, url, createdAt] = [
    readPositiveId(entry.id),
    asText(entry.url, 4096),
    readDateText(entry.createdAt),
  ];
  const route = readRoute(entry.route);
  if (id === null || url === null || createdAt === null || !route) return null;
  return { id, url, caption: asText(entry.caption, 4000), createdAt, route };
}

export const normaliseMemories = (photos: unknown, limit = MOST_PHOTOS): MemoryPhoto[] =>
  readRecords(photos, Math.min(MOST_PHOTOS, limit), readPhoto);

/** When it was taken, as far as is known: on the day of the walk. */
export const memoryDate = ({ route, createdAt }: MemoryPhoto): string => route.activityDate || createdAt;

export const memoryText = ({ caption, route }: MemoryPhoto): string => caption || route.name;

/** The photos in which a search occurs as one piece. */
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
  /** "May 2024" and "May 2024" or "Dec 2024" where space is short. */
  label: string;
  shortLabel: string;
  /** Also of the photos that aren't shown yet. */
  count: number;
  photos: MemoryPhoto[];
}

/** The first `shown` photos in sections, the newest month first. The photos of a month keep their order. */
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
      label: formatDate(date, 'MMMM YYYY')!,
      shortLabel: formatDate(date, 'MMM YYYY')!,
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

/** The photos of a walker, or of the signed-in user. */
export async function loadMemories(walkerId: string | null, signal: AbortSignal): Promise<Memories> {
  const path = walkerId === null ? '/account/memories' : `/users/${encodeURIComponent(walkerId)}/memories`;
  const reply = await askAsUser(path, { signal });
  if (walkerId !== null && !isObject(reply)) throw new Error('Invalid memories response');
  const { name, locked, photos } = asObject(reply);
  return { name: asText(name, 500) ?? 'User', locked: locked === true, photos: normaliseMemories(photos) };
}
