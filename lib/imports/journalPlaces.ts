import { webApi } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { isObject, readNonNegative, readPositiveId } from '@/lib/api/read';
import { listOf, type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { readLatitude, readLongitude } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { readSixDigitColour } from '@/lib/ui/colour';

const MAX_FOUND = 100;
const NEUTRAL = '#94a3b8';

const readPlace = recordReader(
  { name: trimmedText(500), displayName: rawText(1000), lat: readLatitude, lng: readLongitude },
  'name',
  'displayName',
  'lat',
  'lng',
);

export type JournalLocationResult = Read<typeof readPlace>;

const readList = recordReader(
  {
    key: trimmedText(100),
    label: trimmedText(200),
    color: (value) => readSixDigitColour(value) ?? NEUTRAL,
  },
  'key',
  'label',
);

const readLists = listOf(MAX_FOUND, readList);

/** A hill, as the search returns it and the journal entry sends it. */
const readFell = recordReader(
  {
    id: readPositiveId,
    name: trimmedText(500),
    slug: trimmedText(500),
    metres: readNonNegative,
    /** The list that it is best known by. */
    classification: (value, { classifications }) => readList(value) ?? readLists(classifications)[0] ?? null,
    classifications: readLists,
  },
  'id',
  'name',
);

export type JournalFellResult = Read<typeof readFell>;

export interface TaggedFell extends JournalFellResult {
  /** The user has reached the top. The hill is then added to the Summit Log. */
  summited: boolean;
}

const normaliseLocationResults = listOf(MAX_FOUND, readPlace);

const normaliseFellResults = listOf(MAX_FOUND, readFell);

export const searchPlaces = async (text: string, signal: AbortSignal) =>
  normaliseLocationResults(
    await apiJson(webApi(`/journal/location-search?q=${encodeURIComponent(text)}`), {
      signal,
      timeoutMs: 8000,
    }),
  );

export async function searchFells(text: string, signal: AbortSignal) {
  const reply = await fetchJsonAsUser(`/fells/search?q=${encodeURIComponent(text)}&limit=5`, { signal });
  return normaliseFellResults(isObject(reply) ? reply.fells : reply);
}
