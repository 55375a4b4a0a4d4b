import { UPLAND_LEVELS_M } from '../country/ground';

/** The colours of a map style. Static map pictures use the same ones. */
export interface Palette {
  sea: string;
  land: string;
  /** One colour for each of `UPLAND_LEVELS_M`. */
  upland: [string, string, string, string];
  wood: string;
  water: string;
  shore: string;
  stream: string;
  border: string;
  path: string;
  road: Record<'motorway' | 'main' | 'road' | 'lane', string>;
  /** For lanes when zoomed out. They have no edges there, and would hardly show in their normal colour. */
  farLane: string;
  roadEdge: string;
  text: string;
  quietText: string;
  waterText: string;
  parkText: string;
  halo: string;
}

const LIGHT: Palette = {
  sea: '#c3dbe3',
  land: '#eaeddb',
  upland: ['#eae6cd', '#e4dabb', '#dacaa7', '#cdb895'],
  wood: '#c3d6ad',
  water: '#9fcbdd',
  shore: '#6fa5bd',
  stream: '#7fb4cb',
  border: '#8f8574',
  path: '#9b4a2f',
  road: { motorway: '#7fa6c4', main: '#e6a387', road: '#f0d08e', lane: '#ffffff' },
  farLane: '#a89c84',
  roadEdge: '#a89c84',
  text: '#34322b',
  quietText: '#5c584c',
  waterText: '#2f6d88',
  parkText: '#5d7a52',
  halo: '#f7f4e8',
};

const DARK: Palette = {
  sea: '#10191e',
  land: '#20261f',
  upland: ['#292e24', '#32352a', '#3d3e31', '#4a4839'],
  wood: '#263a25',
  water: '#21475a',
  shore: '#39708a',
  stream: '#2f6179',
  border: '#6f6a5c',
  path: '#cf8d63',
  road: { motorway: '#4c6d88', main: '#83604e', road: '#6d6143', lane: '#4f5148' },
  farLane: '#6a6c60',
  roadEdge: '#13150f',
  text: '#e6e4d8',
  quietText: '#b4b3a4',
  waterText: '#8dc4dc',
  parkText: '#9dbb8e',
  halo: '#161913',
};

export const MAP_STYLES = [
  { id: 'light', name: 'Scarrowden Light', palette: LIGHT },
  { id: 'dark', name: 'Scarrowden Dark', palette: DARK },
];

const REGULAR = ['Outfit Regular'];
const BOLD = ['Outfit Bold'];

/** `stops` are zoom levels and sizes in turn. */
const byZoom = (...stops: number[]) => ['interpolate', ['exponential', 1.4], ['zoom'], ...stops];

/** A layer with lines of certain kinds, drawn with round ends. */
const line = (id: string, layer: string, kinds: string[], minzoom: number, paint: object) => ({
  id,
  type: 'line',
  source: 'scarrowden',
  'source-layer': layer,
  minzoom,
  filter: ['in', ['get', 'kind'], ['literal', kinds]],
  layout: { 'line-cap': 'round', 'line-join': 'round' },
  paint,
});

/** The names of roads, paths or rivers, written along them. */
const nameAlong = (layer: string, minzoom: number, layout: object, paint: object) => ({
  id: `${layer}/name`,
  type: 'symbol',
  source: 'scarrowden',
  'source-layer': layer,
  minzoom,
  filter: ['has', 'name'],
  layout: {
    'symbol-placement': 'line',
    'symbol-spacing': 400,
    'text-field': ['get', 'name'],
    'text-font': REGULAR,
    'text-size': 10.5,
    ...layout,
  },
  paint,
});

const CLOSEST = 16;

/** Kind, first zoom, width there, and width when zoomed in. Later kinds are drawn on top. */
const ROADS: [kind: keyof Palette['road'], minzoom: number, narrow: number, wide: number][] = [
  ['lane', 11, 0.8, 8],
  ['road', 9.5, 0.9, 11],
  ['main', 7.5, 0.8, 13],
  ['motorway', 7, 1.1, 15],
];

