import { createStore } from 'zustand/vanilla';
import type { CarParkFilter } from '@/lib/maps/carParks';
import { mapData } from '@/lib/maps/mapData';
import { readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';
import { mapStyle } from './mapStyle';

interface LayerSwitches {
  showParking: boolean;
  showBusStops: boolean;
  showSavedRoutes: boolean;
  showPrivacyZones: boolean;
  parkingFeeFilter: CarParkFilter;
}

/** Storage keys of the switches that are remembered. The others are reset when the app starts. */
const KEYS = {
  showParking: 'map_layer_parking',
  showBusStops: 'map_layer_bus_stops',
  showPrivacyZones: 'map_layer_privacy',
} as const;

type StoredSwitch = keyof typeof KEYS;

export const layerSwitches = createStore<LayerSwitches>(() => ({
  showParking: true,
  showBusStops: true,
  showSavedRoutes: false,
  showPrivacyZones: false,
  parkingFeeFilter: 'all',
}));

/** The switches that the user has set, now or on an earlier day. Map styles don't change these. */
const chosen = new Set<string>();

/** Applies the map style's own default for car parks, if it has one. */
function followStyle() {
  const { activeStyleId } = mapStyle.getState();
  const style = mapData.getState().config?.styles.find(({ id }) => id === activeStyleId);
  const showParking = style?.managedLayers.find(({ slug }) => slug === 'parking')?.enabled;
  if (showParking !== undefined && !chosen.has('showParking')) layerSwitches.setState({ showParking });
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
  // Don't follow `mapStyle`: choosing another style must not switch the car parks.
  mapData.subscribe(followStyle);
}

export function readLayerSwitches(): Promise<void> {
  reading ??= readAll();
  return reading;
}

export function switchLayer(name: StoredSwitch | 'showSavedRoutes', isOn: boolean) {
  chosen.add(name);
  layerSwitches.setState({ [name]: isOn });
  if (name !== 'showSavedRoutes') secureStore.set(KEYS[name], isOn ? '1' : '0').catch(() => {});
}

export const filterCarParks = (parkingFeeFilter: CarParkFilter) =>
  layerSwitches.setState({ parkingFeeFilter });
