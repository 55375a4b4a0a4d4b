import { createStore } from 'zustand/vanilla';
import type { LngLat } from '@/lib/geo';
import { onAccountChange } from '@/lib/session/onAccountChange';
import type { PlannerActivityType, RouteStats } from './routeFigures';
import type { PlannedRouteFell } from './routeHills';
import type { RouteWaypoint } from './waypoints';
import { clampRouteWaypoints, waypointRoutingSignature } from './waypoints';

/** How much longer a route may get in order to follow paths. */
export type RoutePriority = 'trail' | 'balanced' | 'shortest';

/**
 * The route as the map and the sheet show it. A new route replaces the whole object, so that nothing of the old one
 * remains.
 */
export interface DisplayedRoute {
  /** Empty without a route. */
  line: LngLat[];
  /** The sections of a track that was recorded with gaps. Empty for any other line. */
  recordedSegments: LngLat[][];
  /** The straight parts of the line. */
  directLines: LngLat[][];
  stats: RouteStats | null;
  fells: PlannedRouteFell[];
  /** Signature of the waypoints that the line was calculated for. */
  lastRoutedSignature: string | null;
  /** The activity and path preference that the line was calculated for, as `settingsOf` writes them. */
  settings: string | null;
  /** A recorded or imported track. It follows its own line, not paths between the waypoints. */
  loadedTraceMode: boolean;
  /** The user has opened the route from an activity's page. */
  openedFromActivity: boolean;
  /** The service couldn't be reached, so legs that should follow paths are straight. */
  straightLineFallbackActive: boolean;
  /** The leg that closes the loop of a track. Its heights may have to be loaded later. */
  closingLine?: LngLat[];
}

export const NO_ROUTE: DisplayedRoute = {
  line: [],
  recordedSegments: [],
  directLines: [],
  stats: null,
  fells: [],
  lastRoutedSignature: null,
  settings: null,
  loadedTraceMode: false,
  openedFromActivity: false,
  straightLineFallbackActive: false,
};

/** A state of the plan that undo and redo can bring back. */
interface PlanSnapshot {
  waypoints: RouteWaypoint[];
  route: DisplayedRoute;
  isOwnPlan: boolean;
}

interface PlanHead {
  routeName: string;
  activityType: PlannerActivityType;
  routePriority: RoutePriority;
}

export type CompletePlan = PlanSnapshot & PlanHead;

/** An undo or redo step. Name and settings are included only if the step changed them. */
type Step = PlanSnapshot & Partial<PlanHead>;

export interface PlannerState extends PlanSnapshot, PlanHead {
  /** Whether the leg to the next new waypoint should follow paths. Offline, it's straight anyway. */
  nextLegMagnetEnabled: boolean;
  /** Taps on the map add waypoints. */
  planningActive: boolean;
  /** The planner's sheet is open. */
  isOpen: boolean;
  isRouting: boolean;
  /** Newest last. */
  undoStack: Step[];
  redoStack: Step[];
}

export const DEFAULT_ROUTE_NAME = 'My Route';

const MAX_STEPS = 50;

const initialState = (): PlannerState => ({
  waypoints: [],
  route: NO_ROUTE,
  // Only the user's own plans are saved as drafts. A route that was only opened must not replace one.
  isOwnPlan: false,
  routeName: DEFAULT_ROUTE_NAME,
  activityType: 'Hiking',
  routePriority: 'trail',
  nextLegMagnetEnabled: true,
  planningActive: false,
  isOpen: false,
  isRouting: false,
  undoStack: [],
  redoStack: [],
});

/** Whether the user has planned nothing since signing in. */
export const isPlannerUnused = ({ isOwnPlan, waypoints, undoStack, redoStack }: PlannerState) =>
  !isOwnPlan && [waypoints, undoStack, redoStack].every((list) => list.length === 0);

export const plannerState = createStore<PlannerState>(initialState);

onAccountChange(() => plannerState.setState(initialState(), true));

type Settings = Pick<PlannerState, 'activityType' | 'routePriority'>;

/** The activity and path preference as one text, which is part of the key of cached runs. */
export const settingsOf = ({ activityType, routePriority }: Settings) => `${activityType}:${routePriority}`;

export function readSettings(settings: string): Settings {
  const [activityType, routePriority] = settings.split(':');
  return { activityType, routePriority } as Settings;
}

/** Whether the line on show fits the waypoints. While a new line is being calculated, the old one stays visible. */
export const isRouteCurrent = ({ waypoints, route }: PlanSnapshot): boolean =>
  route.line.length >= 2 && route.lastRoutedSignature === waypointRoutingSignature(waypoints);

/** Whether the route can be saved, exported and followed. */
export const isRouteReady = (planner: PlannerState): boolean =>
  planner.waypoints.length >= 2 &&
  planner.route.stats !== null &&
  planner.route.settings === settingsOf(planner) &&
  isRouteCurrent(planner);

const withStep = (steps: Step[], step: Step) => [...steps, step].slice(-MAX_STEPS);

const pick = (planner: PlannerState, members: string[]) =>
  Object.fromEntries(
    members.map((member) => [member, planner[member as keyof PlannerState]]),
  ) as never as Step;

/**
 * Call this before every step that the user may want to undo. `changed` names the settings that the step changes
 * besides the plan itself.
 */
export function pushRouteUndoSnapshot(...changed: (keyof PlanHead)[]) {
  const planner = plannerState.getState();
  const step = pick(planner, ['waypoints', 'route', 'isOwnPlan', ...changed]);
  plannerState.setState({ undoStack: withStep(planner.undoStack, step), redoStack: [] });
}

/** Call this before another route replaces the current one. */
export const rememberPlan = () => pushRouteUndoSnapshot('routeName', 'activityType', 'routePriority');

/** Whether a step holds a complete plan of the user's own, not a route that was only opened. */
export const isCompleteOwnPlan = (step: Step): step is CompletePlan =>
  step.isOwnPlan && step.waypoints.length > 0 && step.routeName !== undefined;

/** Takes the newest step off one stack and puts the current state on the other. Null if there is none. */
export function popHistoryStep(direction: 'undo' | 'redo'): Step | null {
  const planner = plannerState.getState();
  const { undoStack, redoStack } = planner;
  const step = (direction === 'undo' ? undoStack : redoStack).at(-1);
  if (!step) return null;
  const present = pick(planner, Object.keys(step));
  plannerState.setState(
    direction === 'undo'
      ? { undoStack: undoStack.slice(0, -1), redoStack: withStep(redoStack, present) }
      : { redoStack: redoStack.slice(0, -1), undoStack: withStep(undoStack, present) },
  );
  return step;
}

/** All changes to the waypoints go through here, because their number is limited. */
export const setRouteWaypoints = (waypoints: RouteWaypoint[], rest: Partial<PlannerState> = {}) =>
  plannerState.setState({ ...rest, waypoints: clampRouteWaypoints(waypoints) });

/** Changes the route on show, unless another one has replaced it meanwhile. */
export function amendRoute(line: LngLat[], change: (route: DisplayedRoute) => Partial<DisplayedRoute>) {
  plannerState.setState(({ route }) =>
    route.line === line ? { route: { ...route, ...change(route) } } : {},
  );
}
