import { createStore } from 'zustand/vanilla';
import type { CarParkFilter } from '@/lib/maps/carParks';
import { mapData } from '@/lib/maps/mapData';
import { readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';
import { mapStyle } from './mapStyle';

interface LayerSwitches {
  parking: boolean;
  busStops: boolean;
  myRoutes: boolean;
  privacyZones: boolean;
  carParkFilter: CarParkFilter;
}

/** Where a switch is kept from one start to the next; the others begin anew. */
const KEYS = {
  parking: 'map_layer_parking',
  busStops: 'map_layer_bus_stops',
  privacyZones: 'map_layer_privacy',
} as const;

type StoredSwitch = keyof typeof KEYS;

export const layerSwitches = createStore<LayerSwitches>(() => ({
  parking: true,
  busStops: true,
  myRoutes: false,
  privacyZones: false,
  carParkFilter: 'all',
}));

/** What the walker has flipped, on this day or another: nothing else may flip it back. */
const chosen = new Set<string>();

/** Some styles are drawn to be seen with car parks or without. */
function followStyle() {
  const { id: shownId } = mapStyle.getState();
  const style = mapData.getState().config?.styles.find(({ id }) => id === shownId);
  const parking = style?.managedLayers.find(({ slug }) => slug === 'parking')?.enabled;
  if (parking !== undefined && !chosen.has('parking')) layerSwitches.setState({ parking });
}

let reading: Promise<void> | null = null;

async function readAll() {
  await Promise.all(
    (Object.keys(KEYS) as StoredSwitch[]).map(async (name) => {
      const stored = await readStored(KEYS[name]);
      if (stored === null || chosen.has(name)) return;
      chosen.add(name);
      layerSwitches.setState({ [name]: stored === '1' });
    }),
  );
  followStyle();
  mapStyle.subscribe(followStyle);
}

export function readLayerSwitches(): Promise<void> {
  reading ??= readAll();
  return reading;
}

export function switchLayer(name: StoredSwitch | 'myRoutes', isOn: boolean) {
  chosen.add(name);
  layerSwitches.setState({ [name]: isOn });
  if (name !== 'myRoutes') secureStore.set(KEYS[name], isOn ? '1' : '0').catch(() => {});
}

export const filterCarParks = (carParkFilter: CarParkFilter) => layerSwitches.setState({ carParkFilter });
