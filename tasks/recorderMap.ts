import { createStore } from 'zustand/vanilla';
import { singleFlight } from '@/lib/async';
import { ensureMapData, type MapData, mapData, readCachedMapData } from '@/lib/maps/mapData';
import { prepareMapStyle } from '@/lib/maps/prepareMapStyle';
import type { MapStyle } from '@/lib/maps/style';
import { liveFellsFromGeoJSON } from '@/lib/recording/liveSummits';
import type { LiveFell } from '@/lib/recording/types';
import { readStored } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { network } from '@/platform/network';

export interface RecorderMap {
  mapStyle: MapStyle | string | null;
  mapStyleId: string | null;
  /** Shown on the live map, and checked for summits. */
  fells: readonly LiveFell[];
}

export const recorderMap = createStore<RecorderMap>(() => ({ mapStyle: null, mapStyleId: null, fells: [] }));

let chosenId: string | null = null;
let shown: Partial<MapData> = {};

/** Keeps the old data where new data is missing: outdated hills are better than none. */
function applyMapData({ config, fells }: MapData) {
  const styles = config && config !== shown.config ? config.styles : [];
  const style =
    styles.find(({ id }) => id === chosenId) ??
    styles.find(({ name }) => name === 'Scarrowden Light') ??
    styles[0];
  recorderMap.setState({
    ...(fells && fells !== shown.fells && { fells: liveFellsFromGeoJSON(fells) }),
    ...(style && { mapStyleId: style.id, mapStyle: prepareMapStyle(style, config!.mapboxToken) }),
  });
  shown = { config, fells };
}

/** Loads the map from the phone's cache, then from the service. Then follows what other screens load. */
export const loadRecorderMap = singleFlight(async (): Promise<void> => {
  const styleId = await readStored('map_style_id');
  if (styleId !== chosenId) shown = { fells: shown.fells };
  chosenId = styleId;
  await readCachedMapData();
  applyMapData(mapData.getState());
  // Subscribing the same listener again has no effect.
  mapData.subscribe(applyMapData);
  await ensureMapData({ endsSession: false });
});

const FIRST_PAUSE_MS = 30_000;
const MAX_PAUSE_MS = 300_000;

/**
 * Keeps trying to load what a walk that began without signal still lacks: when the app comes to the front,
 * when signal returns, and otherwise at growing intervals. Returns a function that stops this.
 */
export function startMapRetries(): () => void {
  let pauseMs = FIRST_PAUSE_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;

  async function ask() {
    clearTimeout(timer);
    if (mapData.getState().isFresh) return;
    await loadRecorderMap().catch(() => {});
    if (isOver || mapData.getState().isFresh) return;
    clearTimeout(timer);
    timer = setTimeout(ask, pauseMs);
    pauseMs = Math.min(MAX_PAUSE_MS, pauseMs * 2);
  }

  const stops = [
    appState.subscribe((state) => {
      if (state === 'active') void ask();
    }),
    network.subscribe((isOnline) => {
      if (isOnline) void ask();
    }),
  ];
  void ask();
  return () => {
    isOver = true;
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
}
