import type { Feature, FeatureCollection } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { boundedObjectArray, type JsonObject } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { loadRouteLibrary, type RouteLibrary, routeLibrary } from '@/lib/routes/routeLibrary';
import { mapGeometry } from '@/lib/routes/routeLine';
import { parseRouteSegments } from '@/lib/routes/routePayload';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';

interface MyRoutesLayer {
  isLoading: boolean;
  error: string | null;
  /** The sections of walks that were recorded with gaps, by id. The library only contains their whole lines. */
  sections: ReadonlyMap<number, LngLat[][]>;
}

const NONE: MyRoutesLayer = { isLoading: false, error: null, sections: new Map() };

export const myRoutesLayer = createStore<MyRoutesLayer>(() => NONE);

onAccountChange(() => myRoutesLayer.setState(NONE));

const SAVED_ROUTES_LIMIT = 2000;
/** The limit for all routes together, so that many routes don't slow the map down. */
const MAX_POINTS = 100_000;

const readSections = ({ plannedRoutes, completedRoutes }: JsonObject): MyRoutesLayer['sections'] =>
  new Map(
    [...boundedObjectArray(plannedRoutes), ...boundedObjectArray(completedRoutes)]
      .map(({ id, mapPoints }) => [Number(id), parseRouteSegments(mapPoints)] as const)
      .filter(([, sections]) => sections.length > 0),
  );

export async function loadSavedRoutesOverlay() {
  const isSameAccount = createAccountCheck();
  if (!(await readSessionToken())) {
    return myRoutesLayer.setState({ error: 'Sign in to show your routes.' });
  }
  myRoutesLayer.setState({ isLoading: true, error: null });
  try {
    const reply = await loadRouteLibrary({ timeoutMs: 30_000 });
    myRoutesLayer.setState({ isLoading: false, sections: readSections(reply) });
  } catch (error) {
    if (!isSameAccount()) return;
    console.log('[saved routes] fetch failed:', error);
    const text = 'Could not load routes. Toggle off and on to retry.';
    myRoutesLayer.setState({ isLoading: false, error: routeLibrary.getState().routes ? null : text });
  }
}

export function myRouteFeatures(
  { plannedRoutes, completedRoutes }: RouteLibrary,
  sections: MyRoutesLayer['sections'],
): FeatureCollection {
  const routes = [...plannedRoutes, ...completedRoutes].slice(0, SAVED_ROUTES_LIMIT);
  const share = Math.max(20, Math.floor(MAX_POINTS / Math.max(1, routes.length)));
  const features = routes.flatMap(({ id, name, line }): Feature[] => {
    if (!line) return [];
    const geometry = mapGeometry(line, sections.get(id) ?? [], share);
    return [{ type: 'Feature', id: String(id), properties: { id: String(id), name }, geometry }];
  });
  return { type: 'FeatureCollection', features };
}
