import { WEB_BASE_URL } from '@/lib/api/address';
import { boundedObjectArray, isObject, type JsonObject, parseJson } from '@/lib/api/read';
import { stripBasemapPeakLabelLayers } from './basemapLabels';
import { MAX_MAP_STYLE_JSON_CHARS } from './mapConfig';
import type { MapStyle, MapStyleLayer, MapStyleSource } from './style';

export const MAP_FONT_REGULAR = 'Outfit Regular';
export const MAP_FONT_BOLD = 'Outfit Bold';
export const MAP_GLYPHS_URL = `${WEB_BASE_URL}/api/mobile/map-fonts/{fontstack}/{range}.pbf`;

const MAX_SOURCES = 2000;
const MAX_LAYERS = 10_000;

const KEPT_MEMBERS = [
  'version',
  'name',
  'center',
  'zoom',
  'bearing',
  'pitch',
  'sprite',
  'glyphs',
  'light',
  'terrain',
  'fog',
  'transition',
  'projection',
];

const MAPBOX_TILESETS = new Map([
  ['mapbox.mapbox-terrain-v2', { file: 'vector.pbf', maxzoom: 15, extra: {} }],
  ['mapbox.mapbox-streets-v8', { file: 'vector.pbf', maxzoom: 16, extra: {} }],
  [
    'mapbox.mapbox-terrain-dem-v1',
    { file: 'pngraw', maxzoom: 14, extra: { tileSize: 512, encoding: 'mapbox' } },
  ],
]);

/** Published styles may still contain addresses of the computer on which they were designed. */
const DEVELOPMENT_SERVERS = [3008, 3000, 3009].map((port) => `http://localhost:${port}`);

/** The map view only accepts lists for these properties, but styles may contain a single number. */
const LIST_PROPERTIES = new Set([
  'fill-translate',
  'fill-extrusion-translate',
  'line-translate',
  'line-dasharray',
  'circle-translate',
  'icon-padding',
  'icon-offset',
  'icon-text-fit-padding',
  'icon-translate',
  'text-offset',
  'text-translate',
  'hillshade-illumination-direction',
  'hillshade-illumination-altitude',
]);

const onWebOrigin = (address: string) => (address.startsWith('/') ? WEB_BASE_URL + address : address);

/** Changes the address as text, because a `URL` object would encode the placeholders of tile addresses. */
function normaliseAddress(value: unknown): string | undefined {
  if (typeof value !== 'string' || !value.trim()) return undefined;
  return DEVELOPMENT_SERVERS.reduce(
    (address, server) => address.replace(server, () => WEB_BASE_URL),
    onWebOrigin(value.trim()),
  );
}

function setOrDelete(record: JsonObject, key: string, value: unknown) {
  if (value === undefined) delete record[key];
  else record[key] = value;
}

/** Replaces a "mapbox://" address with tile addresses. Returns false if that isn't possible. */
function resolveMapboxSource(source: MapStyleSource, url: string, token: string | null): boolean {
  const name = url.slice('mapbox://'.length);
  const tileset = token ? MAPBOX_TILESETS.get(name) : undefined;
  if (!tileset) return false;
  delete source.url;
  source.tiles = [`https://api.mapbox.com/v4/${name}/{z}/{x}/{y}.${tileset.file}?access_token=${token}`];
  source.minzoom ??= 0;
  source.maxzoom ??= tileset.maxzoom;
  Object.assign(source, tileset.extra);
  return true;
}

function hasData(source: MapStyleSource): boolean {
  const type = String(source.type ?? '').toLowerCase();
  if (type === 'geojson') return source.data != null;
  if (!['vector', 'raster', 'raster-dem'].includes(type)) return true;
  const hasTiles = Array.isArray(source.tiles) && source.tiles.length > 0;
  return hasTiles || (typeof source.url === 'string' && source.url.trim() !== '');
}

/** Prepares a source for the map view. Returns false if there is nothing to draw. */
function cleanSource(key: string, source: MapStyleSource, token: string | null): boolean {
  if (source.url != null && typeof source.url !== 'string')
    throw new TypeError('A source has a broken address');
  if (source.url?.startsWith('mapbox://')) return resolveMapboxSource(source, source.url, token);
  if (Array.isArray(source.tiles)) {
    const tiles = source.tiles.map(normaliseAddress).filter((tile) => tile !== undefined);
    setOrDelete(source, 'tiles', tiles.length > 0 ? tiles : undefined);
  }
  if (typeof source.url === 'string') setOrDelete(source, 'url', normaliseAddress(source.url));
  if (typeof source.data === 'string') setOrDelete(source, 'data', normaliseAddress(source.data));
  if (key === 'scarrowden') {
    source.minzoom = Math.max(7, Number(source.minzoom) || 0);
    source.maxzoom = Math.min(16, Number(source.maxzoom) || 16);
  }
  return hasData(source);
}

