/** Finds out which hills and lakes a base map labels itself, so that none is labelled twice. */

import type { Point } from 'geojson';
import { asText, boundedObjectArray, isObject } from '@/lib/api/read';
import type { MapFeatureCollection } from './features';
import type { MapStyle, MapStyleLayer } from './style';

const PEAK_LABEL_FRAGMENTS = [
  'Landform',
  'Spot Height',
  'Spot_Height',
  'SpotHeight',
  'Summit',
  'Mountain',
  'Hill',
  'Peak',
  'Fell',
  'Moor',
  'Natural',
  'OS/Names/Local/Land',
  'OS/Names/District/Land',
  'OS/Names/Local/Natural',
  'OS/Names/District/Natural',
  'OS/Names/Local/Topograph',
  'OS/Names/District/Topograph',
];

export function isBasemapPeakLabelLayer(layer: MapStyleLayer): boolean {
  if (layer.type !== 'symbol') return false;
  const names = [asText(layer.id) ?? '', asText(layer['source-layer']) ?? ''];
  return PEAK_LABEL_FRAGMENTS.some((fragment) => names.some((name) => name.includes(fragment)));
}

/** Removes the base map's hill labels, because the app draws its own. */
export function stripBasemapPeakLabelLayers<Style extends MapStyle>(style: Style): Style {
  if (!Array.isArray(style.layers)) return style;
  return { ...style, layers: style.layers.filter((layer) => !isBasemapPeakLabelLayer(layer)) };
}

export type LakeLabelPlan =
  | { mode: 'runtime' }
  /** From this zoom on, the base map labels the water. Below it, the app does. */
  | { mode: 'basemap'; maxZoom: number }
  /** The style labels some lakes itself. The filter selects the others. */
  | { mode: 'curated-basemap'; filter: unknown[] };

const MIN_LAKE_ZOOM = 9;
const SAME_LAKE_KM = 3;
const KM_PER_DEGREE = 111;
const OSM_TILES = /\btile\.openstreetmap\.org\//;

const isVisible = (layer: MapStyleLayer) => layer.layout?.visibility !== 'none';

function isWaterLabel(layer: MapStyleLayer): boolean {
  const id = (asText(layer.id) ?? '').toLowerCase();
  return (
    id === 'sat/labels/water' ||
    (id === 'sc/labels/water/medium' && layer.source !== 'lake-labels') ||
    (id.startsWith('sc/labels/water/') && layer.source === 'sc_point') ||
    id.startsWith('os/cartographictext/label/water')
  );
}

function drawsOpenStreetMap({ sources }: MapStyle, layers: MapStyleLayer[]): boolean {
  return layers.some((layer) => {
    const source = layer.type === 'raster' && isVisible(layer) ? sources?.[asText(layer.source) ?? ''] : null;
    const tiles = source?.type === 'raster' && Array.isArray(source.tiles) ? source.tiles : [];
    return tiles.some((tile) => typeof tile === 'string' && OSM_TILES.test(tile));
  });
}

/** The name, id and position of a point. Null if its name or position is invalid. */
function namedPoint(feature: MapFeatureCollection['features'][number] | null) {
  const { name, id } = feature?.properties ?? {};
  const { type, coordinates } = (feature?.geometry ?? {}) as Partial<Point>;
  const [lng, lat] = type === 'Point' && Array.isArray(coordinates) ? coordinates : [];
  if (typeof name !== 'string' || !Number.isFinite(lng) || !Number.isFinite(lat)) return null;
  return { name, id, lng: lng as number, lat: lat as number };
}

/** Decides which lakes the app has to label on this style. */
export function planNativeLakeLabels(
  style: MapStyle | null | undefined,
  curatedLakes: MapFeatureCollection | null | undefined,
  runtimeLakes: MapFeatureCollection | null | undefined,
): LakeLabelPlan {
  if (!isObject(style)) return { mode: 'runtime' };
  const layers: MapStyleLayer[] = boundedObjectArray(style.layers, Number.MAX_VALUE);
  const labels = layers.filter((layer) => layer.type === 'symbol' && isVisible(layer));
  const water = labels.filter(isWaterLabel);
  if (water.length > 0) {
    const zooms = water.map(({ minzoom }) => (Number.isFinite(minzoom) ? Number(minzoom) : 0));
    return { mode: 'basemap', maxZoom: Math.max(MIN_LAKE_ZOOM, Math.min(...zooms)) };
  }
  if (drawsOpenStreetMap(style, layers)) return { mode: 'basemap', maxZoom: MIN_LAKE_ZOOM };

  const isCurated = labels.some(
    ({ id, source }) => source === 'lake-labels' && /water|lake/i.test(asText(id) ?? ''),
  );
  if (!isCurated || !Array.isArray(curatedLakes?.features) || !Array.isArray(runtimeLakes?.features)) {
    return { mode: 'runtime' };
  }
  const curated = curatedLakes.features.map(namedPoint);
  const named = runtimeLakes.features.flatMap((feature) => {
    const lake = namedPoint(feature);
    if (!lake || typeof lake.id !== 'string') return [];
    const isSameLake = curated.some(
      (other) =>
        other?.name === lake.name &&
        KM_PER_DEGREE *
          Math.hypot((lake.lng - other.lng) * Math.cos((lake.lat * Math.PI) / 180), lake.lat - other.lat) <
          SAME_LAKE_KM,
    );
    return isSameLake ? [lake.id] : [];
  });
  if (named.length === 0) return { mode: 'runtime' };
  return { mode: 'curated-basemap', filter: ['!', ['in', ['get', 'id'], ['literal', named]]] };
}
