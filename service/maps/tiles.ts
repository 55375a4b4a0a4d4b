import { fromGeojsonVt } from '@maplibre/vt-pbf';
import GeoJSONVT, { type LegacyTile } from 'geojson-vt';
import { lazy } from '../country/data';
import { groundLayers } from '../country/ground';

/** Above this zoom, the map enlarges the tiles of this one. */
export const MAX_TILE_ZOOM = 14;

const slices = lazy(() =>
  Object.entries(groundLayers).map(([name, features]) => {
    const options = { maxZoom: MAX_TILE_ZOOM, indexMaxZoom: 4, tolerance: 2, buffer: 64 };
    return { name, index: new GeoJSONVT({ type: 'FeatureCollection', features: features() }, options) };
  }),
);

export type Tile = Record<string, LegacyTile>;

/** The contents of a tile by layer, in coordinates from 0 to 4096. */
export function tileAt(z: number, x: number, y: number): Tile {
  const tile: Tile = {};
  for (const { name, index } of slices()) {
    const layer = index.getTile(z, x, y);
    if (layer?.features.length) tile[name] = layer;
  }
  return tile;
}

export const encodedTileAt = (z: number, x: number, y: number) =>
  new Uint8Array(fromGeojsonVt(tileAt(z, x, y), { version: 2, extent: 4096 }));
