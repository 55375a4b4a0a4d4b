import { hillLayers } from '@/components/maps/hillLayers';
import { MAP_FONT_BOLD, MAP_FONT_REGULAR, MAP_GLYPHS_URL } from '@/lib/maps/styleCleaning';
import { FELL_LABEL_TIERS } from '@/lib/recording/fellTiers';
import { colours } from '@/lib/ui/theme';
import type { MapLayer } from '@/platform/mapView.types';

/** Used if a walk starts before any map configuration has been loaded. */
export const FALLBACK_DARK_RASTER_STYLE = {
  version: 8,
  // Needed for the names of hills and waypoints.
  glyphs: MAP_GLYPHS_URL,
  sources: {
    carto: {
      type: 'raster',
      tiles: ['https://basemaps.cartocdn.com/dark_all/{z}/{x}/{y}.png'],
      tileSize: 256,
    },
  },
  layers: [{ id: 'carto-layer', type: 'raster', source: 'carto' }],
};

const ROUND_LINE = { 'line-cap': 'round', 'line-join': 'round' } as const;

export const FELL_LAYERS = hillLayers('recording-fell-icon-', FELL_LABEL_TIERS, {
  textColor: '#374151',
  textHaloColor: colours.text,
  textHaloWidth: 2.5,
});

export const SUMMIT_LAYERS: MapLayer[] = [
  {
    id: 'recording-summited-rings',
    type: 'circle',
    paint: {
      'circle-radius': 9,
      'circle-color': 'rgba(34,197,94,0.18)',
      'circle-stroke-color': '#22c55e',
      'circle-stroke-width': 2,
    },
  },
];

export const PLANNED_LINE_LAYERS: MapLayer[] = [
  {
    id: 'recording-planned-route-casing',
    type: 'line',
    layout: ROUND_LINE,
    paint: { 'line-color': '#1e1b4b', 'line-width': 8, 'line-opacity': 0.92 },
  },
  {
    id: 'recording-planned-route-line',
    type: 'line',
    layout: ROUND_LINE,
    paint: { 'line-color': colours.lilac, 'line-width': 4, 'line-dasharray': [3, 1.5] },
  },
];

export const WAYPOINT_LAYERS: MapLayer[] = [
  {
    id: 'recording-planned-waypoint-circles',
    type: 'circle',
    paint: {
      'circle-radius': 5,
      'circle-color': colours.violet,
      'circle-opacity': 0.9,
      'circle-stroke-color': '#f0fdf4',
      'circle-stroke-width': 1.5,
    },
  },
  {
    id: 'recording-planned-waypoint-labels',
    type: 'symbol',
    layout: {
      'text-field': ['coalesce', ['get', 'name'], ''],
      'text-font': [MAP_FONT_REGULAR],
      'text-size': 11,
      'text-offset': [0, 1.5],
      'text-padding': 4,
      'text-optional': true,
      'symbol-sort-key': 0,
      'text-variable-anchor': [
        'top',
        'top-left',
        'top-right',
        'right',
        'left',
        'bottom-left',
        'bottom',
        'bottom-right',
      ],
    },
    paint: { 'text-color': '#f5f3ff', 'text-halo-color': '#312e81', 'text-halo-width': 1.2 },
  },
];

export const estimatedTrackLayers = (id: string): MapLayer[] => [
  {
    id: `${id}-line`,
    type: 'line',
    paint: { 'line-color': colours.faint, 'line-width': 2.5, 'line-opacity': 0.7, 'line-dasharray': [4, 3] },
  },
];

export const observedTrackLayers = (id: string, color: string): MapLayer[] => [
  {
    id: `${id}-line`,
    type: 'line',
    layout: ROUND_LINE,
    paint: { 'line-color': color, 'line-width': 3.5, 'line-opacity': 0.95 },
  },
];

export const positionLayers = (color: string): MapLayer[] => [
  {
    id: 'dot-outer',
    type: 'circle',
    paint: { 'circle-radius': 12, 'circle-color': color, 'circle-opacity': 0.25 },
  },
  {
    id: 'dot-inner',
    type: 'circle',
    paint: {
      'circle-radius': 6,
      'circle-color': color,
      'circle-stroke-color': colours.white,
      'circle-stroke-width': 2,
    },
  },
];

export const HEADING_LAYERS: MapLayer[] = [
  {
    id: 'heading-arrow-symbol',
    type: 'symbol',
    layout: {
      'text-field': '↑',
      'text-font': [MAP_FONT_BOLD],
      'text-size': 24,
      'text-rotate': ['get', 'heading'],
      'text-rotation-alignment': 'map',
      'text-pitch-alignment': 'map',
      'text-offset': [0, -0.6],
      'text-allow-overlap': true,
      'text-ignore-placement': true,
    },
    paint: { 'text-color': colours.text, 'text-halo-color': '#052e16', 'text-halo-width': 2.2 },
  },
];
