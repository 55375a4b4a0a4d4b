import type { Map as MapLibreMap } from 'maplibre-gl';
import { createContext } from 'react';
import type { createImages } from './mapView.images';
import type { MapLibrary } from './mapView.library';
import type { Overlays } from './mapView.overlays';
import type { createStyleSetter } from './mapView.styles';

export interface ShownMap {
  map: MapLibreMap;
  library: MapLibrary;
  setStyle: ReturnType<typeof createStyleSetter>;
  setImages: ReturnType<typeof createImages>;
}

/** What sources and markers need from the map around them. `shown` is undefined while the library loads. */
export const MapContext = createContext<{ overlays: Overlays; shown: ShownMap | undefined } | null>(null);
