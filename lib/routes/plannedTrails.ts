import type { LngLat } from '@/lib/geo';
import type { PlannedRouteLibraryEntry } from './libraryRoutes';
import { normalizePlannedRouteFells, type PlannedRouteFell } from './routeHills';

interface Region {
  slug: string;
  name: string;
  /** Degrees, edges included. */
  lat: [from: number, to: number];
  lng: [from: number, to: number];
}

/** Where the boxes overlap, the first match counts. */
const PLANNED_ROUTE_REGIONS: Region[] = [
  { slug: 'lake-district', name: 'Lake District', lat: [54.25, 54.72], lng: [-3.35, -2.7] },
  { slug: 'peak-district', name: 'Peak District', lat: [53.1, 53.66], lng: [-2.1, -1.55] },
  { slug: 'yorkshire', name: 'Yorkshire', lat: [53.75, 54.56], lng: [-2.75, -0.6] },
  { slug: 'dartmoor-exmoor', name: 'Dartmoor & Exmoor', lat: [50.45, 51.3], lng: [-4.1, -3] },
  { slug: 'northumberland', name: 'Northumberland', lat: [54.65, 55.45], lng: [-2.56, -1.6] },
  { slug: 'north-pennines', name: 'North Pennines', lat: [54.45, 55.1], lng: [-2.62, -1.85] },
  { slug: 'scotland', name: 'Scotland', lat: [55.4, 60.9], lng: [-7.6, -0.7] },
  { slug: 'wales', name: 'Wales', lat: [51.35, 53.45], lng: [-5.4, -2.65] },
  { slug: 'ireland', name: 'Ireland', lat: [51.4, 55.45], lng: [-10.6, -5.7] },
];

export const PLANNED_ROUTE_SORT_OPTIONS = [
  { key: 'added', label: 'Recently Added', text: 'Newest plans first' },
  { key: 'distance', label: 'Distance', text: 'Longest routes first' },
  { key: 'name', label: 'Name', text: 'A → Z' },
] as const;

export type PlannedRouteSort = (typeof PLANNED_ROUTE_SORT_OPTIONS)[number]['key'];

const meanOf = (line: LngLat[], axis: 0 | 1) =>
  line.reduce((sum, point) => sum + point[axis], 0) / line.length;

const isWithin = (value: number, [from, to]: [number, number]) => value >= from && value <= to;

/** The slug of the region that contains the centre of the route, or null. */
function detectRegion(line: LngLat[]): string | null {
  if (line.length === 0) return null;
  const [lng, lat] = [meanOf(line, 0), meanOf(line, 1)];
  const region = PLANNED_ROUTE_REGIONS.find((box) => isWithin(lat, box.lat) && isWithin(lng, box.lng));
  return region?.slug ?? null;
}

/** A planned route with the region and hills that the list filters by. */
export interface PlannedTrail extends PlannedRouteLibraryEntry {
  region: string | null;
  fells: PlannedRouteFell[];
}

const knownTrails = new WeakMap<PlannedRouteLibraryEntry, PlannedTrail>();

/** Works out each trail only once. The list calls this at every render, and cards are only drawn anew for a new object. */
export function toPlannedTrail(route: PlannedRouteLibraryEntry): PlannedTrail {
  const known = knownTrails.get(route);
  if (known) return known;
  const region = detectRegion(route.mapPoints?.line ?? []);
  const trail = { ...route, region, fells: normalizePlannedRouteFells(route) };
  knownTrails.set(route, trail);
  return trail;
}

/** The regions that have at least one of the routes. */
export const regionsOf = (trails: PlannedTrail[]) =>
  PLANNED_ROUTE_REGIONS.filter(({ slug }) => trails.some(({ region }) => region === slug));

interface Choice {
  search: string;
  region: string | null;
  sort: PlannedRouteSort;
}

const ORDERS: Record<PlannedRouteSort, (a: PlannedTrail, b: PlannedTrail) => number> = {
  added: (a, b) => Date.parse(b.createdAt ?? '1970') - Date.parse(a.createdAt ?? '1970'),
  distance: (a, b) => (b.distance ?? 0) - (a.distance ?? 0),
  name: (a, b) => a.name.localeCompare(b.name),
};

/** The search looks at the route's name and at the names of its hills. */
export function choosePlannedTrails(
  trails: PlannedTrail[],
  { search, region, sort }: Choice,
): PlannedTrail[] {
  const query = search.trim().toLowerCase();
  const routeSearchMatch = ({ name, fells }: PlannedTrail) =>
    [name, ...fells.map((fell) => fell.name)].some((text) => text.toLowerCase().includes(query));
  return trails
    .filter((trail) => (!region || trail.region === region) && routeSearchMatch(trail))
    .sort(ORDERS[sort]);
}
