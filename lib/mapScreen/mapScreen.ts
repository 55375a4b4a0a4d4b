import { createStore } from 'zustand/vanilla';
import type { Bounds, LatLng } from '@/lib/geo';
import type { BusStop } from '@/lib/maps/busStops';
import type { CarPark } from '@/lib/maps/carParks';
import type { MapFellFeature } from '@/lib/maps/features';
import type { Lake } from '@/lib/maps/lakes';
import { moveAboveSheets } from './mapCamera';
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
  overlay: MapOverlay | null;
  /** Called once the closed panel or sheet has slid out of view. */
  afterClose: (() => void) | null;
  /** When the offline panel was opened. Right after that, taps don't start a download. */
  offlineOpenedAt: number;
  /** The square with which the user selects an area to download. */
  square: Bounds | null;
}

export const mapScreen = createStore<MapScreenState>(() => ({
  overlay: null,
  afterClose: null,
  offlineOpenedAt: 0,
  square: null,
}));

export const pressGuard = createPressGuard();

const placeOf = (overlay: MapOverlay): LatLng | null => {
  switch (overlay.kind) {
    case 'hill':
      return overlay.hill;
    case 'carPark':
      return overlay.carPark;
    case 'busStop':
      return overlay.busStop;
    case 'lake':
      return overlay.lake;
    default:
      return null;
  }
};

export function openOverlay(overlay: MapOverlay) {
  const place = placeOf(overlay);
  if (place) moveAboveSheets(place);
  const offlineOpenedAt =
    overlay.kind === 'offline' ? performance.now() : mapScreen.getState().offlineOpenedAt;
  mapScreen.setState({ overlay, afterClose: null, offlineOpenedAt });
}

export function closeOverlay(afterClose: (() => void) | null = null) {
  mapScreen.setState({ overlay: null, afterClose });
}

/** For the buttons of the control bar: opens a panel, or closes it if it's open. */
export function togglePanel(kind: MapPanel) {
  if (mapScreen.getState().overlay?.kind === kind) closeOverlay();
  else openOverlay({ kind });
}

/** Called when a closed panel or sheet has slid out of view. */
export function onOverlayHidden() {
  const { afterClose, overlay } = mapScreen.getState();
  if (overlay) return;
  mapScreen.setState({ afterClose: null });
  afterClose?.();
}
