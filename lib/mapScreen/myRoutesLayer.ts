import type { Feature, FeatureCollection } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { loadRouteLibrary, type RouteLibrary, routeLibrary } from '@/lib/routes/routeLibrary';
import { simplifyLineForMap } from '@/lib/routes/routeLine';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';

interface MyRoutesLayer {
  isLoading: boolean;
  error: string | null;
}

export const myRoutesLayer = createStore<MyRoutesLayer>(() => ({ isLoading: false, error: null }));

onAccountChange(() => myRoutesLayer.setState({ isLoading: false, error: null }));

const SAVED_ROUTES_LIMIT = 2000;
/** The limit for all routes together, so that many routes don't slow the map down. */
const MAX_POINTS = 100_000;

export async function loadSavedRoutesOverlay() {
  const isSameAccount = createAccountCheck();
  if (!(await readSessionToken())) {
    return myRoutesLayer.setState({ error: 'Sign in to show your routes.' });
  }
  myRoutesLayer.setState({ isLoading: true, error: null });
  try {
    await loadRouteLibrary({ timeoutMs: 30_000 });
    myRoutesLayer.setState({ isLoading: false });
  } catch (error) {
    if (!isSameAccount()) return;
    console.log('[saved routes] fetch failed:', error);
    const text = 'Could not load routes. Toggle off and on to retry.';
    myRoutesLayer.setState({ isLoading: false, error: routeLibrary.getState().routes ? null : text });
  }
}

export function myRouteFeatures({ plannedRoutes, completedRoutes }: RouteLibrary): FeatureCollection {
  const routes = [...plannedRoutes, ...completedRoutes].slice(0, SAVED_ROUTES_LIMIT);
  const share = Math.max(20, Math.floor(MAX_POINTS / Math.max(1, routes.length)));
  const features = routes.flatMap(({ id, name, line }): Feature[] => {
    if (!line) return [];
    const geometry = { type: 'LineString' as const, coordinates: simplifyLineForMap(line, share) };
    return [{ type: 'Feature', id: String(id), properties: { id: String(id), name }, geometry }];
  });
  return { type: 'FeatureCollection', features };
}
