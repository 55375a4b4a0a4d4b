import type { JsonObject } from '@/lib/api/read';

/** A MapLibre style document, as far as the app looks into it. */
export interface MapStyle extends JsonObject {
  sources?: Record<string, MapStyleSource>;
  layers?: MapStyleLayer[];
}

export interface MapStyleSource extends JsonObject {
  type?: unknown;
  url?: unknown;
  tiles?: unknown;
  data?: unknown;
}

export interface MapStyleLayer extends JsonObject {
  id?: unknown;
  type?: unknown;
  source?: unknown;
  layout?: JsonObject;
  paint?: JsonObject;
}
