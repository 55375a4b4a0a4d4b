import { createStore } from 'zustand/vanilla';
import { wait } from '@/lib/async';
import { getCurrentPositionWithTimeout } from '@/lib/position';
import { location } from '@/platform/location';
import type { LocationFix } from '@/platform/location.types';
import { position } from '@/platform/position';
import { countJourneys, flyTo, mapCamera } from './mapCamera';

export interface LocationIssue {
  text: string;
  /** The user can only solve this in the phone's settings. */
  isInSettings?: true;
}

interface Locating {
  /** The app may show the user's position. */
  isAllowed: boolean;
  isBusy: boolean;
  /** The map shows the user's position, or is moving there. */
  isLocated: boolean;
  /** Why the user's position isn't available. */
  issue: LocationIssue | null;
}

export const locateState = createStore<Locating>(() => ({
  isAllowed: false,
  isBusy: false,
  isLocated: false,
  issue: null,
}));

const MIN_ZOOM = 13;
const NO_POSITION = { text: 'Your location cannot be detected right now. Move outside or check GPS.' };
const NOT_ALLOWED = { text: 'Location permission is needed to find you.' };
const REFUSED: LocationIssue = {
  text: 'Location access is off. Enable it in your device settings.',
  isInSettings: true,
};

/**
 * The map's journeys when the search for the user's position began. If there are more by now, the map shows a search
 * result, a route or the like, and stays there. Null if the user has moved the map since: it then stays, too.
 */
let journeys: number | null = null;

/** Checks whether the location permission is granted, without asking the user for it. */
export async function readLocationPermission() {
  const permission = await location.permission().catch(() => null);
  // Until now, any issue was about the missing permission.
  if (permission?.granted && !locateState.getState().isAllowed)
    locateState.setState({ isAllowed: true, issue: null });
}

export function onMapMovedByUser() {
  journeys = null;
  if (locateState.getState().isLocated) locateState.setState({ isLocated: false });
}

function flyToPosition({ coords }: LocationFix, durationMs: number) {
  if (journeys !== countJourneys()) return;
  const zoom = Math.max(mapCamera.getState().zoom, MIN_ZOOM);
  flyTo([coords.longitude, coords.latitude], zoom, durationMs);
  journeys = countJourneys();
}

/** Whether the new position is better than the one that the map already shows. */
function isBetter({ coords }: LocationFix, known: LocationFix): boolean {
  const isElsewhere =
    Math.abs(coords.latitude - known.coords.latitude) > 0.0008 ||
    Math.abs(coords.longitude - known.coords.longitude) > 0.0012;
  const isFiner = coords.accuracy != null && coords.accuracy < (known.coords.accuracy ?? Infinity);
  return isElsewhere || isFiner;
}

async function mayLocate(): Promise<boolean> {
  if (locateState.getState().isAllowed) return true;
  const answer = await location.requestPermission().catch(() => null);
  if (answer?.granted) {
    locateState.setState({ isAllowed: true, issue: null });
    return true;
  }
  locateState.setState({ issue: answer?.canAskAgain ? NOT_ALLOWED : REFUSED });
  return false;
}

/** Moves the map to the user: first to the last known position, then to a fresh GPS fix. */
export async function locateUser() {
  if (locateState.getState().isBusy) return;
  locateState.setState({ isBusy: true });
  if (!(await mayLocate())) return locateState.setState({ isBusy: false });
  journeys = countJourneys();
  locateState.setState({ isLocated: true });
  const known = await position.lastKnown({ maxAgeMs: 45_000, requiredAccuracyM: 7500 }).catch(() => null);
  if (known) flyToPosition(known, 220);
  const fresh = await getCurrentPositionWithTimeout('high').catch(() => null);
  if (fresh && (!known || isBetter(fresh, known))) flyToPosition(fresh, known ? 450 : 700);
  if (fresh || !known) locateState.setState({ issue: fresh ? null : NO_POSITION });
  await wait(1000);
  locateState.setState({ isBusy: false, isLocated: false });
}
