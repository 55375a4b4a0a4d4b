import { createStore } from 'zustand/vanilla';
import type { Bounds, LatLng } from '@/lib/geo';
import type { BusStop } from '@/lib/maps/busStops';
import type { CarPark } from '@/lib/maps/carParks';
import type { MapFellFeature } from '@/lib/maps/features';
import type { Lake } from '@/lib/maps/lakes';
import { keepAboveSheets } from './mapCamera';
import { createPressGuard } from './pressGuard';

export type MapPanel = 'search' | 'fells' | 'layers' | 'offline';

export type ShownHill = MapFellFeature['properties'] & LatLng;

/** What is open over the map: a panel, a sheet or a modal. Only one of them is open at a time. */
export type MapOverlay =
  | { kind: MapPanel }
  | { kind: 'record' }
  | { kind: 'help' }
  | { kind: 'hill'; hill: ShownHill }
  | { kind: 'carPark'; carPark: CarPark }
  | { kind: 'busStop'; busStop: BusStop & LatLng }
  | { kind: 'lake'; lake: Lake };

interface MapScreenState {
  over: MapOverlay | null;
  /** Called once the closed panel or sheet has slid out of view. */
  next: (() => void) | null;
  /** When the offline panel was opened. Right after that, taps don't start a download. */
  offlineOpenedAt: number;
  /** The square with which the user selects an area to download. */
  square: Bounds | null;
}

export const mapScreen = createStore<MapScreenState>(() => ({
  over: null,
  next: null,
  offlineOpenedAt: 0,
  square: null,
}));

export const pressGuard = createPressGuard();

const placeOf = (over: MapOverlay): LatLng | null => {
  switch (over.kind) {
    case 'hill':
      return over.hill;
    case 'carPark':
      return over.carPark;
    case 'busStop':
      return over.busStop;
    case 'lake':
      return over.lake;
    default:
      return null;
  }
};

export function openOver(over: MapOverlay) {
  const place = placeOf(over);
  if (place) keepAboveSheets(place);
  const offlineOpenedAt = over.kind === 'offline' ? Date.now() : mapScreen.getState().offlineOpenedAt;
  mapScreen.setState({ over, next: null, offlineOpenedAt });
}

export function closeOver(next: (() => void) | null = null) {
  mapScreen.setState({ over: null, next });
}

/** For the buttons of the control bar: opens a panel, or closes it if it's open. */
export function togglePanel(kind: MapPanel) {
  if (mapScreen.getState().over?.kind === kind) closeOver();
  else openOver({ kind });
}

/** Called when a closed panel or sheet has slid out of view. */
export function overHasGone() {
  const { next, over } = mapScreen.getState();
  if (over) return;
  mapScreen.setState({ next: null });
  next?.();
}
