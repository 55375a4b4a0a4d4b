import type { LatLng } from '@/lib/geo';
import { dialog } from '@/platform/dialog';
import { network } from '@/platform/network';
import { calculatePlannedRoute, closeLoadedTraceLoop, stopRouting } from './plannerRouting';
import {
  DEFAULT_ROUTE_NAME,
  isCompleteOwnPlan,
  isRouteCurrent,
  isRouteReady,
  NO_ROUTE,
  type PlannerState,
  plannerState,
  popHistoryStep,
  pushRouteUndoSnapshot,
  type RoutePriority,
  setRouteWaypoints,
  settingsOf,
} from './plannerState';
import type { PlannerActivityType } from './routeFigures';
import { routeShown } from './showRoute';
import type { RouteWaypoint } from './waypoints';
import {
  canAppendRouteLoopWaypoint,
  canAppendRouteWaypoint,
  closingWaypoint,
  generateWaypointId,
  isAtSamePlace,
  isRouteLooped,
  MAX_ROUTE_WAYPOINTS,
  segmentRoutingMode,
  withIncomingRoutingMode,
  withoutWaypoint,
  withWaypointName,
} from './waypoints';

/** A place for a new waypoint. On a hill, it also has the hill's details. */
export type NewWaypoint = Omit<RouteWaypoint, 'id' | 'routingMode'>;

let isLimitTold = false;

function alertLimit() {
  if (isLimitTold) return;
  isLimitTold = true;
  void dialog
    .tell(
      'Waypoint limit reached',
      `A route can contain up to ${MAX_ROUTE_WAYPOINTS} waypoints. Remove one before adding another.`,
      'OK',
    )
    .finally(() => {
      isLimitTold = false;
    });
}

const nextFollowsPaths = () => plannerState.getState().nextLegMagnetEnabled && network.isOnline();

/** Applies an edit by the user, which can be undone. */
function edit(waypoints: RouteWaypoint[]) {
  pushRouteUndoSnapshot();
  setRouteWaypoints(waypoints, { isOwnPlan: true });
}

/** Renames a waypoint once a better name than its position has been found, unless the user has renamed it. */
function nameLate({ id, name: provisional }: RouteWaypoint, name: string) {
  const isMeant = (waypoint: RouteWaypoint) => waypoint.id === id && waypoint.name === provisional;
  const renamed = <State extends { waypoints: RouteWaypoint[] }>(state: State): State =>
    state.waypoints.some(isMeant)
      ? { ...state, waypoints: state.waypoints.map((point) => (isMeant(point) ? { ...point, name } : point)) }
      : state;
  // Rename it in the undo and redo steps too. Otherwise, undoing a later edit would bring back the old name.
  plannerState.setState((planner) => ({
    ...renamed(planner),
    undoStack: planner.undoStack.map(renamed),
    redoStack: planner.redoStack.map(renamed),
  }));
}

/** Adds a waypoint at the end. False if the route is full, which the user is told. */
export function appendRouteWaypoint(point: NewWaypoint, naming?: Promise<string>): boolean {
  const { waypoints } = plannerState.getState();
  if (isAtSamePlace(point, waypoints.at(-1))) return true;
  if (!canAppendRouteWaypoint(waypoints.length)) {
    alertLimit();
    return false;
  }
  const waypoint: RouteWaypoint = { ...point, id: generateWaypointId() };
  edit([...waypoints, withIncomingRoutingMode(waypoint, waypoints.length, nextFollowsPaths())]);
  if (waypoints.length > 0) void calculatePlannedRoute();
  naming?.then(
    (name) => nameLate(waypoint, name),
    () => {},
  );
  return true;
}

/** Starts a new plan at this point. Undo brings the previous plan back. */
export function startAt(point: NewWaypoint) {
  edit([{ ...point, id: generateWaypointId() }]);
  plannerState.setState({ planningActive: true });
  void calculatePlannedRoute();
}

export function removeRouteWaypoint(index: number) {
  edit(withoutWaypoint(plannerState.getState().waypoints, index));
  if (plannerState.getState().waypoints.length === 0)
    plannerState.setState({ planningActive: true, isOpen: true });
  void calculatePlannedRoute();
}

export function renameRouteWaypoint(index: number, name: string) {
  if (name.trim()) edit(withWaypointName(plannerState.getState().waypoints, index, name.trim()));
}

/** Switches the leg that leads to this waypoint between paths and a straight line. */
export function toggleWaypointRoutingMode(index: number) {
  const { waypoints } = plannerState.getState();
  if (index <= 0 || index >= waypoints.length) return;
  const isDirect = segmentRoutingMode(waypoints[index]) === 'direct';
  edit(
    waypoints.map((waypoint, i) => (i === index ? withIncomingRoutingMode(waypoint, i, isDirect) : waypoint)),
  );
  const planner = plannerState.getState();
  // If the leg is switched back, the route comes back as it was. An imported track then keeps its own heights. A route
  // from a time without signal would bring back its warning, too.
  const before = planner.undoStack.findLast(
    ({ route }) => !route.straightLineFallbackActive && isRouteReady({ ...planner, route }),
  );
  if (!before) return void calculatePlannedRoute();
  stopRouting();
  plannerState.setState({ route: before.route });
}

