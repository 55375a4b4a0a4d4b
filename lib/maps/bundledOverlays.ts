import type { FeatureCollection } from 'geojson';
import lakeDistrictLakes from '@/assets/map/lake-district-lakes.geo.json';
import landFallback from '@/assets/map/land-fallback.geo.json';
import nationalParksLabels from '@/assets/map/national-parks-labels.geo.json';
import { parseUrl } from '@/lib/api/address';
import { isObject, type JsonObject } from '@/lib/api/read';

/**
 * Map data that comes with the app, by the path that map styles use for it on the service. Import this module only when
 * a map is shown, because most screens don't need the data.
 */
export const BUNDLED_MAP_OVERLAYS: ReadonlyMap<string, FeatureCollection> = new Map([
  ['/national-parks-labels.geojson', nationalParksLabels as FeatureCollection],
  ['/lake-district-lakes.geojson', lakeDistrictLakes as FeatureCollection],
  ['/map-boundaries/scarrowden-land-fallback.geojson', landFallback as FeatureCollection],
]);

/** Replaces the addresses of bundled data in a style with the data itself, which saves the requests. */
export function styleWithBundledMapOverlays<Style>(
  style: Style,
  overlays: ReadonlyMap<string, object>,
  webBase: string,
): Style {
  const origin = parseUrl(webBase)?.origin;
  if (!isObject(style) || !isObject(style.sources) || !origin) return style;
  const shippedData = (address: string) => {
    const url = parseUrl(address, webBase);
    const isPlain = url?.origin === origin && !url.username && !url.password && !url.search && !url.hash;
    return isPlain ? overlays.get(url.pathname) : undefined;
  };

  let isChanged = false;
  const sources = Object.entries(style.sources).map(([id, source]) => {
    const isAddress = isObject(source) && source.type === 'geojson' && typeof source.data === 'string';
    const data = isAddress ? shippedData(source.data as string) : undefined;
    if (data) isChanged = true;
    return [id, data ? { ...(source as JsonObject), data } : source];
  });
  return isChanged ? { ...style, sources: Object.fromEntries(sources) } : style;
}
