import {
  asNonEmptyText,
  asText,
  type JsonObject,
  readId,
  readOptionalNumber,
  readRecords,
} from '@/lib/api/read';
import { readLatitude, readLongitude } from '@/lib/geo';
import type { FellClassificationFlags } from '@/lib/hills/classifications';
import { ROUTE_FELL_FLAGS } from '@/lib/routes/routeWaypoints';
import { readColour } from '@/lib/ui/colour';
import { readListFlags } from './hillListFlags';

export interface ActivityWaypoint {
  id: string | null;
  name: string;
  lat: number;
  lng: number;
  isFell: boolean;
  routingMode?: 'direct';
}

/** A hill that was reached or tagged. */
export interface ActivityFell extends FellClassificationFlags {
  id: string;
  name: string;
  slug: string | null;
  classification: string | null;
  color: string | null;
  /** Null if the service doesn't know the height. */
  metres: number | null;
  lat: number | null;
  lng: number | null;
}

const MAX_PLACES = 1000;

const placeOf = ({ lat, latitude, lng, lon, longitude }: JsonObject) => ({
  lat: readLatitude(lat ?? latitude),
  lng: readLongitude(lng ?? lon ?? longitude),
});

function normaliseWaypoint(waypoint: JsonObject): ActivityWaypoint | null {
  const { lat, lng } = placeOf(waypoint);
  if (lat === null || lng === null) return null;
  return {
    id: readId(waypoint.id, 200),
    name: asNonEmptyText(waypoint.name, 500)?.trim() || 'Waypoint',
    lat,
    lng,
    isFell: waypoint.isFell === true,
    // Marks a straight leg of a planned route, so that it isn't taken for a path on the map.
    ...(waypoint.routingMode === 'direct' && { routingMode: 'direct' as const }),
  };
}

const UNLISTED = Object.fromEntries(ROUTE_FELL_FLAGS.map((flag) => [flag, false]));

function normaliseFell(fell: JsonObject, index: number): ActivityFell | null {
  const name = asText(fell.name)?.slice(0, 20_000).trim().slice(0, 500);
  if (!name) return null;
  return {
    id: readId(fell.id, 200) ?? `fell-${index}`,
    name,
    slug: asNonEmptyText(fell.slug, 500),
    classification: asNonEmptyText(fell.classification, 200),
    color: readColour(fell.color),
    metres: readOptionalNumber(fell.metres),
    ...placeOf(fell),
    ...UNLISTED,
    ...readListFlags(fell),
  };
}

export const readWaypoints = (value: unknown) => readRecords(value, MAX_PLACES, normaliseWaypoint);
export const readFells = (value: unknown) => readRecords(value, MAX_PLACES, normaliseFell);
