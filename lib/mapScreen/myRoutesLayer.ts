import type { Feature, FeatureCollection } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { loadRouteLibrary, routeLibrary, type SharedLibrary } from '@/lib/routes/routeLibrary';
import { mapGeometry } from '@/lib/routes/routeLine';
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

export function myRouteFeatures({ routes, sections }: SharedLibrary): FeatureCollection {
  const { plannedRoutes = [], completedRoutes = [] } = routes ?? {};
  const drawn = [...plannedRoutes, ...completedRoutes].slice(0, SAVED_ROUTES_LIMIT);
  const share = Math.max(20, Math.floor(MAX_POINTS / Math.max(1, drawn.length)));
  const features = drawn.flatMap(({ id, name, line }): Feature[] => {
    if (!line) return [];
    const geometry = mapGeometry(line, sections.get(id) ?? [], share);
    return [{ type: 'Feature', id: String(id), properties: { id: String(id), name }, geometry }];
  });
  return { type: 'FeatureCollection', features };
}
