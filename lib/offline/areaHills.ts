import { asObject, boundedStringArray, isObject, readNonNegative } from '@/lib/api/read';
import { type Read, recordReader, text, trimmedText } from '@/lib/api/record';
import { type Bounds, boundsContain, readLatitude, readLongitude } from '@/lib/geo';
import { hillProminenceMetres } from '@/lib/hills/fellDetail';

export const MAX_OFFLINE_HILLS = 4000;
export const MAX_HILL_TEXT_BYTES = 25_165_824;
const MAX_HILL_PHOTO_BYTES = 2_097_152;
const MAX_AREA_PHOTO_BYTES = 104_857_600;

const texts = (value: unknown) => boundedStringArray(value, 100).map((text) => text.slice(0, 2000));

function detail(value: unknown): string | number | null {
  if (typeof value === 'string') return value.slice(0, 5000);
  return Number.isFinite(value) ? (value as number) : null;
}

const readHill = recordReader(
  {
    name: trimmedText(300),
    lat: readLatitude,
    lng: readLongitude,
    metres: readNonNegative,
    feet: readNonNegative,
    prominence: hillProminenceMetres,
    description: text(100_000, ''),
    classifications: texts,
    nearbyFells: texts,
    trivia: texts,
    area: detail,
    region: detail,
    parentRange: detail,
    nearestTown: detail,
    geology: detail,
    gridRef: detail,
    imageUrl: detail,
    imageCredit: detail,
    rank: detail,
  },
  'name',
  'lat',
  'lng',
);

/** A hill's page, as saved for offline use. */
export interface OfflineHill extends Read<typeof readHill> {
  slug: string;
  /** Set when the page holds only the map's own data about the hill, without its article. */
  offlineBasic?: true;
}

export interface OfflineAreaHill {
  slug: string;
  name: string;
  /** The map's own data about the hill. It's saved when the service has no page for it. */
  basic: OfflineHill;
}

/** Returns null without a name and valid coordinates. */
export function publicOfflineHill(value: unknown, slug: string): OfflineHill | null {
  const hill = readHill(value);
  const isBasic = asObject(value).offlineBasic === true;
  return hill && { slug, ...hill, ...(isBasic && { offlineBasic: true }) };
}

export function validHillBounds(value: unknown): value is Bounds {
  if (!Array.isArray(value) || value.length !== 4 || !value.every(Number.isFinite)) return false;
  const [west, south, east, north] = value as Bounds;
  return west >= -180 && east <= 180 && south >= -90 && north <= 90 && west < east && south < north;
}

const labelOf = (entry: unknown) => (isObject(entry) ? entry.label : entry);

function areaHill(feature: unknown, bounds: Bounds): OfflineAreaHill | null {
  const { geometry, properties } = asObject(feature);
  const { coordinates } = asObject(geometry);
  const [lng, lat] = Array.isArray(coordinates) ? coordinates : [];
  if (!Number.isFinite(lng) || !Number.isFinite(lat) || !boundsContain(bounds, [lng, lat])) return null;

  const known = asObject(properties);
  const { slug, metres, classifications } = known;
  if (typeof slug !== 'string' || !slug.trim() || slug.length > 300) return null;
  const basic = publicOfflineHill(
    {
      ...known,
      lat,
      lng,
      feet: readNonNegative(metres) * 3.28084,
      classifications: Array.isArray(classifications) ? classifications.map(labelOf).filter(Boolean) : [],
      offlineBasic: true,
    },
    slug,
  );
  return basic && { slug, name: basic.name, basic };
}

/** The hills of the map's catalogue that lie in the area, sorted by slug. */
export function hillsInOfflineArea(catalogue: unknown, bounds: unknown): OfflineAreaHill[] {
  if (!validHillBounds(bounds)) {
    throw new Error('This saved area has no usable boundary. Download the map area again.');
  }
  const { features } = asObject(catalogue);
  if (!Array.isArray(features) || features.length === 0) {
    throw new Error('The hill catalogue is still loading. Try again in a moment.');
  }
  const hills = new Map<string, OfflineAreaHill>();
  for (const feature of features) {
    const hill = areaHill(feature, bounds);
    if (hill) hills.set(hill.slug, hill);
  }
  if (hills.size > MAX_OFFLINE_HILLS) {
    throw new Error('This area contains too many hill pages. Choose a smaller area.');
  }
  return [...hills.values()].sort((a, b) => a.slug.localeCompare(b.slug));
}

export const fitsOfflinePhotoBudget = (photoBytes: number, areaBytes: number): boolean =>
  photoBytes > 0 && photoBytes <= MAX_HILL_PHOTO_BYTES && photoBytes + areaBytes <= MAX_AREA_PHOTO_BYTES;
