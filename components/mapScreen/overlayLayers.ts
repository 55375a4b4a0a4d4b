import busStop from '@/assets/map-symbols/bus-stop.png';
import parkingFree from '@/assets/map-symbols/parking-free.png';
import parkingPaid from '@/assets/map-symbols/parking-paid.png';
import parkingUnknown from '@/assets/map-symbols/parking-unknown.png';
import { CLASSIFICATION_ICON_IMAGES } from '@/components/maps/hillLayers';
import type { LakeLabelPlan } from '@/lib/maps/basemapLabels';
import { BUS_STOP_MIN_ZOOM } from '@/lib/maps/busStops';
import { SCARROWDEN_WATER_LABEL_STYLE } from '@/lib/maps/labelStyles';
import { MAP_FONT_BOLD, MAP_FONT_REGULAR } from '@/lib/maps/styleCleaning';
import type { MapExpression, MapFilter, MapLayer } from '@/platform/mapView.types';

export const MAP_ICON_IMAGES = {
  ...CLASSIFICATION_ICON_IMAGES,
  'parking-free': parkingFree,
  'parking-paid': parkingPaid,
  'parking-unknown': parkingUnknown,
  'bus-stop': busStop,
};

const IS_CLUSTER: MapFilter = ['has', 'point_count'];
const IS_SINGLE: MapFilter = ['!', ['has', 'point_count']];
const LARGER_FIRST: MapExpression = ['-', 0, ['get', 'point_count']];

const byZoom = (...stops: number[]) => ['interpolate', ['linear'], ['zoom'], ...stops] as MapExpression;

export const SQUARE_LAYERS: MapLayer[] = [
  {
    id: 'offline-area-selection-fill',
    type: 'fill',
    paint: { 'fill-color': '#86efac', 'fill-opacity': 0.12 },
  },
  {
    id: 'offline-area-selection-line',
    type: 'line',
    paint: { 'line-color': '#86efac', 'line-width': 2.5, 'line-opacity': 0.95 },
  },
];

export const PRIVACY_ZONE_LAYERS: MapLayer[] = [
  { id: 'privacy-zones-fill', type: 'fill', paint: { 'fill-color': '#a78bfa', 'fill-opacity': 0.16 } },
  {
    id: 'privacy-zones-outline',
    type: 'line',
    paint: { 'line-color': '#c4b5fd', 'line-width': 1.5, 'line-dasharray': [2, 2], 'line-opacity': 0.8 },
  },
];

const LAKE_MIN_ZOOM = 9;

/** All lakes can be tapped. The app only labels those that the base map doesn't label. */
export function lakeLayers(plan: LakeLabelPlan): MapLayer[] {
  const target: MapLayer = {
    id: 'lakes-hit-target',
    type: 'circle',
    minzoom: LAKE_MIN_ZOOM,
    paint: { 'circle-radius': 12, 'circle-color': '#000000', 'circle-opacity': 0 },
  };
  if (plan.mode === 'basemap' && plan.maxZoom <= LAKE_MIN_ZOOM) return [target];
  const { textColor, textHaloColor, textHaloWidth, textOpacity } = SCARROWDEN_WATER_LABEL_STYLE;
  const label: MapLayer = {
    id: 'lakes-label',
    type: 'symbol',
    minzoom: LAKE_MIN_ZOOM,
    ...(plan.mode === 'basemap' && { maxzoom: plan.maxZoom }),
    ...(plan.mode === 'curated-basemap' && { filter: plan.filter as MapFilter }),
    layout: {
      'text-field': ['get', 'name'],
      'text-font': [MAP_FONT_REGULAR],
      'text-size': byZoom(9, 9, 14, 13),
    },
    paint: {
      'text-color': textColor,
      'text-halo-color': textHaloColor,
      'text-halo-width': textHaloWidth,
      'text-opacity': textOpacity,
    },
  };
  return [target, label];
}

interface LandscapeTier {
  type: string;
  tier: string;
  start: number;
  visible: number;
  fill: string;
  opacity: number;
  edge: string;
  isLabelled?: boolean;
}

/** Protected landscapes are hidden from this zoom on, because they only help on an overview map. */
const LANDSCAPE_END = 9.3;

const PARK = { fill: '#899a6a', edge: '#526c54' };
const SCENIC = { fill: '#6f9b91', opacity: 0.1, edge: '#4d7d73', isLabelled: true };
const LANDSCAPE = { fill: '#b3a976', opacity: 0.11, edge: '#8c8259' };

const OFFICIAL_LANDSCAPE_TIERS: readonly LandscapeTier[] = [
  { type: 'national-park', tier: 'overview', start: 5.4, visible: 5.8, opacity: 0.14, ...PARK },
  { type: 'national-park', tier: 'regional', start: 6.2, visible: 6.6, opacity: 0.15, ...PARK },
  { type: 'national-scenic-area', tier: 'regional', start: 6.5, visible: 6.9, ...SCENIC },
  { type: 'national-scenic-area', tier: 'local', start: 7, visible: 7.4, ...SCENIC },
  { type: 'national-landscape', tier: 'regional', start: 6.6, visible: 7, ...LANDSCAPE, isLabelled: true },
  { type: 'national-landscape', tier: 'local', start: 7, visible: 7.4, ...LANDSCAPE, isLabelled: true },
  {
    type: 'irish-national-park',
    tier: 'regional',
    start: 6.2,
    visible: 6.6,
    fill: '#829d73',
    opacity: 0.13,
    edge: '#526c54',
  },
  { type: 'northern-ireland-aonb', tier: 'regional', start: 6.6, visible: 7, ...LANDSCAPE },
];

