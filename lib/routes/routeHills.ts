import {
  asObject,
  asText,
  boundedObjectArray,
  type JsonObject,
  readId,
  readNumber,
  readText,
} from '@/lib/api/read';
import { distanceM, isLatitude, isLongitude } from '@/lib/geo';
import { classificationLabelColor, hillListsOf } from '@/lib/hills/classifications';
import { roundHalfUp } from '@/lib/ui/format';
import { mergeUniquePlannedFells, type PlannedRouteLibraryEntry } from './libraryRoutes';
import type { PlannedRouteWaypoint } from './routeWaypoints';

const MAX_ROUTE_FELLS = 500;
const SAME_NAME_WITHIN_M = 1500;
const SAME_PLACE_WITHIN_M = 120;

/** The colour of lists that have none of their own. It says nothing about a hill, so it's ignored. */
const NEUTRAL_COLOUR = '#94a3b8';

/** A hill that a route passes, with all known details. */
export interface PlannedRouteFell {
  id: string;
  name: string;
  slug: string | null;
  /** The most important hill list that the hill is on. */
  classification: string | null;
  color: string | null;
  metres: number | null;
  lat: number | null;
  lng: number | null;
  /** Index of the point where the route's line passes the hill. */
  routeIndex: number | null;
}

// `readNumber` turns null and "" into 0, which would put a hill without coordinates on the equator.
const toFinite = (value: unknown): number | null =>
  value === null || value === '' ? null : (readNumber(value) ?? null);

function usableColour(value: unknown): string | null {
  const colour = asText(value)?.trim() ?? '';
  return /^#[0-9a-f]{6}$/i.test(colour) && colour.toLowerCase() !== NEUTRAL_COLOUR ? colour : null;
}

const colourForClassification = (classification: string | null) =>
  classification && usableColour(classificationLabelColor(classification));

/** Reads a hill in any format that routes, catalogues and drafts use. Null without a name. */
function readRouteFell(value: unknown): PlannedRouteFell | null {
  const fell: JsonObject = typeof value === 'string' ? { name: value } : asObject(value);
  const name = readText(fell.name, 500);
  if (!name) return null;
  const [classification = null] = hillListsOf(fell);
  const height = [fell.metres, fell.height, fell.heightM, fell.fellHeight].map(toFinite).find(Boolean);
  const [lat, lng] = [toFinite(fell.lat) ?? undefined, toFinite(fell.lng) ?? undefined];
  const routeIndex = toFinite(fell.routeIndex);
  return {
    id: readId(fell.id) ?? readId(fell.fellId) ?? `fell-${name}`,
    name,
    slug: readText(fell.slug, 500),
    classification,
    color: colourForClassification(classification) ?? usableColour(fell.color),
    metres: height ? roundHalfUp(height) : null,
    lat: isLatitude(lat) ? lat : null,
    lng: isLongitude(lng) ? lng : null,
    routeIndex: routeIndex !== null && routeIndex >= 0 ? routeIndex : null,
  };
}

/** Reads a list of hills from the service or a draft. */
export const normaliseMapRouteFells = (list: unknown): PlannedRouteFell[] =>
  boundedObjectArray(list, MAX_ROUTE_FELLS)
    .map(readRouteFell)
    .filter((fell) => fell !== null);

interface HillFeature {
  geometry: { coordinates: readonly number[] };
  properties: JsonObject;
}

/** An index of the map's hills, to find one by its id, slug, name or position. */
interface PlannedRouteFellCatalogue {
  hills: readonly HillFeature[];
  byId: Map<string, HillFeature>;
  bySlug: Map<string, HillFeature>;
  byName: Map<string, HillFeature[]>;
}

const normalizeNameKey = (name: unknown) =>
  String(name ?? '')
    .toLowerCase()
    .replaceAll('&', 'and')
    .replace(/[^a-z0-9]+/g, '');

export interface HillFeatures {
  features: readonly HillFeature[];
}

const catalogues = new WeakMap<HillFeatures, PlannedRouteFellCatalogue>();

