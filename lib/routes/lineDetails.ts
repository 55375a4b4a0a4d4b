import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { onConnectionRestored } from '@/lib/api/connection';
import { asObject } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { network } from '@/platform/network';
import { fetchElevations } from './heights';
import { joinLoopElevationProfiles } from './legs';
import { amendRoute, type DisplayedRoute, plannerState } from './plannerState';
import type { RouteStats } from './routeFigures';
import { figuresOfProfile, type PlannerActivityType } from './routeFigures';
import { normaliseMapRouteFells, type PlannedRouteFell } from './routeHills';
import { evenlySample } from './routePositions';

const PROFILE_POINTS = 100;
const CLOSING_LEG_POINTS = 40;
const HILL_SEARCH_POINTS = 2000;
const HILL_SEARCH_TIMEOUT_MS = 30_000;

/** Lines whose hills the service has already returned. */
const searched = new WeakSet<LngLat[]>();

/** Whether to load the elevation profile. An activity's page has already shown it, unless the heights are unknown. */
const lacksHeights = ({ stats, openedFromActivity }: DisplayedRoute) =>
  stats !== null && !stats.elevationProfile && (!openedFromActivity || stats.elevationUnavailable === true);

async function fetchProfile({ line, stats, closingLine, directLines }: DisplayedRoute, signal: AbortSignal) {
  const base = stats?.pendingLoopBaseProfile ?? [];
  const closing = closingLine ?? directLines[0];
  if (base.length < 2 || !closing) return fetchElevations(evenlySample(line, PROFILE_POINTS), signal);
  const heights = await fetchElevations(evenlySample(closing, CLOSING_LEG_POINTS), signal);
  return joinLoopElevationProfiles(base, heights);
}

/** If the route came with its own ascent and time, it keeps them. */
const withProfile = (stats: RouteStats, profile: number[], activityType: PlannerActivityType): RouteStats =>
  stats.elevationUnavailable
    ? figuresOfProfile(stats.distance, profile, activityType)
    : { ...stats, elevationProfile: profile };

async function fetchLoadedRouteElevation(shown: DisplayedRoute, signal: AbortSignal) {
  const profile = await fetchProfile(shown, signal);
  if (signal.aborted || profile.length < 2) return;
  const { activityType } = plannerState.getState();
  amendRoute(shown.line, ({ stats }) => ({ stats: stats && withProfile(stats, profile, activityType) }));
}

async function findFells(line: LngLat[], signal: AbortSignal): Promise<PlannedRouteFell[]> {
  const coordinates = evenlySample(line, HILL_SEARCH_POINTS);
  const reply = await fetchJsonAsUser(webApi('/fells/nearby'), {
    ...jsonBody({ coordinates }),
    timeoutMs: HILL_SEARCH_TIMEOUT_MS,
    signal,
  });
  const scale = (line.length - 1) / (coordinates.length - 1);
  return normaliseMapRouteFells(asObject(reply).fells).map((fell) => ({
    ...fell,
    routeIndex: fell.routeIndex === null ? null : Math.round(fell.routeIndex * scale),
  }));
}

async function refreshRouteFells({ line }: DisplayedRoute, signal: AbortSignal) {
  const fells = await findFells(line, signal);
  if (signal.aborted) return;
  searched.add(line);
  amendRoute(line, () => ({ fells }));
}

let current = new AbortController();

/** Loads the heights and hills that the line on show still lacks. What fails is tried again when the signal returns. */
function complete() {
  current.abort();
  current = new AbortController();
  const { route } = plannerState.getState();
  if (route.line.length < 2 || !network.isOnline()) return;
  if (lacksHeights(route)) fetchLoadedRouteElevation(route, current.signal).catch(() => {});
  if (!searched.has(route.line)) refreshRouteFells(route, current.signal).catch(() => {});
}

plannerState.subscribe(({ route, isOpen }, before) => {
  const isNew = route.line !== before.route.line || (lacksHeights(route) && !lacksHeights(before.route));
  // Opening the planner retries what couldn't be loaded before.
  if (isNew || (isOpen && !before.isOpen)) complete();
});

onConnectionRestored(complete);
