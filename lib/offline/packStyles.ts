import { parseUrl } from '@/lib/api/address';
import { isObject } from '@/lib/api/read';
import { type Bounds, boundsContain, boundsOf, centreOf, isWithin, type LngLat } from '@/lib/geo';
import type { OfflinePackStatus } from '@/platform/offlinePacks.types';
import type { OfflineMapPack } from './mapPack';

export const offlinePackComplete = ({ state, percentage }: OfflinePackStatus): boolean =>
  state === 'complete' || percentage >= 100;

/** Whole percent; 100 only when complete. */
export function offlinePackPercentage(status: OfflinePackStatus): number {
  if (offlinePackComplete(status)) return 100;
  return Math.max(0, Math.floor(status.percentage)) || 0;
}

export type Viewport = [LngLat, LngLat];

interface UsablePack extends OfflineMapPack {
  bounds: Bounds;
}

const hasBounds = (pack: OfflineMapPack): pack is UsablePack => pack.bounds?.length === 4;

const usablePacks = (packs: readonly OfflineMapPack[], styleId: string) =>
  packs.filter(hasBounds).filter((pack) => pack.complete && pack.styleId === styleId && pack.styleURL);

/** The saved area in this style that contains the point. */
export const selectOfflineStylePack = (
  packs: readonly OfflineMapPack[],
  styleId: string,
  point: LngLat,
): OfflineMapPack | null =>
  usablePacks(packs, styleId).find((pack) => boundsContain(pack.bounds, point)) ?? null;

/** The saved area at the centre of the view, or else one that overlaps the view. */
export function selectOfflineStylePackForViewport(
  packs: readonly OfflineMapPack[],
  styleId: string,
  viewport: Viewport,
): OfflineMapPack | null {
  const view = boundsOf(viewport);
  if (!view) return null;
  const [west, south, east, north] = view;
  const meets = ({ bounds }: UsablePack) =>
    bounds[0] <= east && bounds[2] >= west && bounds[1] <= north && bounds[3] >= south;
  return (
    selectOfflineStylePack(packs, styleId, centreOf(view)) ?? usablePacks(packs, styleId).find(meets) ?? null
  );
}

/**
 * Like `selectOfflineStylePackForViewport`, but for several styles, the preferred one first. An area at the centre of
 * the view wins over one at the edge, even in a less preferred style.
 */
export function selectPackForStyles(
  packs: readonly OfflineMapPack[],
  styleIds: readonly string[],
  viewport: Viewport,
): OfflineMapPack | null {
  const view = boundsOf(viewport);
  if (!view) return null;
  const middle = centreOf(view);
  const select = (part: Viewport) =>
    styleIds.map((id) => selectOfflineStylePackForViewport(packs, id, part)).find(Boolean);
  return select([middle, middle]) ?? select(viewport) ?? null;
}

export function offlinePackCoversViewport(pack: OfflineMapPack | null, viewport: Viewport): boolean {
  const view = boundsOf(viewport);
  return view !== null && pack?.complete === true && hasBounds(pack) && isWithin(view, pack.bounds);
}

const TILE_PATHS = ['/api/mobile/mapbox-tiles/', '/api/mobile/scarrowden-tiles/'];

/**
 * Changes only the token. A saved tile is found only if its address matches exactly, and a `URL` object would encode
 * the "{z}" in it.
 */
function withOfflineToken(address: string, token: string): string {
  const rest = address.replace(/([?&])offlineToken=[^&#]*(&?)/, (_, before, after) => (after ? before : ''));
  return `${rest}${rest.includes('?') ? '&' : '?'}offlineToken=${encodeURIComponent(token)}`;
}

/** Puts the saved area's token into the style's tile addresses, because the tiles are saved under that token. */
export function styleForOfflinePack<Style>(
  style: Style,
  pack: OfflineMapPack | null,
  webBase: string,
): Style {
  const origin = parseUrl(webBase)?.origin;
  const savedStyle = parseUrl(pack?.styleURL ?? '');
  const token = savedStyle?.searchParams.get('offlineToken');
  if (!isObject(style) || !style.sources || !token || savedStyle?.origin !== origin) return style;

  const rewrite = (value: unknown): unknown => {
    if (typeof value === 'string') {
      const url = new URL(value, origin);
      const isOurTile = url.origin === origin && TILE_PATHS.some((path) => url.pathname.startsWith(path));
      return isOurTile ? withOfflineToken(value, token) : value;
    }
    if (Array.isArray(value)) return value.map(rewrite);
    if (!isObject(value) || value.type === 'geojson') return value;
    return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, rewrite(entry)]));
  };
  try {
    return { ...style, sources: rewrite(style.sources) };
  } catch {
    // A source has an invalid address. Return the unchanged style rather than a half-changed one.
    return style;
  }
}
