import { asText, boundedStringArray, readNonNegative } from '@/lib/api/read';
import { count, isTrue, listOf, type Read, rawText, recordReader, text, trimmedText } from '@/lib/api/record';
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
    baggedAt: rawText(),
    /** Logged by hand, without a recorded activity. */
    isManual: isTrue,
    route: recordReader(
      {
        id: idText,
        name: rawText(),
        distance: readNonNegative,
        ascent: readNonNegative,
        activityType: rawText(),
      },
      'id',
    ),
  },
  'id',
  'baggedAt',
);

export type PersonalAscent = Read<typeof readAscent>;

const personalAscents = listOf(50_000, readAscent);
const names = (max: number) => (value: unknown) => boundedStringArray(value, max);

const readFell = recordReader(
  {
    name: trimmedText(Infinity),
    description: text(100_000, ''),
    area: rawText(),
    parentRange: rawText(),
    nearestTown: rawText(),
    geology: rawText(),
    gridRef: rawText(),
    imageUrl: rawText(),
    imageCredit: rawText(),
    rank: (value) => (typeof value === 'number' ? value : asText(value)),
    metres: readNonNegative,
    feet: readNonNegative,
    prominence: hillProminenceMetres,
    lat: readLatitude,
    lng: readLongitude,
    isBagged: isTrue,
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
