import { createStore } from 'zustand/vanilla';
import type { ApiRequestOptions } from '@/lib/api/client';
import { isServiceReachable, onConnectionRestored } from '@/lib/api/connection';
import { isTemporaryError } from '@/lib/api/errors';
import { asObject, boundedObjectArray, type JsonObject, readNumber } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import type { LngLat } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createAccountFiles } from '@/lib/storage/accountFiles';
import { normalisePlannedRouteLibrary, type PlannedRouteLibraryEntry } from './libraryRoutes';
import { parseRouteSegments } from './routePayload';

export interface RouteLibrary {
  plannedRoutes: PlannedRouteLibraryEntry[];
  completedRoutes: PlannedRouteLibraryEntry[];
}

const FOLDER = 'scarrowden-route-library-v1';
const LIBRARY_FILE = 'library.json';

const libraryFiles = createAccountFiles({ folder: FOLDER, version: 1, maxBytes: 32 * 1024 ** 2 });

/** Routes that the user has opened once, with their lines, which the library's list may lack. */
const routeFiles = createAccountFiles({
  folder: FOLDER,
  version: 1,
  maxBytes: 8 * 1024 ** 2,
  pruned: { names: /^route-[1-9]\d*\.json$/, max: 60, maxBytes: 64 * 1024 ** 2 },
});

const routeFileOf = (id: number | string) => `route-${id}.json`;

export interface SharedLibrary {
  /** Null before the first answer. */
  routes: RouteLibrary | null;
  /** The sections of walks that were recorded with gaps, by id. `routes` only contains their whole lines. */
  sections: ReadonlyMap<number, LngLat[][]>;
}

const NOTHING: SharedLibrary = { routes: null, sections: new Map() };

/** The user's routes as they were last received. All screens share them. */
export const routeLibrary = createStore<SharedLibrary>(() => NOTHING);

let lastAsked = 0;
/** The number of the newest request with an answer. Answers to earlier requests are outdated. */
let lastAnswered = 0;
/** The first request whose answer contains all that was changed in the app. */
let firstWithChanges = 0;

onAccountChange(() => {
  lastAnswered = lastAsked;
  routeLibrary.setState(NOTHING);
});

/** Stores a route's line only once. Reading the route restores the other copies. */
const packed = ({ waypoints, route, line, ...entry }: PlannedRouteLibraryEntry): JsonObject =>
  entry.mapPoints ? entry : { ...entry, waypoints };

const unpack = ({ plannedRoutes, completedRoutes }: JsonObject): RouteLibrary => ({
  plannedRoutes: normalisePlannedRouteLibrary(plannedRoutes),
  completedRoutes: normalisePlannedRouteLibrary(completedRoutes),
});

const readSections = ({ plannedRoutes, completedRoutes }: JsonObject): SharedLibrary['sections'] =>
  new Map(
    [...boundedObjectArray(plannedRoutes), ...boundedObjectArray(completedRoutes)]
      .map(({ id, mapPoints }) => [Number(id), parseRouteSegments(mapPoints)] as const)
      .filter(([, sections]) => sections.length > 0),
  );

const isEmpty = ({ plannedRoutes, completedRoutes }: RouteLibrary) =>
  plannedRoutes.length + completedRoutes.length === 0;

/** Returns a list with the route itself or a changed copy, or an empty list to leave the route out. */
type Change = (route: PlannedRouteLibraryEntry) => PlannedRouteLibraryEntry[];

const withChange = ({ plannedRoutes, completedRoutes }: RouteLibrary, change: Change): RouteLibrary => ({
  plannedRoutes: plannedRoutes.flatMap(change),
  completedRoutes: completedRoutes.flatMap(change),
});

/** Leaves out the routes that the user has deleted since they were requested. */
const withoutDeleted: Change = (route) =>
  activityEdits.apply([route], activityEdits.store.getState()).length > 0 ? [route] : [];

/** An empty library doesn't overwrite the phone's copy. */
export async function writeCachedPlannedRouteLibrary(
  plannedRoutes: PlannedRouteLibraryEntry[],
  completedRoutes: PlannedRouteLibraryEntry[],
): Promise<void> {
  if (isEmpty({ plannedRoutes, completedRoutes })) return;
  await libraryFiles.write(LIBRARY_FILE, {
    plannedRoutes: plannedRoutes.map(packed),
    completedRoutes: completedRoutes.map(packed),
  });
}

