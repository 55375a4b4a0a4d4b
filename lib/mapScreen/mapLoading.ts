import { createStore } from 'zustand/vanilla';
import { onConnectionRestored } from '@/lib/api/connection';
import { attempt } from '@/lib/async';
import { BLANK_STYLE } from '@/lib/maps/builtInStyles';
import { mapData, readCachedMapConfig, readCachedMapData, refreshMapData } from '@/lib/maps/mapData';
import { loadOverlay } from '@/lib/maps/overlays';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { network } from '@/platform/network';
import { offlinePacks } from '@/platform/offlinePacks';
import { readLayerSwitches } from './layerSwitches';
import { fallBackToStreets, mapStyle, readChosenStyle } from './mapStyle';

interface MapLoading {
  /** 0 to 1. */
  progress: number;
  /** The map has been drawn, or the user doesn't have to wait for it any longer. */
  mapOverlaysReady: boolean;
  /** The service couldn't be reached, so the map shows the phone's saved data. */
  isStale: boolean;
}

export const mapLoading = createStore<MapLoading>(() => ({
  progress: 0.1,
  mapOverlaysReady: false,
  isStale: false,
}));

const MAX_WAIT_MS = 5000;
/** How long the hills wait for the base map to be drawn first. */
const STYLE_WAIT_MS = 1500;
const RETRY_MS = 5000;
const MAX_RETRIES = 3;
const TILE_CACHE_BYTES = 250 * 1024 ** 2;

/** Shows the street map if the app doesn't know the map styles yet. */
function showStreetsIfBlank() {
  const isBlank = mapStyle.getState().document === BLANK_STYLE;
  if (isBlank && mapData.getState().config === null) fallBackToStreets();
}

export function finishMapLoading() {
  showStreetsIfBlank();
  mapLoading.setState({ mapOverlaysReady: true, progress: 1 });
}

/** Resolves once the camera can be moved. */
export const whenMapReady = () =>
  new Promise<void>((resolve) => {
    if (mapLoading.getState().mapOverlaysReady) return resolve();
    const unsubscribe = mapLoading.subscribe(({ mapOverlaysReady }) => {
      if (!mapOverlaysReady) return;
      unsubscribe();
      resolve();
    });
  });

let styleDrawn: () => void = () => {};
const firstStyle = new Promise<void>((resolve) => {
  styleDrawn = resolve;
});

/** Called when the map view has drawn everything in view. */
export function onMapDrawn() {
  // This was only the blank style, which is shown until the real one is known.
  if (mapStyle.getState().document === BLANK_STYLE) return;
  styleDrawn();
  if (!mapLoading.getState().mapOverlaysReady) finishMapLoading();
}

let started: Promise<void> | null = null;
let retries = 0;
let timer: ReturnType<typeof setTimeout> | undefined;

/** Requests the map data, and retries a few times if that fails. */
async function refresh() {
  clearTimeout(timer);
  for (const overlay of ['lakes', 'landscapes', 'landscapeLabels'] as const) void loadOverlay(overlay);
  await readCachedMapData();
  const hasCome = network.isOnline() && (await refreshMapData());
  mapLoading.setState({ isStale: !hasCome, progress: 0.75 });
  showStreetsIfBlank();
  if (hasCome || !network.isOnline() || retries >= MAX_RETRIES) return;
  retries += 1;
  timer = setTimeout(refresh, retries * RETRY_MS);
}

/** Requests the map data again if the last request failed. */
export function retryStaleMapData() {
  if (network.isOnline() && mapLoading.getState().isStale) void refresh();
}

onConnectionRestored(() => {
  retries = 0;
  retryStaleMapData();
});

// The next account has to load its own map data.
onAccountChange(() => {
  started = null;
  clearTimeout(timer);
  retries = 0;
});

async function start() {
  setTimeout(finishMapLoading, MAX_WAIT_MS);
  offlinePacks.setAmbientCacheSize(TILE_CACHE_BYTES).catch(() => {});
  await Promise.all([readCachedMapConfig(), readChosenStyle(), readLayerSwitches()]);
  // If the style is known, draw the map before reading the large hill catalogue.
  if (mapData.getState().config) await attempt(() => firstStyle, STYLE_WAIT_MS);
  void refresh();
}

/** Loads the map's data, once for each account. */
export function startMapLoading() {
  started ??= start();
  return started;
}
