import type { FeatureCollection } from 'geojson';
import lakeDistrictLakes from '@/assets/map/lake-district-lakes.geo.json';
import landFallback from '@/assets/map/land-fallback.geo.json';
import nationalParksLabels from '@/assets/map/national-parks-labels.geo.json';

/**
 * The map data that ships with the app, by the path under which map styles name it on the service. Load this module
 * when a map is shown, not before: most screens never need its outlines.
 */
export const BUNDLED_MAP_OVERLAYS: ReadonlyMap<string, FeatureCollection> = new Map([
  ['/national-parks-labels.geojson', nationalParksLabels as FeatureCollection],
  ['/lake-district-lakes.geojson', lakeDistrictLakes as FeatureCollection],
  ['/map-boundaries/scarrowden-land-fallback.geojson', landFallback as FeatureCollection],
]);
