import { asText, boundedStringArray, readAmount } from '@/lib/api/read';
import { count, flag, listOf, type Read, recordReader, text, trimmed, written } from '@/lib/api/record';
import { readLatitude, readLongitude } from '@/lib/geo';

/** Reads metres from a number or a text such as "120 m". Any other text gives null. */
export function hillProminenceMetres(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) && value >= 0 ? value : null;
  const [, metres] =
    asText(value)
      ?.trim()
      .match(/^(\d+(?:\.\d+)?)\s*(?:m|metres?)?$/i) ?? [];
  return metres === undefined ? null : Number(metres);
}

const idText = (value: unknown) => (value === undefined || value === null ? null : String(value));

/** One ascent of the hill by the user. */
const readAscent = recordReader(
  {
    id: idText,
    baggedAt: written(),
    /** Logged by hand, without a recorded activity. */
    isManual: flag,
    route: recordReader(
      { id: idText, name: written(), distance: readAmount, ascent: readAmount, activityType: written() },
      'id',
    ),
  },
  'id',
  'baggedAt',
);

export type PersonalAscent = Read<typeof readAscent>;

const personalAscents = listOf(50_000, readAscent);
const names = (most: number) => (value: unknown) => boundedStringArray(value, most);

const readFell = recordReader(
  {
    name: trimmed(Infinity),
    description: text(100_000, ''),
    area: written(),
    parentRange: written(),
    nearestTown: written(),
    geology: written(),
    gridRef: written(),
    imageUrl: written(),
    imageCredit: written(),
    rank: (value) => (typeof value === 'number' ? value : asText(value)),
    metres: readAmount,
    feet: readAmount,
    prominence: hillProminenceMetres,
    lat: readLatitude,
    lng: readLongitude,
    isBagged: flag,
    baggedCount: count,
    classifications: names(250),
    nearbyFells: names(500),
    trivia: names(500),
    /** Newest first; null when the history isn't known. */
    personalAscents: (value) => (value === null ? null : personalAscents(value)),
  },
  'name',
);

/** What a hill's page shows, from the service or from a saved copy. */
export interface FellDetail extends Read<typeof readFell> {
  /** When the copy was saved, in milliseconds since 1970; a page from the service has none. */
  offlineSavedAt?: number;
  offlinePhotoUri?: string | null;
  /** Only the map's data about the hill was saved, without its article. */
  offlineBasic?: boolean;
}

/** Null without a name. Members that aren't listed above are kept as they are. */
export function normaliseFellDetail(value: unknown): FellDetail | null {
  const fell = readFell(value);
  return fell && { ...(value as object), ...fell };
}