/** Built once for each catalogue, which may hold 20,000 hills. */
function buildPlannedRouteFellCatalogue(fells: HillFeatures): PlannedRouteFellCatalogue {
  const known = catalogues.get(fells);
  if (known) return known;
  const catalogue: PlannedRouteFellCatalogue = {
    hills: fells.features,
    byId: new Map(),
    bySlug: new Map(),
    byName: new Map(),
  };
  for (const hill of fells.features) {
    const { properties } = hill;
    for (const id of [properties.id, properties.fellId]) {
      if (id != null && !catalogue.byId.has(String(id))) catalogue.byId.set(String(id), hill);
    }
    const slug = asText(properties.slug)?.trim().toLowerCase();
    if (slug && !catalogue.bySlug.has(slug)) catalogue.bySlug.set(slug, hill);
    const key = normalizeNameKey(properties.name);
    const namesakes = catalogue.byName.get(key);
    if (namesakes) namesakes.push(hill);
    else catalogue.byName.set(key, [hill]);
  }
  catalogues.set(fells, catalogue);
  return catalogue;
}

function nearest(hills: readonly HillFeature[], { lat, lng }: PlannedRouteFell, withinM: number) {
  if (lat === null || lng === null) return undefined;
  let found: HillFeature | undefined;
  let least = withinM;
  for (const hill of hills) {
    const [hillLng, hillLat] = hill.geometry.coordinates as [number, number];
    // A cheap check that rules out most hills: a degree of latitude is 111 km.
    if (Math.abs(hillLat - lat) > 0.02) continue;
    const distance = distanceM({ lat: hillLat, lng: hillLng }, { lat, lng });
    if (distance > least || (found && distance === least)) continue;
    found = hill;
    least = distance;
  }
  return found;
}

function findCatalogueMatch(fell: PlannedRouteFell, catalogue: PlannedRouteFellCatalogue) {
  const namesakes = catalogue.byName.get(normalizeNameKey(fell.name)) ?? [];
  return (
    catalogue.byId.get(fell.id) ??
    (fell.slug ? catalogue.bySlug.get(fell.slug.toLowerCase()) : undefined) ??
    (namesakes.length === 1 ? namesakes[0] : nearest(namesakes, fell, SAME_NAME_WITHIN_M)) ??
    nearest(catalogue.hills, fell, SAME_PLACE_WITHIN_M)
  );
}

/** Adds what the catalogue knows about the hill and the route doesn't. */
export function enrichPlannedRouteFell(fell: PlannedRouteFell, fells: HillFeatures | null): PlannedRouteFell {
  const { routeIndex, ...facts } = fell;
  // Most hills are already complete, and searching the catalogue is slow.
  if (!fells || !Object.values(facts).includes(null)) return fell;
  const hill = findCatalogueMatch(fell, buildPlannedRouteFellCatalogue(fells));
  if (!hill) return fell;
  const [lng, lat] = hill.geometry.coordinates;
  const match = readRouteFell({ ...hill.properties, lng, lat });
  if (!match) return fell;
  const classification = fell.classification ?? match.classification;
  return {
    ...fell,
    slug: fell.slug ?? match.slug,
    classification,
    color: colourForClassification(classification) ?? fell.color ?? match.color,
    metres: fell.metres ?? match.metres,
    lat: fell.lat ?? match.lat,
    lng: fell.lng ?? match.lng,
  };
}

const isHill = (waypoint: PlannedRouteWaypoint) =>
  waypoint.isFell || Boolean(waypoint.slug) || hillListsOf(waypoint).length > 0;

type HillLists = Pick<PlannedRouteLibraryEntry, 'waypoints' | 'summitedFells' | 'summitedFellData'>;

interface HillChoice {
  /**
   * Whether to include hills that the route only has as waypoints. A planned route has no summits yet, so these are all
   * that it has.
   */
  withWaypoints?: boolean;
  /** The map's hills. They have details that the route may lack. */
  fells?: HillFeatures | null;
}

/** The hills of a library route, each once. */
export function normalizePlannedRouteFells(
  route: HillLists,
  { withWaypoints = true, fells = null }: HillChoice = {},
): PlannedRouteFell[] {
  const read = (list: unknown[]) => list.map(readRouteFell).filter((fell) => fell !== null);
  // A card in the library shows the summits with details or, if there are none, those known by name only.
  const named = withWaypoints || route.summitedFellData.length === 0 ? route.summitedFells : [];
  const summited = mergeUniquePlannedFells(read(route.summitedFellData), read(named));
  const onTheWay = read(route.waypoints.filter(isHill));
  const names = new Set(summited.map(({ name }) => name.toLowerCase()));
  // Even then, the waypoint of a summited hill may have details that the list lacks.
  const further = withWaypoints ? onTheWay : onTheWay.filter(({ name }) => names.has(name.toLowerCase()));
  return mergeUniquePlannedFells(summited, further).map((fell) => enrichPlannedRouteFell(fell, fells));
}