/** Loads the library from the service. Resolves to the whole reply, because some screens need more than the routes. */
export async function loadRouteLibrary(options: Omit<ApiRequestOptions, 'token'> = {}): Promise<JsonObject> {
  const asked = ++lastAsked;
  const receive = activityEdits.startLoad();
  const reply = asObject(await fetchJsonAsUser('/account/gpx', options));
  if (asked <= lastAnswered) return reply;
  lastAnswered = asked;
  const received = unpack(reply);
  receive([...received.plannedRoutes, ...received.completedRoutes]);
  const routes = withChange(received, withoutDeleted);
  routeLibrary.setState({ routes, sections: readSections(reply) });
  void writeCachedPlannedRouteLibrary(routes.plannedRoutes, routes.completedRoutes);
  return reply;
}

const NO_LINE = { mapPoints: null, route: null, line: undefined, waypoints: [] };

const RETRY_MS = 60_000;
let retry: ReturnType<typeof setTimeout> | undefined;

/**
 * Call this after a change to one of the user's routes, so that the phone's copy has it, too. If that fails, the
 * library is loaded as soon as it is possible. If the route has another line, also pass its id.
 */
export function renewRouteLibrary(idWithNewLine?: string) {
  if (idWithNewLine) {
    // Until the new line is here, nobody must be led along the old one.
    void routeFiles.remove(routeFileOf(idWithNewLine));
    void changeLibrary((route) =>
      String(route.id) === idWithNewLine ? [{ ...route, ...NO_LINE }] : [route],
    );
    // A slow answer to an earlier request would bring the old line back.
    if (routeLibrary.getState().routes) lastAnswered = lastAsked;
  }
  clearTimeout(retry);
  firstWithChanges = lastAsked + 1;
  loadRouteLibrary().catch((error) => {
    // The service is only busy. No event will tell when it no longer is.
    if (isTemporaryError(error) && isServiceReachable()) retry = setTimeout(catchUp, RETRY_MS);
  });
}

function catchUp() {
  if (lastAnswered < firstWithChanges) renewRouteLibrary();
}

onConnectionRestored(catchUp);

/** The phone's copy of the library, or null. */
export async function readCachedPlannedRouteLibrary(): Promise<RouteLibrary | null> {
  const routes = unpack(asObject(await libraryFiles.read(LIBRARY_FILE)));
  return isEmpty(routes) ? null : routes;
}

/** Keeps a route on the phone, so that it can be opened offline. */
export async function writeCachedPlannedRouteDetail(entry: PlannedRouteLibraryEntry): Promise<void> {
  if (entry.mapPoints) {
    await routeFiles.write(routeFileOf(entry.id), { routeId: entry.id, route: packed(entry) });
  }
}

export async function readCachedPlannedRouteDetail(id: number): Promise<PlannedRouteLibraryEntry | null> {
  const { routeId, route } = asObject(await routeFiles.read(routeFileOf(id)));
  const [entry] = readNumber(routeId) === id ? normalisePlannedRouteLibrary([route], 1) : [];
  return entry?.mapPoints ? entry : null;
}

/** The phone's copy of one of the user's routes, or null. */
export async function readCachedRoute(id: number): Promise<PlannedRouteLibraryEntry | null> {
  const { plannedRoutes = [], completedRoutes = [] } = (await readCachedPlannedRouteLibrary()) ?? {};
  const entry = [...plannedRoutes, ...completedRoutes].find((route) => route.id === id);
  return entry?.mapPoints ? entry : ((await readCachedPlannedRouteDetail(id)) ?? entry ?? null);
}

/** Changes the library on the screens and on the phone. */
async function changeLibrary(change: Change) {
  const { routes } = routeLibrary.getState();
  // If the library hasn't been loaded since the app started, the phone may still have a copy.
  const known = routes ?? (await readCachedPlannedRouteLibrary());
  // If the library has been loaded meanwhile, it already contains the change.
  if (!known || routeLibrary.getState().routes !== routes) return;
  if ([...known.plannedRoutes, ...known.completedRoutes].every((route) => change(route)[0] === route)) return;
  const changed = withChange(known, change);
  if (routes) routeLibrary.setState({ routes: changed });
  // Without signal, the phone's copy would bring back what was there before.
  void (isEmpty(changed)
    ? libraryFiles.remove(LIBRARY_FILE)
    : writeCachedPlannedRouteLibrary(changed.plannedRoutes, changed.completedRoutes));
}

activityEdits.removed.subscribe(() => changeLibrary(withoutDeleted));
