import type { Feature, FeatureCollection, LineString } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { asObject, asText, boundedObjectArray } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { network } from '@/platform/network';
import type { RoutePlannerDraft, StoredRouteDraft } from './draftRecord';
import { buildDirectLines } from './legs';
import { deleteRoutePlannerDraft, readRoutePlannerDraft, writeRoutePlannerDraft } from './plannerDraft';
import { calculatePlannedRoute } from './plannerRouting';
import {
  type CompletePlan,
  DEFAULT_ROUTE_NAME,
  type DisplayedRoute,
  isCompleteOwnPlan,
  isPlannerUnused,
  isRouteCurrent,
  isRouteReady,
  NO_ROUTE,
  type PlannerState,
  plannerState,
  type RoutePriority,
  settingsOf,
} from './plannerState';
import { normalizePlannerActivityType } from './routeFigures';
import { normaliseMapRouteFells } from './routeHills';
import { parseRouteLine } from './routePayload';
import { routeLineDistanceMetres } from './routePositions';
import { cachedRunsForDraft, cacheRunsOfRoute, restoreCachedRuns } from './runCache';
import { withUniqueIds } from './showRoute';
import { recoverMixedRoutingRuns } from './storedRuns';
import { clampRouteWaypoints, waypointRoutingSignature } from './waypoints';

const SAVE_AFTER_MS = 600;
const MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000;
const NOTICE_MS = 4000;

const NOT_RESTORED = 'The previous route draft could not be restored. You can safely start a new route.';
const NOT_SAVED =
  'This route draft is not being saved. Keep Scarrowden open until you finish, or free some device storage and try again.';
const NOT_CLEARED =
  'The old route draft could not be cleared. Close and reopen Scarrowden before planning another route.';

interface DraftNotices {
  /** A draft has been restored, and the user can resume it. */
  draftReadyNotice: boolean;
  routeErrorMessage: string | null;
}

const state = createStore<DraftNotices>(() => ({ draftReadyNotice: false, routeErrorMessage: null }));

/** True once the stored draft has been read or replaced. Until then, it must not be deleted. */
let isRestored = false;
let restoring: Promise<void> | null = null;

const lineFeature = (coordinates: LngLat[]): Feature<LineString> => ({
  type: 'Feature',
  properties: {},
  geometry: { type: 'LineString', coordinates },
});

const directFeatures = (lines: LngLat[][]): FeatureCollection<LineString> => ({
  type: 'FeatureCollection',
  features: lines.map((line) => ({ ...lineFeature(line), properties: { routingMode: 'direct' } })),
});

const draftOf = ({ waypoints, route, routeName, ...planner }: CompletePlan): RoutePlannerDraft => ({
  waypoints,
  routeName,
  activityType: planner.activityType,
  routePriority: planner.routePriority,
  importedTraceDraft: route.loadedTraceMode,
  confirmedRouteGeoJSON: route.line.length >= 2 ? lineFeature(route.line) : null,
  directRouteGeoJSON: route.directLines.length ? directFeatures(route.directLines) : null,
  // The line may still belong to earlier waypoints or settings.
  routeSignature: route.lastRoutedSignature,
  routeSettings: route.settings,
  routedRuns: cachedRunsForDraft(waypoints, settingsOf(planner)),
  routeStats: route.stats,
  routeFells: route.fells,
  savedAt: Date.now(),
});

let waiting: PlannerState | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

/**
 * Saves the user's newest own plan, even while another route is on show, and the own plan before it. Looking at another
 * route must not lose either of them.
 */
async function autosaveRoutePlannerDraft() {
  clearTimeout(timer);
  const planner = waiting;
  waiting = null;
  if (!planner) return;
  const [newest, replaced] = [...planner.undoStack, planner].filter(isCompleteOwnPlan).reverse();
  // There is no own plan to save, and the stored draft couldn't be read yet. Keep it for the next try.
  if (!newest && !isRestored) return;
  isRestored = true;
  try {
    await (newest
      ? writeRoutePlannerDraft({
          ...draftOf(newest),
          nextLegMagnetEnabled: planner.nextLegMagnetEnabled,
          replaced: replaced && draftOf(replaced),
        })
      : deleteRoutePlannerDraft());
    state.setState({ routeErrorMessage: null });
  } catch {
    state.setState({ routeErrorMessage: newest ? NOT_SAVED : NOT_CLEARED });
  }
}

const SAVED_FIELDS = [
  'waypoints',
  'route',
  'isOwnPlan',
  'routeName',
  'activityType',
  'routePriority',
  'nextLegMagnetEnabled',
] as const;

