import { apiRequest } from '@/lib/api/client';
import { asObject, boundedObjectArray, type JsonObject, readText } from '@/lib/api/read';
import { distanceM, type LatLng } from '@/lib/geo';
import { build } from '@/platform/build';
import { parseCoordinateCandidate } from './routePositions';

const HILL_WITHIN_M = 300;
const LAKE_WITHIN_M = 800;
const LOOK_UP_TIMEOUT_MS = 8000;

/** Queries to the geocoding service, sent in this order until one finds a name. */
const LOOK_UPS = [
  { types: 'poi,address', withinM: 500, prefix: '' },
  { types: 'locality,neighborhood', withinM: 3000, prefix: '' },
  { types: 'place', withinM: Infinity, prefix: 'Near ' },
];

/** "54.460°N 3.088°W". */
export const coordLabel = ({ lat, lng }: LatLng): string =>
  `${Math.abs(lat).toFixed(3)}°${lat < 0 ? 'S' : 'N'} ${Math.abs(lng).toFixed(3)}°${lng < 0 ? 'W' : 'E'}`;

interface Place {
  geometry?: unknown;
  properties?: JsonObject | null;
}

interface Places {
  features: readonly Place[];
}

function positionOf({ geometry, properties }: Place): LatLng | null {
  const place =
    parseCoordinateCandidate(asObject(geometry).coordinates) ?? parseCoordinateCandidate(properties);
  return place && { lng: place[0], lat: place[1] };
}

/** A cheap check that rules out most places by their latitude. A degree is 111 km. */
function isFarOff({ geometry }: Place, { lat }: LatLng): boolean {
  const coordinates = (geometry as { coordinates?: unknown } | null | undefined)?.coordinates;
  const there = Array.isArray(coordinates) ? coordinates[1] : undefined;
  return typeof there === 'number' && Math.abs(there - lat) > 0.01;
}

function nearestName(point: LatLng, places: Places | null | undefined, withinM: number): string | null {
  let found: string | null = null;
  let least = withinM;
  for (const feature of places?.features ?? []) {
    const place = isFarOff(feature, point) ? null : positionOf(feature);
    if (!place) continue;
    const distance = distanceM(place, point);
    if (distance > least || (found && distance === least)) continue;
    found = readText(feature.properties?.name, 500) ?? found;
    least = distance;
  }
  return found;
}

async function lookUp(point: LatLng, token: string, { types, withinM, prefix }: (typeof LOOK_UPS)[number]) {
  const query = new URLSearchParams({
    types,
    access_token: token,
    country: 'gb,ie',
    language: 'en',
    limit: '1',
  });
  const place = `${point.lng.toFixed(6)},${point.lat.toFixed(6)}`;
  const reply = await apiRequest(
    `${build.geocodingOrigin}/geocoding/v5/mapbox.places/${place}.json?${query}`,
    {
      timeoutMs: LOOK_UP_TIMEOUT_MS,
      redirectOnUnauthorized: false,
    },
  );
  const [feature] = boundedObjectArray(asObject(await reply.json()).features, 1);
  const name = readText(feature?.text, 500);
  if (!feature || !name) return null;
  const there = positionOf(feature as Place) ?? point;
  return distanceM(point, there) <= withinM ? prefix + name : null;
}

interface Knowledge {
  /** For the geocoding service, which isn't asked without one. */
  token: string | null | undefined;
  fells?: Places | null;
  lakes?: Places | null;
}

/** Finds a name for a point that was tapped on the map. Never rejects: if there is no name, it uses the coordinates. */
export async function nameWaypoint(point: LatLng, { token, fells, lakes }: Knowledge): Promise<string> {
  const near = nearestName(point, fells, HILL_WITHIN_M) ?? nearestName(point, lakes, LAKE_WITHIN_M);
  if (near) return `Near ${near}`;
  for (const step of token ? LOOK_UPS : []) {
    const name = await lookUp(point, token as string, step).catch(() => null);
    if (name) return name;
  }
  return coordLabel(point);
}
