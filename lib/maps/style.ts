import type { JsonObject } from '@/lib/api/read';

/** The parts of a MapLibre style document that the app uses. */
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
