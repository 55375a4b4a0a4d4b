import { createStore } from 'zustand/vanilla';
import { webApi } from '@/lib/api/address';
import { apiErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject, asText } from '@/lib/api/read';
import type { LatLng } from '@/lib/geo';
import { getCurrentPositionWithTimeout } from '@/lib/position';
import { requestAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import { type AutoRouteAlternative, readAlternatives } from './generation';
import { setOpen } from './plannerEdits';
import { applyGeneratedRoute } from './plannerLoads';
import type { RoutePriority } from './plannerState';
import type { PlannerActivityType } from './routeFigures';
import { routeShown } from './showRoute';

const TIMEOUT_MS = 35_000;
const MAX_NOTICE_LENGTH = 2000;

/** The start or destination of a generated route. */
export interface AutoRoutePoint extends LatLng {
  name: string;
  isFell?: true;
  /** Metres. */
  fellHeight?: number;
  fellSlug?: string;
  fellClassification?: { key: string; label: string; slug: string; color: string };
}

export type AutoRoutePointKind = 'start' | 'destination';

export interface AutoRouteCriteria {
  start: AutoRoutePoint | null;
  destination: AutoRoutePoint | null;
  mode: 'loop' | 'point-to-point';
  targetDistanceKm: number;
  activityType: PlannerActivityType;
  routePriority: Exclude<RoutePriority, 'shortest'>;
  terrainPreference: 'fell' | 'low-level';
  startSource: 'parking' | 'bus';
}

interface Results {
  busy: boolean;
  error: string | null;
  /** A message from the service about the routes. */
  notice: string | null;
  alternatives: AutoRouteAlternative[];
  selectedAlternativeId: string | null;
}

interface GeneratorState extends AutoRouteCriteria, Results {
  generateRouteModalVisible: boolean;
  /** Which point the next press on the map sets. */
  autoRoutePickTarget: AutoRoutePointKind | null;
  locationBusy: boolean;
}

const noResults = (): Results => ({
  busy: false,
  error: null,
  notice: null,
  alternatives: [],
  selectedAlternativeId: null,
});

const initialState = (): GeneratorState => ({
  start: null,
  destination: null,
  mode: 'loop',
  targetDistanceKm: 10,
  activityType: 'Hiking',
  routePriority: 'trail',
  terrainPreference: 'fell',
  startSource: 'parking',
  ...noResults(),
  generateRouteModalVisible: false,
  autoRoutePickTarget: null,
  locationBusy: false,
});

const state = createStore<GeneratorState>(initialState);

let current: AbortController | null = null;

function cancel() {
  current?.abort();
  current = null;
  state.setState({ busy: false });
}

onAccountChange(() => {
  cancel();
  state.setState(initialState(), true);
});

/** Changes the criteria and clears the results, which belong to the old ones. */
function choose(criteria: Partial<AutoRouteCriteria>) {
  const now = state.getState();
  const isSame = Object.entries(criteria).every(
    ([key, value]) => now[key as keyof AutoRouteCriteria] === value,
  );
  if (isSame) return;
  cancel();
  state.setState({ ...noResults(), ...criteria });
}

/** A route needs a start or a destination, not both: choosing one clears the other. */
function setAutoRoutePoint(kind: AutoRoutePointKind, point: AutoRoutePoint | null) {
  if (!point) choose({ [kind]: null });
  else if (kind === 'start') choose({ start: point, destination: null, mode: 'loop' });
  else choose({ destination: point, start: null });
}

export const canGenerate = ({ start, destination, mode, busy }: GeneratorState): boolean =>
  !busy && (destination !== null || (start !== null && mode === 'loop'));

async function generate() {
  const { start, destination, mode, targetDistanceKm, activityType, ...choices } = state.getState();
  if (!canGenerate(state.getState())) return;
  const controller = new AbortController();
  current = controller;
  state.setState({ ...noResults(), busy: true });
  const { routePriority, terrainPreference, startSource } = choices;
  try {
    const reply = await requestAsUser(webApi('/route/generate'), {
      ...jsonBody({
        start,
        destination,
        finish: null,
        mode,
        targetDistanceKm,
        activityType,
        routePriority,
        terrainPreference,
        startSource,
      }),
      timeoutMs: TIMEOUT_MS,
      signal: controller.signal,
    });
    const { alternatives: list, notice } = asObject(await reply.json().catch(() => null));
    const alternatives = readAlternatives(list);
    if (!alternatives[0]) throw new Error('No suitable routes were found');
    if (current !== controller) return;
    state.setState({
      alternatives,
      selectedAlternativeId: alternatives[0].id,
      notice: asText(notice)?.slice(0, MAX_NOTICE_LENGTH) || null,
    });
  } catch (error) {
    if (current !== controller) return;
    state.setState({ error: apiErrorMessage(error, 'Routes could not be generated. Please try again.') });
  } finally {
    if (current === controller) cancel();
  }
}

async function pickMyLocationForAutoRoute(kind: AutoRoutePointKind) {
  if (state.getState().locationBusy) return;
  const { start, destination } = state.getState();
  state.setState({ locationBusy: true });
  try {
    const { granted } = await location.requestPermission();
    if (!granted) {
      void dialog.tell(
        'Location permission needed',
        'Allow location access to use your current position as a route point.',
      );
      return;
    }
    const { coords } = await getCurrentPositionWithTimeout('best');
    const now = state.getState();
    // If the user has chosen another point meanwhile, that one stays.
    if (now.start !== start || now.destination !== destination) return;
    setAutoRoutePoint(kind, { lat: coords.latitude, lng: coords.longitude, name: 'My location' });
  } catch {
    void dialog.tell(
      'Location unavailable',
      'Your location could not be found. Choose the point on the map instead.',
    );
  } finally {
    state.setState({ locationBusy: false });
  }
}

/**
 * State and actions of the route generator. The service suggests routes for the user's criteria. The map shows them,
 * and the user can also pick the start or destination there.
 */
export const routeGenerator = {
  state,
  openGenerateRouteModal() {
    setOpen(false);
    state.setState({ generateRouteModalVisible: true, autoRoutePickTarget: null });
  },
  close() {
    cancel();
    state.setState({ generateRouteModalVisible: false });
  },
  choose,
  clearPoint: (kind: AutoRoutePointKind) => setAutoRoutePoint(kind, null),
  generate,
  pickMyLocationForAutoRoute,
  /** Lets the user choose a point on the map. */
  startAutoRoutePick(kind: AutoRoutePointKind) {
    cancel();
    state.setState({ generateRouteModalVisible: false, autoRoutePickTarget: kind });
  },
  cancelPick: () => state.setState({ generateRouteModalVisible: true, autoRoutePickTarget: null }),
  /** Called with the point that the user pressed. `naming` may bring a better name for it later. */
  finishAutoRoutePick(point: AutoRoutePoint, naming?: Promise<string>) {
    const { autoRoutePickTarget: kind } = state.getState();
    if (!kind) return;
    setAutoRoutePoint(kind, point);
    state.setState({ generateRouteModalVisible: true, autoRoutePickTarget: null });
    naming?.then(
      (name) => {
        const now = state.getState();
        const isAsked = now.busy || now.alternatives.length > 0;
        if (now[kind] === point && !isAsked) state.setState({ [kind]: { ...point, name } });
      },
      () => {},
    );
  },
  /** Takes the suggested routes off the map. */
  clearSuggestions() {
    cancel();
    state.setState(noResults());
  },
  selectAutoRouteAlternative: (id: string) => state.setState({ selectedAlternativeId: id }),
  /** Makes the selected route the plan. */
  acceptSuggestion() {
    const { alternatives, selectedAlternativeId, activityType, routePriority } = state.getState();
    const chosen = alternatives.find(({ id }) => id === selectedAlternativeId);
    if (chosen) applyGeneratedRoute(chosen, activityType, routePriority);
  },
};

// A route has been put on the map, from here or elsewhere. The suggestions would hide it.
routeShown.subscribe(() => {
  routeGenerator.clearSuggestions();
  state.setState({ generateRouteModalVisible: false, autoRoutePickTarget: null });
});