plannerState.subscribe((planner, before) => {
  if (SAVED_FIELDS.every((key) => planner[key] === before[key])) return;
  // The planner was reset because the account changed. Save the last plan now; its draft stays on the phone.
  if (isPlannerUnused(planner)) return void autosaveRoutePlannerDraft();
  // Another route is on the map now, so "Resume" would open the wrong one.
  if (!planner.isOwnPlan) state.setState({ draftReadyNotice: false });
  waiting = planner;
  clearTimeout(timer);
  timer = setTimeout(autosaveRoutePlannerDraft, SAVE_AFTER_MS);
});

onAccountChange(() => {
  isRestored = false;
  restoring = null;
  state.setState({ draftReadyNotice: false, routeErrorMessage: null });
});

const PRIORITIES: RoutePriority[] = ['trail', 'balanced', 'shortest'];

function planOf(draft: RoutePlannerDraft): CompletePlan {
  const { routeStats: stats = null, importedTraceDraft = false, ...stored } = draft;
  const waypoints = clampRouteWaypoints(withUniqueIds(draft.waypoints));
  const activityType = normalizePlannerActivityType(draft.activityType);
  const routePriority = PRIORITIES.find((known) => known === draft.routePriority) ?? 'trail';
  const settings = settingsOf({ activityType, routePriority });
  const line = parseRouteLine(draft.confirmedRouteGeoJSON ?? draft.routeGeoJSON);
  const savedLines = boundedObjectArray(asObject(draft.directRouteGeoJSON).features).map(parseRouteLine);
  // If the draft lacks its straight parts, they are drawn anew, provided that the line contains them.
  const isIncomplete =
    !savedLines.length && recoverMixedRoutingRuns(waypoints, line, [], settings).length > 0;
  const directLines = isIncomplete ? buildDirectLines(waypoints) : savedLines;
  const route: DisplayedRoute = {
    ...NO_ROUTE,
    line,
    directLines,
    stats,
    fells: normaliseMapRouteFells(draft.routeFells),
    lastRoutedSignature: asText(stored.routeSignature) ?? waypointRoutingSignature(waypoints),
    settings: asText(stored.routeSettings) ?? settings,
    loadedTraceMode: importedTraceDraft,
  };
  const plan = { waypoints, route: line.length >= 2 ? route : NO_ROUTE, activityType, routePriority };
  restoreCachedRuns(draft.routedRuns);
  if (isRouteCurrent({ ...plan, isOwnPlan: true })) {
    const distance = stats?.distance || routeLineDistanceMetres(line);
    cacheRunsOfRoute({ waypoints, line, directLines, distance }, route.settings!);
  }
  return { ...plan, routeName: draft.routeName || DEFAULT_ROUTE_NAME, isOwnPlan: true };
}

function restoreDraft({ replaced, nextLegMagnetEnabled, ...draft }: StoredRouteDraft) {
  plannerState.setState({
    ...planOf(draft),
    undoStack: replaced ? [planOf(replaced)] : [],
    nextLegMagnetEnabled: nextLegMagnetEnabled !== false,
    planningActive: false,
    isOpen: false,
  });
  const planner = plannerState.getState();
  // Offline, recalculate only if the line fits the waypoints: it's then kept, and only the settings may change back.
  // Any other plan would get straight lines. It waits for the signal instead.
  if (!isRouteReady(planner) && (network.isOnline() || isRouteCurrent(planner))) void calculatePlannedRoute();
  state.setState({ draftReadyNotice: true });
  setTimeout(() => state.setState({ draftReadyNotice: false }), NOTICE_MS);
}

const isPlanning = () => plannerState.getState().waypoints.length > 0;

async function loadDraft() {
  if (isRestored || isPlanning() || !(await readSessionToken())) return;
  const isSameAccount = createAccountCheck();
  isRestored = true;
  try {
    const draft = await readRoutePlannerDraft();
    if (!isSameAccount()) return;
    if (isPlanning()) isRestored = false;
    else if (draft && Date.now() - draft.savedAt > MAX_AGE_MS) await deleteRoutePlannerDraft();
    else if (draft?.waypoints.length) restoreDraft(draft);
  } catch {
    if (!isSameAccount()) return;
    isRestored = false;
    state.setState({ routeErrorMessage: NOT_RESTORED });
  }
}

export const routeDraft = {
  state,
  /**
   * Restores the draft that the user left, once per account, unless the map already shows a plan. Call this whenever
   * the map comes to the front, and before another route is put there. Undo can then bring the draft back.
   */
  restoreRoutePlannerDraftOnMap(): Promise<void> {
    restoring ??= loadDraft().finally(() => {
      restoring = null;
    });
    return restoring;
  },
};
