import { createStore } from 'zustand/vanilla';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { BLANK_STYLE, buildSatelliteStyle, RASTER_FALLBACK_STYLE, SATELLITE } from '@/lib/maps/builtInStyles';
import { BUNDLED_MAP_OVERLAYS, styleWithBundledMapOverlays } from '@/lib/maps/bundledOverlays';
import type { MapConfig, PublishedMapStyle } from '@/lib/maps/mapConfig';
import { mapData } from '@/lib/maps/mapData';
import { prepareMapStyle } from '@/lib/maps/prepareMapStyle';
import type { MapStyle } from '@/lib/maps/style';
import { cleanStyleForMapLibre, sanitiseAndroidStyleForCompatibility } from '@/lib/maps/styleCleaning';
import { readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

const STYLE_KEY = 'map_style_id';

const MAP_MAX_ZOOM = 16.5;
const SATELLITE_MAX_ZOOM = 18;

interface ShownStyle {
  /** "satellite" or a published style's id; null until one is known. */
  activeStyleId: string | null;
  document: MapStyle;
}

export const mapStyle = createStore<ShownStyle>(() => ({ activeStyleId: null, document: BLANK_STYLE }));

export const maxZoomOf = (styleId: string | null) =>
  styleId === SATELLITE ? SATELLITE_MAX_ZOOM : MAP_MAX_ZOOM;

/** The style that the user last chose, now or on an earlier day. Undefined until it has been read from storage. */
let chosenId: string | null | undefined;
/** What the current style was built from. If that hasn't changed, the style isn't built again. */
let builtFrom: unknown;

const normaliseStyleName = (text: string) => text.trim().toLowerCase();

/** The style that the user chose, or else the best default. */
function selectPreferredMapStyle(
  styles: readonly PublishedMapStyle[],
  storedId: string | null,
): PublishedMapStyle | undefined {
  const has =
    (...words: string[]) =>
    ({ name }: PublishedMapStyle) =>
      words.every((word) => normaliseStyleName(name).includes(word));
  const rules = [
    ({ id }: PublishedMapStyle) => id === storedId,
    ({ name }: PublishedMapStyle) => normaliseStyleName(name) === 'scarrowden light',
    has('light', 'scarrowden', 'vector'),
    has('dark', 'scarrowden'),
    ({ id, name }: PublishedMapStyle) => /light/i.test(`${id} ${name}`),
    () => true,
  ];
  for (const rule of rules) {
    const style = styles.find(rule);
    if (style) return style;
  }
  return undefined;
}

const withOverlays = (style: MapStyle) =>
  styleWithBundledMapOverlays(style, BUNDLED_MAP_OVERLAYS, WEB_BASE_URL);

/** Loads a style from its address. Null if it can't be loaded or drawn. */
async function fetchStyle(address: string, token: string | null): Promise<MapStyle | null> {
  try {
    const options = { timeoutMs: 30_000, redirectOnUnauthorized: false };
    const style = cleanStyleForMapLibre(
      await apiJson(address.startsWith('/') ? WEB_BASE_URL + address : address, options),
      token,
    );
    const usable = sanitiseAndroidStyleForCompatibility(style);
    return usable && withOverlays(usable);
  } catch {
    return null;
  }
}

function show(activeStyleId: string | null, document: MapStyle) {
  mapStyle.setState({ activeStyleId, document });
}

async function showFrom(id: string | null, address: string, token: string | null) {
  builtFrom = address;
  show(id, mapStyle.getState().activeStyleId === null ? BLANK_STYLE : RASTER_FALLBACK_STYLE);
  const fetched = await fetchStyle(address, token);
  if (builtFrom === address) show(id, fetched ?? RASTER_FALLBACK_STYLE);
}

/** Updates the map's style after a change of the configuration or of the user's choice. */
function update({ config }: { config: MapConfig | null }) {
  if (chosenId === SATELLITE) {
    if (builtFrom === SATELLITE) return;
    builtFrom = SATELLITE;
    return show(SATELLITE, withOverlays(cleanStyleForMapLibre(buildSatelliteStyle(), null)!));
  }
  if (chosenId === undefined || !config) return;
  const { styles, mapboxToken, vectorStyleUrl } = config;
  const style = selectPreferredMapStyle(styles, chosenId);
  if (!style) {
    if (vectorStyleUrl && builtFrom !== vectorStyleUrl) void showFrom(null, vectorStyleUrl, mapboxToken);
    return;
  }
  const source = `${style.id} ${mapboxToken} ${style.styleJson}`;
  if (builtFrom === source) return;
  const drawn = prepareMapStyle(style, mapboxToken);
  if (typeof drawn === 'string') {
    if (builtFrom !== drawn) void showFrom(style.id, drawn, mapboxToken);
    return;
  }
  builtFrom = source;
  show(style.id, drawn);
}

mapData.subscribe(update);

/** Reads the saved choice from storage. A style that the user has chosen since the app started takes precedence. */
export async function readChosenStyle() {
  const stored = await readStored(STYLE_KEY);
  if (chosenId === undefined) chosenId = stored;
  update(mapData.getState());
}

export function selectMapStyle(id: string) {
  chosenId = id;
  secureStore.set(STYLE_KEY, id).catch(() => {});
  update(mapData.getState());
}

/** Shows the street map, because the map view can't draw the style or there is none. */
export function fallBackToStreets() {
  builtFrom = null;
  show(mapStyle.getState().activeStyleId, RASTER_FALLBACK_STYLE);
}
