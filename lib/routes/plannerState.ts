import { createStore } from 'zustand/vanilla';
import type { LngLat } from '@/lib/geo';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import type { PlannerActivityType, RouteStats } from './routeFigures';
import type { PlannedRouteFell } from './routeHills';
import type { RouteWaypoint } from './waypoints';
import { clampRouteWaypoints, waypointRoutingSignature } from './waypoints';

/** How much a way along paths may cost in distance. */
export type RoutePriority = 'trail' | 'balanced' | 'shortest';

/** The route as the map and the sheet show it: replaced as a whole, so that nothing of an older one stays. */
export interface RouteOnShow {
  /** Empty without a route. */
  line: LngLat[];
  /** The recorded sections of a track with gaps; none for any other line. */
  recordedSegments: LngLat[][];
  /** The straight legs, each a line of its own. */
  directLines: LngLat[][];
  stats: RouteStats | null;
  fells: PlannedRouteFell[];
  /** Of the waypoints that the line belongs to. */
  lastRoutedSignature: string | null;
  /** Activity and preference for which it was routed. */
  settings: string | null;
  /** A recorded or imported track, which leads along its own line and not along paths between the waypoints. */
  loadedTraceMode: boolean;
  /** The user has come from an activity's page to look at its line. */
  openedFromActivity: boolean;
  /** The service couldn't be reached: legs meant to follow paths are straight. */
  straightLineFallbackActive: boolean;
  /** The leg that closes a track, while its heights are still to come. */
  closingLine?: LngLat[];
}

export const NO_ROUTE: RouteOnShow = {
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

/** A state of the plan to come back to. */
interface PlanSnapshot {
  waypoints: RouteWaypoint[];
  route: RouteOnShow;
  isOwnPlan: boolean;
}

interface PlanHead {
  routeName: string;
  activityType: PlannerActivityType;
  routePriority: RoutePriority;
}

export type WholePlan = PlanSnapshot & PlanHead;

/** What taking a step back leads to. Name and settings are there only when the step changed them. */
type Step = PlanSnapshot & Partial<PlanHead>;

export interface PlannerState extends PlanSnapshot, PlanHead {
  /** Whether the leg to the next new waypoint is to follow paths, which it can't without signal. */
  nextLegMagnetEnabled: boolean;
  /** Taps on the map add waypoints. */
  planningActive: boolean;
  /** The planner's sheet is there. */
  isOpen: boolean;
  isRouting: boolean;
  /** Newest last. */
  undoStack: Step[];
  redoStack: Step[];
}

export const DEFAULT_ROUTE_NAME = 'My Route';

const MOST_STEPS = 50;

const initialState = (): PlannerState => ({
  waypoints: [],
  route: NO_ROUTE,
  // What was only opened to be looked at takes no older plan's place on the phone.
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

/** Whether nothing has been planned since the sign-in. */
export const isUntouched = ({ isOwnPlan, waypoints, undoStack, redoStack }: PlannerState) =>
  !isOwnPlan && [waypoints, undoStack, redoStack].every((list) => list.length === 0);

export const plannerState = createStore<PlannerState>(initialState);

whenAccountChanges(() => plannerState.setState(initialState(), true));

type Settings = Pick<PlannerState, 'activityType' | 'routePriority'>;

/** What ways are asked and known for, as one text. */
export const settingsOf = ({ activityType, routePriority }: Settings) => `${activityType}:${routePriority}`;

export function readSettings(settings: string): Settings {
  const [activityType, routePriority] = settings.split(':');
  return { activityType, routePriority } as Settings;
}

/** Whether the line on show belongs to the waypoints: while a new one is on its way, the old one stays to be seen. */
export const isRouteCurrent = ({ waypoints, route }: PlanSnapshot): boolean =>
  route.line.length >= 2 && route.lastRoutedSignature === waypointRoutingSignature(waypoints);

/** Whether the route can be saved, exported and followed. */
export const isRouteReady = (planner: PlannerState): boolean =>
  planner.waypoints.length >= 2 &&
  planner.route.stats !== null &&
  planner.route.settings === settingsOf(planner) &&
  isRouteCurrent(planner);

const withStep = (steps: Step[], step: Step) => [...steps, step].slice(-MOST_STEPS);

const pick = (planner: PlannerState, members: string[]) =>
  Object.fromEntries(
    members.map((member) => [member, planner[member as keyof PlannerState]]),
  ) as never as Step;

/** Before every step that the user may want to take back, with what it changes beside the plan itself. */
export function pushRouteUndoSnapshot(...changed: (keyof PlanHead)[]) {
  const planner = plannerState.getState();
  const step = pick(planner, ['waypoints', 'route', 'isOwnPlan', ...changed]);
  plannerState.setState({ undoStack: withStep(planner.undoStack, step), redoStack: [] });
}

/** Before another route takes the place of the present one. */
export const rememberPlan = () => pushRouteUndoSnapshot('routeName', 'activityType', 'routePriority');

/** A plan of the user's own, whole. Others were only opened to be looked at. */
export const isOwnWhole = (step: Step): step is WholePlan =>
  step.isOwnPlan && step.waypoints.length > 0 && step.routeName !== undefined;

/** Takes the newest step off one pile and puts the present state on the other; null when there is none. */
export function takeStep(direction: 'undo' | 'redo'): Step | null {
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

/** Every change of the list comes through here, for it may grow only so long. */
export const setRouteWaypoints = (waypoints: RouteWaypoint[], rest: Partial<PlannerState> = {}) =>
  plannerState.setState({ ...rest, waypoints: clampRouteWaypoints(waypoints) });

/** Changes the route on show, unless another one has taken its place meanwhile. */
export function amendRoute(line: LngLat[], change: (route: RouteOnShow) => Partial<RouteOnShow>) {
  plannerState.setState(({ route }) =>
    route.line === line ? { route: { ...route, ...change(route) } } : {},
  );
}
