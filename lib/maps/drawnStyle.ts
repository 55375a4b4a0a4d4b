import { API_URL } from '@/lib/api/address';
import type { PublishedMapStyle } from './mapConfig';
import type { MapStyle } from './style';
import { cleanStyleFromConfigStyle, sanitiseAndroidStyleForCompatibility } from './styleCleaning';

/** A published style as the map view takes it; its address where the document is missing or unusable. */
export const drawnStyle = (
  { id, styleJson }: PublishedMapStyle,
  mapboxToken: string | null,
): MapStyle | string =>
  sanitiseAndroidStyleForCompatibility(cleanStyleFromConfigStyle(styleJson, mapboxToken)) ??
  `${API_URL}/map-style/${encodeURIComponent(id)}/offline`;