const laneColour = ({ farLane, road }: Palette, minzoom: number) => [
  'interpolate',
  ['linear'],
  ['zoom'],
  ...[minzoom + 0.8, farLane],
  ...[minzoom + 1.6, road.lane],
];

/** Kind, first zoom, text size there, and size when zoomed in. When names collide, later kinds win. */
const PLACES: [kind: string, minzoom: number, small: number, large: number][] = [
  ['pass', 12.5, 10, 13],
  ['hamlet', 12, 10.5, 14],
  ['village', 10.5, 10.5, 16],
  ['town', 7.5, 10.5, 18],
  ['city', 7, 12, 22],
];

/** `origin` makes the style's addresses absolute. A token lets its tiles be downloaded for offline use. */
export function styleDocument(
  { name, palette }: (typeof MAP_STYLES)[number],
  origin = '',
  offlineToken = '',
) {
  const token = offlineToken && `?offlineToken=${offlineToken}`;
  const halo = (width: number) => ({ 'text-halo-color': palette.halo, 'text-halo-width': width });
  return {
    version: 8,
    name,
    center: [-3.088, 54.46],
    zoom: 11,
    glyphs: `${origin}/api/mobile/map-fonts/{fontstack}/{range}.pbf`,
    sources: {
      scarrowden: {
        type: 'vector',
        tiles: [`${origin}/api/mobile/scarrowden-tiles/{z}/{x}/{y}${token}`],
        minzoom: 7,
        maxzoom: 14,
        attribution: 'Coast: Natural Earth',
      },
      // Shows land where there are no tiles: when zoomed far out, and outside a downloaded area.
      'land-fallback': {
        type: 'geojson',
        data: `${origin}/map-boundaries/scarrowden-land-fallback.geojson`,
        tolerance: 0.1,
      },
      parks: { type: 'geojson', data: `${origin}/national-parks-labels.geojson` },
    },
    layers: [
      { id: 'background', type: 'background', paint: { 'background-color': palette.sea } },
      {
        id: 'land-fallback',
        type: 'fill',
        source: 'land-fallback',
        paint: { 'fill-color': palette.land },
      },
      {
        id: 'land',
        type: 'fill',
        source: 'scarrowden',
        'source-layer': 'land',
        // With antialiasing, the coarse land below would show through between two tiles.
        paint: { 'fill-color': palette.land, 'fill-antialias': false },
      },
      {
        id: 'upland',
        type: 'fill',
        source: 'scarrowden',
        'source-layer': 'upland',
        paint: {
          'fill-color': [
            'step',
            ['get', 'metres'],
            palette.land,
            ...UPLAND_LEVELS_M.flatMap((metres, at) => [metres, palette.upland[at]]),
          ],
        },
      },
      {
        id: 'wood',
        type: 'fill',
        source: 'scarrowden',
        'source-layer': 'wood',
        paint: { 'fill-color': palette.wood, 'fill-opacity': byZoom(7, 0.5, 10, 0.85) },
      },
      {
        id: 'sea',
        type: 'fill',
        source: 'scarrowden',
        'source-layer': 'sea',
        paint: { 'fill-color': palette.sea, 'fill-antialias': false },
      },
      {
        id: 'coast',
        type: 'line',
        source: 'scarrowden',
        'source-layer': 'coast',
        paint: { 'line-color': palette.shore, 'line-width': byZoom(7, 0.6, 14, 1.6) },
      },
      line('river', 'river', ['river'], 8, {
        'line-color': palette.stream,
        'line-width': byZoom(8, 0.7, 12, 1.7, 16, 6),
      }),
      line('beck', 'river', ['beck'], 11, {
        'line-color': palette.stream,
        'line-width': byZoom(11, 0.7, 16, 3),
      }),
      {
        id: 'water',
        type: 'fill',
        source: 'scarrowden',
        'source-layer': 'water',
        paint: { 'fill-color': palette.water, 'fill-outline-color': palette.shore },
      },
      {
        id: 'border',
        type: 'line',
        source: 'scarrowden',
        'source-layer': 'border',
        paint: { 'line-color': palette.border, 'line-width': 1.2, 'line-dasharray': [4, 3] },
      },
      line('path', 'path', ['path'], 10, {
        'line-color': palette.path,
        'line-width': byZoom(10, 0.7, 13, 1.5, 16, 2.6),
        'line-dasharray': [3, 1.6],
        'line-opacity': byZoom(10, 0.55, 12, 0.9),
      }),
      ...ROADS.map(([kind, minzoom, narrow, wide]) =>
        line(`road/${kind}/edge`, 'road', [kind], minzoom + 1, {
          'line-color': palette.roadEdge,
          'line-width': byZoom(minzoom, narrow + 1.4, CLOSEST, wide + 1.6),
        }),
      ),
      ...ROADS.map(([kind, minzoom, narrow, wide]) =>
        line(`road/${kind}`, 'road', [kind], minzoom, {
          'line-color': kind === 'lane' ? laneColour(palette, minzoom) : palette.road[kind],
          'line-width': byZoom(minzoom, narrow, CLOSEST, wide),
        }),
      ),
      nameAlong(
        'road',
        11,
        { 'symbol-spacing': 350, 'text-font': BOLD, 'text-size': 10 },
        { 'text-color': palette.quietText, ...halo(1.6) },
      ),
      nameAlong('path', 13.5, { 'text-offset': [0, 0.9] }, { 'text-color': palette.path, ...halo(1.4) }),
      nameAlong(
        'river',
        11.5,
        { 'text-letter-spacing': 0.05 },
        { 'text-color': palette.waterText, ...halo(1.2) },
      ),
      {
        // The app looks for this id. When it finds it, it leaves the lakes' names to the map.
        id: 'sc/labels/water/medium',
        type: 'symbol',
        source: 'scarrowden',
        'source-layer': 'water_name',
        minzoom: 8,
        filter: ['<=', ['match', ['get', 'rank'], 'major', 9, 'lake', 11, 12], ['zoom']],
        layout: {
          'text-field': ['get', 'name'],
          'text-font': REGULAR,
          'text-size': ['match', ['get', 'rank'], 'tarn', 10.5, 'lake', 12, 13.5],
          'text-max-width': 6,
          'text-letter-spacing': 0.03,
        },
        paint: { 'text-color': palette.waterText, ...halo(1.2) },
      },
      ...PLACES.map(([kind, minzoom, small, large]) => ({
        id: `place/${kind}`,
        type: 'symbol',
        source: 'scarrowden',
        'source-layer': 'place',
        minzoom,
        filter: ['==', ['get', 'kind'], kind],
        layout: {
          'text-field': ['get', 'name'],
          'text-font': kind === 'city' || kind === 'town' ? BOLD : REGULAR,
          'text-size': byZoom(minzoom, small, CLOSEST, large),
          'text-max-width': 8,
          'text-padding': 4,
          // When a symbol such as a bus stop is in the way, the name moves aside instead of disappearing.
          'text-variable-anchor': ['center', 'bottom', 'top', 'left', 'right'],
          'text-radial-offset': 1.2,
          'text-justify': 'auto',
        },
        paint: {
          'text-color': kind === 'hamlet' || kind === 'pass' ? palette.quietText : palette.text,
          ...halo(1.6),
        },
      })),
      {
        id: 'parks',
        type: 'symbol',
        source: 'parks',
        minzoom: 5,
        maxzoom: 9,
        filter: ['<=', ['match', ['get', 'tier'], 'country', 5, 'region', 6, 7], ['zoom']],
        layout: {
          'text-field': ['get', 'name'],
          'text-font': BOLD,
          'text-size': ['match', ['get', 'tier'], 'country', 14, 11],
          'text-transform': 'uppercase',
          'text-letter-spacing': 0.1,
          'text-max-width': 9,
          'text-padding': 6,
        },
        paint: { 'text-color': palette.parkText, ...halo(1.6) },
      },
    ],
  };
}
