import { API_URL, WEB_BASE_URL } from '@/lib/api/address';
import { BUNDLED_MAP_OVERLAYS, styleWithBundledMapOverlays } from './bundledOverlays';
import type { PublishedMapStyle } from './mapConfig';
import type { MapStyle } from './style';
import { cleanStyleFromConfigStyle, sanitiseAndroidStyleForCompatibility } from './styleCleaning';

/** Prepares a published style for the map view. Returns the style's address if its document is missing or unusable. */
export function prepareMapStyle(
  { id, styleJson }: PublishedMapStyle,
  mapboxToken: string | null,
): MapStyle | string {
  const style = sanitiseAndroidStyleForCompatibility(cleanStyleFromConfigStyle(styleJson, mapboxToken));
  return style
    ? styleWithBundledMapOverlays(style, BUNDLED_MAP_OVERLAYS, WEB_BASE_URL)
    : `${API_URL}/map-style/${encodeURIComponent(id)}/offline`;
}
