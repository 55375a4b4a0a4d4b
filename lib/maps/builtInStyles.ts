import { WEB_BASE_URL } from '@/lib/api/address';
import { build } from '@/platform/build';
import type { MapExpression } from '@/platform/mapView.types';
import type { MapStyle, MapStyleLayer } from './style';
import { MAP_FONT_BOLD, MAP_FONT_REGULAR, MAP_GLYPHS_URL } from './styleCleaning';

/** The id of the satellite style. Users choose it like a published style, but the app itself defines it. */
export const SATELLITE = 'satellite';

/** Shown until the map's style is known. */
export const BLANK_STYLE: MapStyle = {
  version: 8,
  sources: {},
  layers: [{ id: 'background', type: 'background', paint: { 'background-color': '#111111' } }],
};

/** A street map, shown if the chosen style can't be loaded. */
export const RASTER_FALLBACK_STYLE: MapStyle = {
  version: 8,
  glyphs: MAP_GLYPHS_URL,
  sources: {
    osm: {
      type: 'raster',
      tiles: [`${build.streetsOrigin}/{z}/{x}/{y}.png`],
      tileSize: 256,
      attribution: '&copy; OpenStreetMap Contributors',
    },
  },
  layers: [{ id: 'osm-raster', type: 'raster', source: 'osm', minzoom: 0, maxzoom: 22 }],
};

const PLACES = { source: 'sc_places', 'source-layer': 'places_labels' };
const GROUND = { source: 'sc_point', 'source-layer': 'planet_osm_point' };
const isPlace = (...kinds: string[]) => ['in', 'place', ...kinds];

interface Look {
  size: number;
  colour: string;
  isBold?: boolean;
  /** Maximum line width in ems. */
  width?: number;
  halo?: [colour: string, width: number];
  layout?: Record<string, unknown>;
}

const name = (
  id: string,
  source: Record<string, string>,
  zooms: { minzoom: number; maxzoom?: number },
  filter: unknown[] | null,
  { size, colour, isBold, width = 8, halo = ['rgba(0,0,0,0.85)', 2], layout }: Look,
): MapStyleLayer => ({
  id: `sat/labels/${id}`,
  type: 'symbol',
  ...source,
  ...zooms,
  ...(filter && { filter }),
  layout: {
    'text-field': ['get', 'name'] satisfies MapExpression,
    'text-font': [isBold ? MAP_FONT_BOLD : MAP_FONT_REGULAR],
    'text-size': size,
    'text-max-width': width,
    ...layout,
  },
  paint: { 'text-color': colour, 'text-halo-color': halo[0], 'text-halo-width': halo[1] },
});

const CAPITALS = { 'text-transform': 'uppercase' };

/** Satellite pictures with place names on them. */
export const buildSatelliteStyle = (): MapStyle => ({
  version: 8,
  name: 'Scarrowden Satellite',
  glyphs: MAP_GLYPHS_URL,
  sources: {
    'esri-satellite': {
      type: 'raster',
      tiles: [`${build.satelliteOrigin}/ArcGIS/rest/services/World_Imagery/MapServer/tile/{z}/{y}/{x}`],
      tileSize: 256,
      maxzoom: 18,
      attribution: 'Tiles © Esri',
    },
    sc_places: {
      type: 'vector',
      tiles: [`${build.placeTilesOrigin}/mvt/places_labels/{z}/{x}/{y}`],
      minzoom: 9,
      maxzoom: 14,
    },
    sc_point: {
      type: 'vector',
      tiles: [`${build.placeTilesOrigin}/mvt/planet_osm_point/{z}/{x}/{y}`],
      minzoom: 12,
      maxzoom: 14,
    },
    'np-labels': { type: 'geojson', data: `${WEB_BASE_URL}/national-parks-labels.geojson` },
  },
  layers: [
    { id: 'background', type: 'background', paint: { 'background-color': '#000000' } },
    { id: 'satellite', type: 'raster', source: 'esri-satellite', paint: { 'raster-opacity': 1 } },
    name('cities', PLACES, { minzoom: 9 }, ['==', 'place', 'city'], {
      size: 14,
      colour: '#ffffff',
      isBold: true,
    }),
    name('towns', PLACES, { minzoom: 9 }, ['==', 'place', 'town'], {
      size: 12,
      colour: '#f1f5f9',
      isBold: true,
    }),
    name('villages', PLACES, { minzoom: 10 }, ['==', 'place', 'village'], {
      size: 11,
      colour: '#e2e8f0',
      halo: ['rgba(0,0,0,0.85)', 1.5],
    }),
    name('hamlets', PLACES, { minzoom: 12 }, isPlace('hamlet', 'suburb', 'neighbourhood'), {
      size: 10,
      colour: '#cbd5e1',
      width: 6,
      halo: ['rgba(0,0,0,0.85)', 1.5],
    }),
    name(
      'water',
      GROUND,
      { minzoom: 12 },
      [
        'all',
        ['any', ['==', 'natural', 'water'], ['in', 'waterway', 'lake', 'river', 'reservoir']],
        ['>', 'way_area', 50_000],
      ],
      { size: 11, colour: '#93c5fd', halo: ['rgba(0,0,0,0.8)', 1.5] },
    ),
    name(
      'areas',
      GROUND,
      { minzoom: 12 },
      [
        'any',
        ['==', 'boundary', 'national_park'],
        ['in', 'landuse', 'forest', 'wood'],
        ['in', 'natural', 'wood', 'heath'],
      ],
      {
        size: 10,
        colour: '#86efac',
        width: 10,
        halo: ['rgba(0,0,0,0.8)', 1],
        layout: { ...CAPITALS, 'text-letter-spacing': 0.1 },
      },
    ),
    name('national-parks', { source: 'np-labels' }, { minzoom: 5, maxzoom: 11 }, null, {
      size: 12,
      colour: '#86efac',
      isBold: true,
      halo: ['rgba(0,0,0,0.9)', 2],
      layout: { ...CAPITALS, 'text-letter-spacing': 0.12, 'symbol-placement': 'point' },
    }),
  ],
});
