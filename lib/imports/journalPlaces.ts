import { webApi } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import {
  asText,
  isObject,
  type JsonObject,
  readAmount,
  readFigure,
  readPositiveId,
  readRecords,
  readText,
} from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/geo';
import { askAsUser } from '@/lib/session/asUser';

export interface JournalLocationResult {
  name: string;
  displayName: string;
  lat: number;
  lng: number;
}

interface JournalFellClassification {
  key: string;
  label: string;
  color: string;
}

/** A hill as the search finds it and as the entry sends it. */
export interface JournalFellResult {
  id: number;
  name: string;
  slug: string | null;
  metres: number;
  /** The list that it is best known by. */
  classification: JournalFellClassification | null;
  classifications: JournalFellClassification[];
}

export interface TaggedFell extends JournalFellResult {
  /** The walker was on its top: it goes to the Summit Log. */
  summited: boolean;
}

const MOST_FOUND = 100;
const NEUTRAL = '#94a3b8';

function readPlace(value: JsonObject): JournalLocationResult | null {
  const name = readText(value.name, 500);
  const displayName = asText(value.displayName)?.slice(0, 1000);
  // Nowhere isn't 0° north, 0° east.
  const [lat, lng] = [value.lat, value.lng].map((degrees) => readFigure(degrees) ?? undefined);
  if (!name || displayName === undefined || !isLatitude(lat) || !isLongitude(lng)) return null;
  return { name, displayName, lat, lng };
}

function readList(value: JsonObject): JournalFellClassification | null {
  const [key, label] = [readText(value.key, 100), readText(value.label, 200)];
  const color = asText(value.color) ?? '';
  return key && label ? { key, label, color: /^#[\da-f]{6}$/i.test(color) ? color : NEUTRAL } : null;
}

function readFell(value: JsonObject): JournalFellResult | null {
  const [id, name] = [readPositiveId(value.id), readText(value.name, 500)];
  if (!id || !name) return null;
  const classifications = readRecords(value.classifications, MOST_FOUND, readList);
  const first = isObject(value.classification) ? readList(value.classification) : null;
  return {
    id,
    name,
    slug: readText(value.slug, 500),
    metres: readAmount(value.metres),
    classification: first ?? classifications[0] ?? null,
    classifications,
  };
}

const normaliseLocationResults = (list: unknown) => readRecords(list, MOST_FOUND, readPlace);

const normaliseFellResults = (list: unknown) => readRecords(list, MOST_FOUND, readFell);

export const searchPlaces = async (text: string, signal: AbortSignal) =>
  normaliseLocationResults(
    await apiJson(webApi(`/journal/location-search?q=${encodeURIComponent(text)}`), {
      signal,
      timeoutMs: 8000,
    }),
  );

export async function searchFells(text: string, signal: AbortSignal) {
  const reply = await askAsUser(`/fells/search?q=${encodeURIComponent(text)}&limit=5`, { signal });
  return normaliseFellResults(isObject(reply) ? reply.fells : reply);
}
