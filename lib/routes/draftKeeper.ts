import type { Feature, FeatureCollection, LineString } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { asObject, asText, boundedObjectArray } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { rememberAccount, whenAccountChanges } from '@/lib/session/accountForgotten';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { network } from '@/platform/network';
import type { RoutePlannerDraft, StoredRouteDraft } from './draftRecord';
import { learnRuns, restoreRuns, storedRunsOf } from './knownRuns';
import { deleteRoutePlannerDraft, readRoutePlannerDraft, writeRoutePlannerDraft } from './plannerDraft';
import { calculatePlannedRoute } from './plannerRouting';
import {
  DEFAULT_ROUTE_NAME,
  isRouteCurrent,
  NO_ROUTE,
  type PlannerState,
  plannerState,
  type RoutePriority,
  setRouteWaypoints,
  settingsOf,
} from './plannerState';
import { normalizePlannerActivityType } from './routeFigures';
import { normaliseMapRouteFells } from './routeHills';
import { parseRouteLine } from './routePayload';
import { routeLineDistanceMetres } from './routePositions';
import { waypointRoutingSignature } from './waypoints';
import { withUniqueIds } from './wholeRoute';

const SAVE_AFTER_MS = 600;
const MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000;
const NOTICE_MS = 4000;

const NOT_RESTORED = 'The previous route draft could not be restored. You can safely start a new route.';
const NOT_SAVED =
  'This route draft is not being saved. Keep Scarrowden open until you finish, or free some device storage and try again.';
const NOT_CLEARED =
  'The old route draft could not be cleared. Close and reopen Scarrowden before planning another route.';

interface DraftNotices {
  /** A plan has been brought back, and waits to be taken up. */
  draftReadyNotice: boolean;
  routeErrorMessage: string | null;
}

const state = createStore<DraftNotices>(() => ({ draftReadyNotice: false, routeErrorMessage: null }));

/** The phone's draft is the plan on show, or an earlier state of it: emptying the plan empties the draft. */
let isHeld = false;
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

function draftOf(planner: PlannerState): RoutePlannerDraft & { routeSignature: string | null } {
  const { waypoints, route, routeName, activityType, routePriority, nextLegMagnetEnabled } = planner;
  return {
    waypoints,
    routeName,
    activityType,
    routePriority,
    nextLegMagnetEnabled,
    importedTraceDraft: route.importedDraftMode,
    confirmedRouteGeoJSON: route.line.length >= 2 ? lineFeature(route.line) : null,
    directRouteGeoJSON: route.directLines.length ? directFeatures(route.directLines) : null,
    // The line may still be that of an earlier list.
    routeSignature: route.lastRoutedSignature,
    routedRuns: storedRunsOf(waypoints, settingsOf(planner)),
    routeStats: route.stats,
    routeFells: route.fells,
    savedAt: Date.now(),
  };
}

let waiting: PlannerState | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

async function keep() {
  clearTimeout(timer);
  const planner = waiting;
  waiting = null;
  if (!planner) return;
  const isEmpty = planner.waypoints.length === 0;
  if (isEmpty && !isHeld) return;
  isHeld = !isEmpty;
  try {
    await (isEmpty ? deleteRoutePlannerDraft() : writeRoutePlannerDraft(draftOf(planner)));
    state.setState({ routeErrorMessage: null });
  } catch {
    state.setState({ routeErrorMessage: isEmpty ? NOT_CLEARED : NOT_SAVED });
  }
}

const KEPT = [
  'waypoints',
  'route',
  'isOwnPlan',
  'routeName',
  'activityType',
  'routePriority',
  'nextLegMagnetEnabled',
] as const;

plannerState.subscribe((planner, before) => {
  if (KEPT.every((key) => planner[key] === before[key])) return;
  if (!planner.isOwnPlan) {
    // What was planned before is kept as it was, and comes back once there is room for it.
    if (planner.waypoints !== before.waypoints) {
      void keep();
      isHeld = false;
      isRestored = false;
      state.setState({ draftReadyNotice: false });
    }
    return;
  }
  waiting = planner;
  clearTimeout(timer);
  timer = setTimeout(keep, SAVE_AFTER_MS);
});

whenAccountChanges(() => {
  void keep();
  isHeld = false;
  isRestored = false;
  restoring = null;
  state.setState({ draftReadyNotice: false, routeErrorMessage: null });
});

const PRIORITIES: RoutePriority[] = ['trail', 'balanced', 'shortest'];

function bringBack(draft: StoredRouteDraft) {
  const { waypoints, routeStats, importedTraceDraft = false } = draft;
  const line = parseRouteLine(draft.confirmedRouteGeoJSON ?? draft.routeGeoJSON);
  const directLines = boundedObjectArray(asObject(draft.directRouteGeoJSON).features).map(parseRouteLine);
  const stats = routeStats ?? null;
  isHeld = true;
  setRouteWaypoints(withUniqueIds(waypoints), {
    routeName: draft.routeName || DEFAULT_ROUTE_NAME,
    activityType: normalizePlannerActivityType(draft.activityType),
    routePriority: PRIORITIES.find((known) => known === draft.routePriority) ?? 'trail',
    nextLegMagnetEnabled: draft.nextLegMagnetEnabled !== false && network.isOnline(),
    planningActive: false,
    isOpen: false,
    isOwnPlan: true,
  });
  const planner = plannerState.getState();
  const settings = settingsOf(planner);
  const lastRoutedSignature =
    asText(asObject(draft).routeSignature) ?? waypointRoutingSignature(planner.waypoints);
  restoreRuns(draft.routedRuns);
  if (line.length >= 2) {
    plannerState.setState({
      route: {
        ...NO_ROUTE,
        line,
        directLines,
        stats,
        fells: normaliseMapRouteFells(draft.routeFells),
        lastRoutedSignature,
        settings,
        loadedTraceMode: importedTraceDraft,
        importedDraftMode: importedTraceDraft,
      },
    });
  }
  if (isRouteCurrent(plannerState.getState())) {
    const distance = stats?.distance || routeLineDistanceMetres(line);
    learnRuns({ waypoints: planner.waypoints, line, directLines, distance }, settings);
  } else if (network.isOnline()) void calculatePlannedRoute();
  state.setState({ draftReadyNotice: true });
  setTimeout(() => state.setState({ draftReadyNotice: false }), NOTICE_MS);
}

const isPlanning = () => plannerState.getState().waypoints.length > 0;

async function readBack() {
  if (isRestored || isPlanning() || !(await readSessionToken())) return;
  const isSameAccount = rememberAccount();
  isRestored = true;
  try {
    const draft = await readRoutePlannerDraft();
    if (!isSameAccount()) return;
    if (isPlanning()) isRestored = false;
    else if (draft && Date.now() - draft.savedAt > MAX_AGE_MS) await deleteRoutePlannerDraft();
    else if (draft?.waypoints.length) bringBack(draft);
  } catch {
    if (!isSameAccount()) return;
    isRestored = false;
    state.setState({ routeErrorMessage: NOT_RESTORED });
  }
}

export const routeDraft = {
  state,
  /**
   * Brings back the plan that was left, once for each account, unless there is one on the map already. To be called
   * whenever the map is in front, and before another route is put there: the plan can then be had back by undoing.
   */
  restoreRoutePlannerDraftOnMap(): Promise<void> {
    restoring ??= readBack().finally(() => {
      restoring = null;
    });
    return restoring;
  },
};