const comeAndGo = ({ start, visible }: LandscapeTier, opacity: number) =>
  byZoom(start, 0, visible, opacity, LANDSCAPE_END - 0.3, opacity, LANDSCAPE_END, 0);

const isOfTier = ({ type, tier }: LandscapeTier): MapExpression => [
  'all',
  ['==', ['get', 'boundaryType'], type],
  ['==', ['get', 'displayTier'], tier],
];

export const LANDSCAPE_LAYERS: MapLayer[] = OFFICIAL_LANDSCAPE_TIERS.flatMap((row): MapLayer[] => {
  const shared = { minzoom: row.start, maxzoom: LANDSCAPE_END, filter: isOfTier(row) as MapFilter };
  const id = `official-${row.type}-${row.tier}`;
  return [
    {
      id: `${id}-fill`,
      type: 'fill',
      ...shared,
      paint: { 'fill-color': row.fill, 'fill-opacity': comeAndGo(row, row.opacity) },
    },
    {
      id: `${id}-edge`,
      type: 'line',
      ...shared,
      paint: {
        'line-color': row.edge,
        'line-width': 1.4,
        'line-blur': 0.2,
        'line-opacity': comeAndGo(row, 0.62),
      },
    },
  ];
});

export const LANDSCAPE_NAME_LAYERS: MapLayer[] = OFFICIAL_LANDSCAPE_TIERS.filter(
  ({ isLabelled }) => isLabelled,
).map((row) => ({
  id: `official-${row.type}-${row.tier}-labels`,
  type: 'symbol',
  minzoom: row.start,
  maxzoom: LANDSCAPE_END,
  // Base maps already label the North Pennines.
  filter: ['all', isOfTier(row), ['!=', ['get', 'name'], 'North Pennines']],
  layout: {
    'text-field': ['get', 'name'],
    'text-font': [MAP_FONT_BOLD],
    'text-transform': 'uppercase',
    'text-size': byZoom(row.start, 9, row.visible + 0.6, 11),
    'text-max-width': 9,
    'text-letter-spacing': 0.06,
  },
  paint: {
    'text-color': row.edge,
    'text-halo-color': '#edf2ec',
    'text-halo-width': 1.2,
    'text-opacity': comeAndGo(row, 0.9),
  },
}));

export const MY_ROUTE_LAYERS: MapLayer[] = [
  {
    id: 'saved-routes-line',
    type: 'line',
    layout: { 'line-cap': 'round', 'line-join': 'round' },
    paint: { 'line-color': '#6366f1', 'line-width': 2.5, 'line-opacity': 0.7, 'line-dasharray': [4, 3] },
  },
];

const CLUSTERS = { cluster: true, clusterRadius: 45, clusterMaxZoom: 13 };

export const PARKING_CLUSTERS = {
  ...CLUSTERS,
  clusterProperties: { free_count: ['+', ['case', ['==', ['get', 'fee'], 'free'], 1, 0]] },
};

export const PARKING_LAYERS: MapLayer[] = [
  {
    id: 'parking-clusters',
    type: 'symbol',
    minzoom: 10.6,
    filter: IS_CLUSTER,
    layout: {
      'icon-image': [
        'case',
        ['>', ['get', 'free_count'], ['-', ['get', 'point_count'], ['get', 'free_count']]],
        'parking-free',
        'parking-paid',
      ],
      'icon-size': byZoom(10.6, 0.34, 13, 0.4),
      'symbol-sort-key': LARGER_FIRST,
    },
    paint: { 'icon-opacity': byZoom(10.6, 0.12, 11.1, 0.58, 11.6, 1) },
  },
  {
    id: 'parking-layer',
    type: 'symbol',
    minzoom: 13,
    filter: IS_SINGLE,
    layout: {
      'icon-image': [
        'match',
        ['get', 'fee'],
        'free',
        'parking-free',
        'paid',
        'parking-paid',
        'parking-unknown',
      ],
      'icon-size': 0.4,
      'icon-allow-overlap': true,
    },
  },
];

export const BUS_STOP_CLUSTERS = CLUSTERS;

export const BUS_STOP_LAYERS: MapLayer[] = [
  {
    id: 'bus-stop-clusters',
    type: 'symbol',
    minzoom: BUS_STOP_MIN_ZOOM,
    filter: IS_CLUSTER,
    layout: { 'icon-image': 'bus-stop', 'icon-size': 0.4, 'symbol-sort-key': LARGER_FIRST },
  },
  {
    id: 'bus-stop-layer',
    type: 'symbol',
    minzoom: BUS_STOP_MIN_ZOOM,
    filter: IS_SINGLE,
    layout: { 'icon-image': 'bus-stop', 'icon-size': 0.4, 'icon-allow-overlap': true },
  },
];

export const regionLayers = (colour: string): MapLayer[] => [
  {
    id: 'region-highlight-fill',
    type: 'fill',
    paint: { 'fill-color': colour, 'fill-opacity': 0.07 },
  },
  {
    id: 'region-highlight-line',
    type: 'line',
    paint: { 'line-color': colour, 'line-width': 3, 'line-opacity': 0.8, 'line-dasharray': [4, 3] },
  },
];
