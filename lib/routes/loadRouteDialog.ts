import { createStore } from 'zustand/vanilla';
import { apiErrorMessage } from '@/lib/api/client';
import { withTimeout } from '@/lib/async';
import { requestAsUser } from '@/lib/session/asUser';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { dialog } from '@/platform/dialog';
import { network } from '@/platform/network';
import { hydratePlannedRouteLibraryEntry, type PlannedRouteLibraryEntry } from './libraryRoutes';
import { loadPlannedRoute } from './plannerLoads';
import {
  loadRouteLibrary,
  type RouteLibrary,
  readCachedPlannedRouteDetail,
  readCachedPlannedRouteLibrary,
  routeLibrary,
  writeCachedPlannedRouteDetail,
} from './routeLibrary';

const ENTRY_TIMEOUT_MS = 30_000;
/** A long list can take a minute on a slow connection. After this time, the phone's copy is shown instead. */
const LIBRARY_LIMIT_MS = 15_000;
const NOT_REFRESHED = 'Could not refresh · showing routes saved on this device';

interface LibraryChoice {
  /** "chooser" asks whether to load a GPX file or a saved route. "library" lists the saved routes. */
  openDialog: 'chooser' | 'library' | null;
  error: string | null;
  isLoading: boolean;
  routes: RouteLibrary;
  /** Tells the user if the routes are the phone's copy. */
  notice: string | null;
  loadingId: number | null;
}

const nothing = (): LibraryChoice => ({
  openDialog: null,
  error: null,
  isLoading: false,
  routes: { plannedRoutes: [], completedRoutes: [] },
  notice: null,
  loadingId: null,
});

const state = createStore<LibraryChoice>(nothing);

let current: AbortController | null = null;

function cancel() {
  current?.abort();
  current = null;
  state.setState({ loadingId: null });
}

onAccountChange(() => {
  cancel();
  state.setState(nothing());
});

const close = () => {
  cancel();
  state.setState({ openDialog: null });
};

/**
 * Waits for what is loading. If that takes longer than the limit, it returns the phone's copy. Without a copy, the user
 * has to wait.
 */
async function keptIfLate<Kept>(
  loading: Promise<unknown>,
  limitMs: number,
  readKept: () => Promise<Kept | null>,
): Promise<Kept | null> {
  const isLate = await withTimeout(
    loading.then(() => false),
    limitMs,
    true,
  );
  return isLate ? readKept() : null;
}

/** Shows the phone's copy of the library. Without one, the chooser comes back with the error. */
async function cachedLibraryOr(error: string, notice: string): Promise<Partial<LibraryChoice>> {
  const routes = await readCachedPlannedRouteLibrary();
  return routes ? { openDialog: 'library', routes, notice } : { openDialog: 'chooser', error };
}

async function findLibrary(): Promise<Partial<LibraryChoice>> {
  if (!network.isOnline()) {
    return cachedLibraryOr(
      'Connect once to save your route library on this device for offline use.',
      'Offline routes saved on this device',
    );
  }
  try {
    const loading = loadRouteLibrary();
    const kept = await keptIfLate(loading, LIBRARY_LIMIT_MS, readCachedPlannedRouteLibrary);
    if (kept) return { openDialog: 'library', routes: kept, notice: NOT_REFRESHED };
    await loading;
    const { routes } = routeLibrary.getState();
    return routes ? { openDialog: 'library', routes, notice: null } : {};
  } catch (error) {
    return cachedLibraryOr(apiErrorMessage(error, 'Could not load routes. Please try again.'), NOT_REFRESHED);
  }
}

/**
 * Opens the library, fresh from the service if possible, otherwise from the phone's copy. If neither works, the chooser
 * says why.
 */
async function openLibrary() {
  if (state.getState().isLoading) return;
  const isSameAccount = createAccountCheck();
  state.setState({ openDialog: null, error: null, isLoading: true });
  const found = await findLibrary();
  // Another account may have signed in meanwhile. It hasn't asked for the library.
  if (isSameAccount()) state.setState({ ...found, isLoading: false });
}

function show(entry: PlannedRouteLibraryEntry) {
  void writeCachedPlannedRouteDetail(entry);
  loadPlannedRoute(entry);
  close();
}

/** Loads the details of one route. One of the two requests may fail; rejects if both do. */
async function complete(entry: PlannedRouteLibraryEntry, signal: AbortSignal) {
  const options = { timeoutMs: ENTRY_TIMEOUT_MS, signal };
  const replies = await Promise.allSettled(
    [`/activity/${entry.id}`, `/activity/${entry.id}/gpx-stats`].map(async (path) =>
      (await requestAsUser(path, options)).json(),
    ),
  );
  const [activity, gpx] = replies.map((reply) => (reply.status === 'fulfilled' ? reply.value : null));
  if (activity === null && gpx === null && replies[0]?.status === 'rejected') throw replies[0].reason;
  return hydratePlannedRouteLibraryEntry(entry, activity, gpx);
}

async function handleRouteLibrarySelection(entry: PlannedRouteLibraryEntry) {
  if (state.getState().loadingId !== null) return;
  if (entry.mapPoints) return show(entry);
  const controller = new AbortController();
  current = controller;
  state.setState({ loadingId: entry.id });
  const readKept = () => readCachedPlannedRouteDetail(entry.id);
  try {
    const loading = network.isOnline() ? complete(entry, controller.signal) : null;
    const whole = (loading && (await keptIfLate(loading, ENTRY_TIMEOUT_MS, readKept))) ?? (await loading);
    if (controller.signal.aborted) return;
    if (whole?.mapPoints) return show(whole);
    if (whole) {
      const kind = entry.completed ? 'completed activity' : 'planned route';
      return void dialog.tell('Could not load route', `This ${kind} does not contain route data.`);
    }
    const kept = await readKept();
    if (controller.signal.aborted) return;
    if (kept) return show(kept);
    void dialog.tell(
      'Route not saved offline',
      'Open this route once while connected, then it can be loaded from this device offline.',
    );
  } catch (error) {
    const kept = await readKept();
    if (controller.signal.aborted) return;
    if (kept) return show(kept);
    void dialog.tell('Could not load route', apiErrorMessage(error, 'Check your connection and try again.'));
  } finally {
    if (current === controller) cancel();
  }
}

/** State and actions of the "Load a route" dialogs, which put a route from the user's library on the map. */
export const loadRouteDialog = {
  state,
  open: () => state.setState({ openDialog: 'chooser', error: null }),
  close,
  openLibrary,
  handleRouteLibrarySelection,
};
