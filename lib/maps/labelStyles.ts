/** How the app's own map labels hills and water and marks the direction of a route. */

import type { MapFeatureCollection } from './features';
import type { MapStyle, MapStyleLayer } from './style';

export const SCARROWDEN_FELL_LABEL_STYLE = {
  textColor: '#2e2e2e',
  textHaloColor: '#f5f0e8',
  textHaloWidth: 1.5,
} as const;

export const SCARROWDEN_SATELLITE_FELL_LABEL_STYLE = {
  textColor: '#f1f5f9',
  textHaloColor: 'rgba(0,0,0,0.85)',
  textHaloWidth: 1.5,
} as const;

export const SCARROWDEN_WATER_LABEL_STYLE = {
  textColor: '#3f7892',
  textHaloColor: '#eef5f4',
  textHaloWidth: 1.1,
  textOpacity: 1,
} as const;

export const SCARROWDEN_ROUTE_DIRECTION_ARROW = Object.freeze({
  /** Names the same arrow to the service, which draws it in its route pictures. */
  contract: 'open-chevron-v1',
  nativeGlyph: '>',
  nativeTextSize: 14,
  nativeSpacing: 64,
  nativeColor: '#f8fafc',
  nativeHaloColor: 'rgba(17,24,39,0.92)',
  nativeHaloWidth: 1,
  opacity: 1,
});

export const NATIVE_CAIRN_ICON_SOURCE_PX = 114;
export const NATIVE_CAIRN_ICON_SCALE = 0.36;
export const FELL_WAYPOINT_RING_GAP_PX = 8;
export const FELL_WAYPOINT_BACKPLATE_COLOR = '#0f172a';

/** Hills of one band of heights, which share the zooms and sizes of their marks and names. */
export interface NativeFellTier {
  id: string;
  minzoom: number;
  /** Above this height in metres … */
  minH: number;
  /** … and up to this one. */
  maxH: number;
  /** Size of the mark as a factor. */
  sz: number;
  /** Text size of the name. */
  tsz: number;
  textMinzoom: number;
  /** Holds the subsidiary tops, which every other tier leaves out. */
  topsOnly: boolean;
  /** How far the name stands below the mark's centre, in ems. */
  toff: number;
}

const markerPx = (size: number) => NATIVE_CAIRN_ICON_SOURCE_PX * size * NATIVE_CAIRN_ICON_SCALE;

/** Makes tiers for marks of a given size in pixels by their factor, so that names stand just below them. */
export const tiersWithMarks =
  (markPx: (size: number) => number) =>
  (
    id: string,
    minzoom: number,
    [minH, maxH]: [number, number],
    sz: number,
    tsz: number,
    textMinzoom: number,
    topsOnly = false,
  ): NativeFellTier => {
    const toff = Math.round((markPx(sz) / 2 / tsz + 0.45) * 100) / 100;
    return { id, minzoom, minH, maxH, sz, tsz, textMinzoom, topsOnly, toff };
  };

const tier = tiersWithMarks(markerPx);

export const NATIVE_FELL_TIERS: readonly NativeFellTier[] = [
  tier('tx', 7, [1100, 9999], 0.94, 12, 9),
  tier('t0', 8, [1000, 1100], 0.88, 12, 10),
  tier('t1', 9, [930, 1000], 0.88, 12, 10),
  tier('t2', 10, [850, 930], 0.76, 11, 11),
  tier('t3', 11, [750, 850], 0.68, 11, 12),
  tier('t4', 12, [600, 750], 0.61, 10, 12.5),
  tier('t5', 12, [400, 600], 0.54, 10, 13),
  tier('t6', 12, [0, 400], 0.47, 10, 14),
  tier('t7', 14, [0, 9999], 0.44, 9, 15, true),
];

const LARGEST_MARK = 0.94;

/** Diameter of the ring around a waypoint's hill mark. */
export function getFellWaypointRingSize(size: number): number {
  const usable = Number.isFinite(size) && size > 0 ? size : LARGEST_MARK;
  return Math.round(markerPx(usable)) + FELL_WAYPOINT_RING_GAP_PX;
}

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
  const names = [String(layer.id ?? ''), String(layer['source-layer'] ?? '')];
  return PEAK_LABEL_FRAGMENTS.some((fragment) => names.some((name) => name.includes(fragment)));
}

/** The app names the hills itself, so the base map's own names for them go. */
export function stripBasemapPeakLabelLayers<Style extends MapStyle>(style: Style): Style {
  if (!Array.isArray(style.layers)) return style;
  return { ...style, layers: style.layers.filter((layer) => !isBasemapPeakLabelLayer(layer)) };
}

export type LakeLabelPlan =
  | { mode: 'runtime' }
  /** The base map names its water from this zoom on. */
  | { mode: 'basemap'; maxZoom: number }
  /** The style names some lakes itself; the filter passes the others. */
  | { mode: 'curated-basemap'; filter: unknown[] };

const LEAST_LAKE_ZOOM = 9;
const SAME_LAKE_KM = 3;
const KM_PER_DEGREE = 111;
const OSM_TILES = /\btile\.openstreetmap\.org\//;

const isVisible = (layer: MapStyleLayer) => layer.layout?.visibility !== 'none';

function isWaterLabel(layer: MapStyleLayer): boolean {
  const id = String(layer.id ?? '').toLowerCase();
  return (
    id === 'sat/labels/water' ||
    (id === 'sc/labels/water/medium' && layer.source !== 'lake-labels') ||
    (id.startsWith('sc/labels/water/') && layer.source === 'sc_point') ||
    id.startsWith('os/cartographictext/label/water')
  );
}

function drawsOpenStreetMap(style: MapStyle): boolean {
  return (style.layers ?? []).some((layer) => {
    const source = layer.type === 'raster' && isVisible(layer) ? style.sources?.[String(layer.source)] : null;
    const tiles = source?.type === 'raster' && Array.isArray(source.tiles) ? source.tiles : [];
    return tiles.some((tile) => typeof tile === 'string' && OSM_TILES.test(tile));
  });
}

/** The position of a named point, when both are usable. */
function namedPoint(feature: MapFeatureCollection['features'][number]) {
  const { name, id } = feature.properties ?? {};
  const [lng, lat] = feature.geometry?.type === 'Point' ? feature.geometry.coordinates : [];
  if (typeof name !== 'string' || !Number.isFinite(lng) || !Number.isFinite(lat)) return null;
  return { name, id, lng: lng as number, lat: lat as number };
}

/** Decides which lakes the app has to name itself on a style. */
export function planNativeLakeLabels(
  style: MapStyle | null | undefined,
  curatedLakes: MapFeatureCollection | null | undefined,
  runtimeLakes: MapFeatureCollection | null | undefined,
): LakeLabelPlan {
  if (!style || typeof style !== 'object' || Array.isArray(style)) return { mode: 'runtime' };
  const layers = Array.isArray(style.layers) ? style.layers : [];
  const labels = layers.filter((layer) => layer.type === 'symbol' && isVisible(layer));
  const water = labels.filter(isWaterLabel);
  if (water.length > 0) {
    const zooms = water.map(({ minzoom }) => (Number.isFinite(minzoom) ? Number(minzoom) : 0));
    return { mode: 'basemap', maxZoom: Math.max(LEAST_LAKE_ZOOM, Math.min(...zooms)) };
  }
  if (drawsOpenStreetMap(style)) return { mode: 'basemap', maxZoom: LEAST_LAKE_ZOOM };

  const isCurated = labels.some(
    ({ id, source }) => source === 'lake-labels' && /water|lake/i.test(String(id)),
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