export const retryRouting = () => void calculatePlannedRoute();

function applyRouteHistorySnapshot(direction: 'undo' | 'redo') {
  const step = popHistoryStep(direction);
  if (!step) return;
  stopRouting();
  plannerState.setState(step);
  if (!isRouteReady(plannerState.getState())) void calculatePlannedRoute();
  if (step.waypoints.length === 0) plannerState.setState({ planningActive: true, isOpen: false });
  // The step has brought back another plan, which may be far away. The map moves there.
  if (step.routeName !== undefined) routeShown.emit({ line: step.route.line, from: 'planned' });
}

export const undoRouteEdit = () => applyRouteHistorySnapshot('undo');
export const redoRouteEdit = () => applyRouteHistorySnapshot('redo');

/** Clears the route on show. Undo can still bring back the user's own plans that it had replaced. */
export function clearPlannedRoute() {
  stopRouting();
  plannerState.setState({
    waypoints: [],
    route: NO_ROUTE,
    routeName: DEFAULT_ROUTE_NAME,
    undoStack: plannerState.getState().undoStack.filter(isCompleteOwnPlan),
    redoStack: [],
    planningActive: true,
    isOpen: false,
  });
}

export async function toggleNextLegMode() {
  if (network.isOnline()) {
    plannerState.setState(({ nextLegMagnetEnabled }) => ({ nextLegMagnetEnabled: !nextLegMagnetEnabled }));
  } else {
    await dialog.tell(
      'You’re offline',
      'New legs use straight lines until you reconnect. Straight lines do not follow paths or avoid hazards.',
    );
  }
}

function changeSettings(change: { activityType: PlannerActivityType } | { routePriority: RoutePriority }) {
  const { waypoints, ...planner } = plannerState.getState();
  if (settingsOf({ ...planner, ...change }) === settingsOf(planner)) return;
  if (waypoints.length > 0) pushRouteUndoSnapshot('activityType', 'routePriority');
  plannerState.setState({ ...change, ...(waypoints.length > 0 && { isOwnPlan: true }) });
  if (waypoints.length >= 2) void calculatePlannedRoute();
}

export const setActivityType = (activityType: PlannerActivityType) => changeSettings({ activityType });
export const setRoutePriority = (routePriority: RoutePriority) => changeSettings({ routePriority });

export const setRouteName = (routeName: string) =>
  plannerState.setState(({ waypoints, isOwnPlan }) => ({
    routeName,
    isOwnPlan: isOwnPlan || waypoints.length > 0,
  }));
export const setPlanning = (planningActive: boolean) => plannerState.setState({ planningActive });
export const setOpen = (isOpen: boolean) => plannerState.setState({ isOpen });

/** Whether another waypoint can be added, even if only the one that closes the loop. */
export const canExtendRoute = ({ waypoints }: Pick<PlannerState, 'waypoints'>): boolean =>
  canAppendRouteWaypoint(waypoints.length) ||
  (!isRouteLooped(waypoints) && canAppendRouteLoopWaypoint(waypoints.length));

let loopPromptBusy = false;

/** Offers to close the loop after the user has pressed the start marker. */
export async function promptLoopBackToStart() {
  const [start] = plannerState.getState().waypoints;
  if (loopPromptBusy || !start) return;
  loopPromptBusy = true;
  const answer = await dialog
    .ask(
      'Loop back to start?',
      'Add a final leg from your last waypoint to the start. The start marker will become S/F.',
      [
        { answer: 'keep', text: 'Keep route', style: 'cancel' },
        { answer: 'loop', text: 'Loop back to start' },
      ],
    )
    .finally(() => {
      loopPromptBusy = false;
    });
  const { waypoints } = plannerState.getState();
  // The plan may have changed while the question was open.
  if (answer === 'loop' && waypoints[0]?.id === start.id && !isRouteLooped(waypoints)) await closeLoop(start);
}

async function closeLoop(start: LatLng) {
  const planner = plannerState.getState();
  const { waypoints, route } = planner;
  if (!canAppendRouteLoopWaypoint(waypoints.length)) return alertLimit();
  const closing = closingWaypoint(start, nextFollowsPaths());
  if (route.loadedTraceMode && isRouteCurrent(planner)) return closeLoadedTraceLoop(closing);
  edit([...waypoints, closing]);
  plannerState.setState({ planningActive: true });
  await calculatePlannedRoute();
}
