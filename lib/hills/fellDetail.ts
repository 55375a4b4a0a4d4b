import {
  asObject,
  asText,
  boundedObjectArray,
  boundedStringArray,
  readAmount,
  readCount,
  readFigure,
  readText,
} from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/maps/geo';

/** One summit of the hill by the user. */
export interface PersonalAscent {
  id: string;
  baggedAt: string;
  /** Logged by hand, without a recorded activity. */
  isManual: boolean;
  route: AscentRoute | null;
}

export interface AscentRoute {
  id: string;
  name: string | null;
  distance: number;
  ascent: number;
  activityType: string | null;
}

/** What a hill's page shows, from the service or from a saved copy. */
export interface FellDetail {
  name: string;
  description: string;
  area: string | null;
  parentRange: string | null;
  nearestTown: string | null;
  geology: string | null;
  gridRef: string | null;
  imageUrl: string | null;
  imageCredit: string | null;
  rank: string | number | null;
  metres: number;
  feet: number;
  prominence: number | null;
  lat: number | null;
  lng: number | null;
  isBagged: boolean;
  baggedCount: number;
  classifications: string[];
  nearbyFells: string[];
  trivia: string[];
  /** Newest first; null when the history isn't known. */
  personalAscents: PersonalAscent[] | null;
  /** When the copy was saved, in milliseconds since 1970; a page from the service has none. */
  offlineSavedAt?: number;
  offlinePhotoUri?: string | null;
  /** Only what the map knows of the hill was saved, not its article. */
  offlineBasic?: boolean;
}

/** Metres, from a number or from a text that is nothing but a number and its unit. */
export function hillProminenceMetres(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) && value >= 0 ? value : null;
  const [, metres] =
    asText(value)
      ?.trim()
      .match(/^(\d+(?:\.\d+)?)\s*(?:m|metres?)?$/i) ?? [];
  return metres === undefined ? null : Number(metres);
}

function ascentRoute(value: unknown): AscentRoute | null {
  const { id, name, distance, ascent, activityType } = asObject(value);
  if (id === undefined || id === null) return null;
  return {
    id: String(id),
    name: asText(name),
    distance: readAmount(distance),
    ascent: readAmount(ascent),
    activityType: asText(activityType),
  };
}

const personalAscents = (value: unknown): PersonalAscent[] =>
  boundedObjectArray(value, 50_000).flatMap(({ id, baggedAt, isManual, route }) =>
    id === undefined || id === null || typeof baggedAt !== 'string'
      ? []
      : [{ id: String(id), baggedAt, isManual: isManual === true, route: ascentRoute(route) }],
  );

/** Null for anything without a name. Members that aren't named here pass as they came. */
export function normaliseFellDetail(value: unknown): FellDetail | null {
  const fell = asObject(value);
  const name = readText(fell.name, Infinity);
  if (!name) return null;
  const [lat, lng] = [fell.lat, fell.lng].map((degrees) => readFigure(degrees) ?? undefined);
  return {
    ...fell,
    name,
    description: asText(fell.description, 100_000) ?? '',
    area: asText(fell.area),
    parentRange: asText(fell.parentRange),
    nearestTown: asText(fell.nearestTown),
    geology: asText(fell.geology),
    gridRef: asText(fell.gridRef),
    imageUrl: asText(fell.imageUrl),
    imageCredit: asText(fell.imageCredit),
    rank: typeof fell.rank === 'number' ? fell.rank : asText(fell.rank),
    metres: readAmount(fell.metres),
    feet: readAmount(fell.feet),
    prominence: hillProminenceMetres(fell.prominence),
    lat: isLatitude(lat) ? lat : null,
    lng: isLongitude(lng) ? lng : null,
    isBagged: fell.isBagged === true,
    baggedCount: readCount(fell.baggedCount),
    classifications: boundedStringArray(fell.classifications, 250),
    nearbyFells: boundedStringArray(fell.nearbyFells, 500),
    trivia: boundedStringArray(fell.trivia, 500),
    personalAscents: fell.personalAscents === null ? null : personalAscents(fell.personalAscents),
  };
}