function patchListProperties(layer: MapStyleLayer) {
  for (const group of [layer.layout, layer.paint]) {
    if (!isObject(group)) continue;
    for (const name in group) {
      if (LIST_PROPERTIES.has(name) && typeof group[name] === 'number') group[name] = [group[name]];
    }
  }
}

function cleanLayer(layer: MapStyleLayer) {
  patchListProperties(layer);
  const fonts = isObject(layer.layout) ? layer.layout['text-font'] : undefined;
  if (!layer.layout || !Array.isArray(fonts) || fonts.length === 0) return;
  const isBold = /bold|heavy|black|medium/i.test(String(fonts[0] ?? ''));
  layer.layout['text-font'] = [isBold ? MAP_FONT_BOLD : MAP_FONT_REGULAR];
}

/** Copies the parts of a style that the map view uses, up to the limits. Null if the copy is too large. */
function copyStyle(style: JsonObject): (MapStyle & Required<Pick<MapStyle, 'sources' | 'layers'>>) | null {
  const kept: JsonObject = {};
  for (const member of KEPT_MEMBERS) if (style[member] !== undefined) kept[member] = style[member];
  kept.sources = Object.fromEntries(
    Object.entries(isObject(style.sources) ? style.sources : {}).slice(0, MAX_SOURCES),
  );
  kept.layers = boundedObjectArray(style.layers, MAX_LAYERS);
  try {
    const text = JSON.stringify(kept);
    return text.length <= MAX_MAP_STYLE_JSON_CHARS ? JSON.parse(text) : null;
  } catch {
    return null;
  }
}

/**
 * Removes sources and everything that uses them, because the map view rejects a style that refers to a missing source.
 */
function dropSources(style: MapStyle, keys: ReadonlySet<unknown>) {
  for (const key of keys) delete style.sources?.[key as string];
  style.layers = style.layers?.filter((layer) => !keys.has(layer.source));
  if (isObject(style.terrain) && keys.has(style.terrain.source)) delete style.terrain;
}

/** Returns a copy of the style that the map view can draw, or null. Throws if a source is malformed. */
export function cleanStyleForMapLibre(style: unknown, mapboxToken: string | null): MapStyle | null {
  const copy = isObject(style) ? copyStyle(style) : null;
  if (!copy) return null;

  const { glyphs, sprite } = copy;
  const hasOwnGlyphs =
    typeof glyphs === 'string' && glyphs.trim() !== '' && !glyphs.startsWith('mapbox://fonts/mapbox/');
  copy.glyphs = hasOwnGlyphs ? onWebOrigin(glyphs) : MAP_GLYPHS_URL;
  if (typeof sprite === 'string')
    setOrDelete(copy, 'sprite', sprite.trim() ? onWebOrigin(sprite) : undefined);

  const empty = new Set<unknown>();
  for (const [key, source] of Object.entries(copy.sources)) {
    if (!cleanSource(key, source, mapboxToken)) empty.add(key);
  }
  dropSources(copy, empty);
  copy.layers.forEach(cleanLayer);
  return stripBasemapPeakLabelLayers(copy);
}

/** Cleans a published style, given as text or as an object. Null if nothing is left to draw. Never throws. */
export function cleanStyleFromConfigStyle(styleJson: unknown, mapboxToken: string | null): MapStyle | null {
  if (typeof styleJson === 'string' && styleJson.length > MAX_MAP_STYLE_JSON_CHARS) return null;
  try {
    const document = typeof styleJson === 'string' ? parseJson(styleJson) : styleJson;
    const style = cleanStyleForMapLibre(document, mapboxToken);
    return style && isDrawable(style) ? style : null;
  } catch {
    return null;
  }
}

const isDrawable = ({ sources, layers }: MapStyle) =>
  isObject(sources) && Object.keys(sources).length > 0 && Array.isArray(layers) && layers.length > 0;

/** Returns a copy without the source types that Android's map view doesn't support. Null if nothing is left to draw. */
export function sanitiseAndroidStyleForCompatibility(style: MapStyle | null | undefined): MapStyle | null {
  const copy = JSON.parse(JSON.stringify(style ?? {})) as MapStyle;
  copy.version ??= 8;
  const sources = isObject(copy.sources) ? copy.sources : {};
  const isUnknown = (key: string) =>
    ['video', 'canvas'].includes(String(sources[key]?.type ?? '').toLowerCase());
  copy.layers = boundedObjectArray(copy.layers, Number.MAX_SAFE_INTEGER);
  dropSources(copy, new Set(Object.keys(sources).filter(isUnknown)));
  for (const layer of copy.layers) {
    patchListProperties(layer);
    const fonts = layer.layout?.['text-font'];
    if (layer.layout && Array.isArray(fonts)) layer.layout['text-font'] = fonts.slice(0, 1);
  }
  return isDrawable(copy) ? copy : null;
}
