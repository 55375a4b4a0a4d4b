import { fromGeojsonVt } from '@maplibre/vt-pbf';
import { Resvg } from '@resvg/resvg-js';
import type { Feature } from 'geojson';
import GeoJSONVT from 'geojson-vt';
import { type App, Refusal } from '../core/http';
import { lazy } from '../country/data';
import { lakes, places } from '../country/ground';
import { aerialTile } from './aerial';
import { drawGround, looks } from './pictures';
import { MAP_STYLES } from './styles';

const PNG = { 'Content-Type': 'image/png', 'Cache-Control': 'public, max-age=3600' };
const PROTOCOL_BUFFER = { 'Content-Type': 'application/x-protobuf', 'Cache-Control': 'public, max-age=3600' };
const MAX_ZOOM = 18;
const TILE_PX = 256;

function readTile(z: string, x: string, y: string): [z: number, x: number, y: number] {
  const tile: [number, number, number] = [Number(z), Number(x), Number(y)];
  const isTile = tile[0] <= MAX_ZOOM && tile[1] < 2 ** tile[0] && tile[2] < 2 ** tile[0];
  if (!isTile) throw new Refusal(404, 'There is no such map tile.');
  return tile;
}

function streetTile(z: number, x: number, y: number) {
  const { palette } = MAP_STYLES[0]!;
  const frame = {
    width: TILE_PX,
    height: TILE_PX,
    left: x * TILE_PX,
    top: y * TILE_PX,
    worldPx: TILE_PX * 2 ** z,
  };
  const ground = drawGround(frame, looks(palette));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${TILE_PX}" height="${TILE_PX}">${ground}</svg>`;
  return new Uint8Array(new Resvg(svg, { background: palette.land }).render().asPng());
}

const point = (coordinates: number[], properties: Record<string, string | number>): Feature => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates },
  properties,
});

/** Names of places and lakes for the satellite map, by layer. */
const nameLayers = lazy(() => {
  const layers: Record<string, Feature[]> = {
    places_labels: places().map(({ name, kind, position }) => point(position, { name, place: kind })),
    planet_osm_point: lakes().map(({ name, rank, middle }) =>
      point(middle[middle.length >> 1]!.place, {
        name,
        natural: 'water',
        way_area: rank === 'tarn' ? 40_000 : 500_000,
      }),
    ),
  };
  return new Map(
    Object.entries(layers).map(([name, features]) => [
      name,
      new GeoJSONVT({ type: 'FeatureCollection', features }, { maxZoom: 14, buffer: 64 }),
    ]),
  );
});

/** Stands in for the outside services with map tiles: the street map and the satellite map. */
export function registerPictureTiles(app: App) {
  app.get('/:z{[0-9]+}/:x{[0-9]+}/:y{[0-9]+\\.png}', (context) => {
    const { z, x, y } = context.req.param();
    return context.body(streetTile(...readTile(z, x, y.slice(0, -'.png'.length))), 200, PNG);
  });

  app.get(
    '/ArcGIS/rest/services/World_Imagery/MapServer/tile/:z{[0-9]+}/:y{[0-9]+}/:x{[0-9]+}',
    async (context) => {
      const { z, x, y } = context.req.param();
      return context.body(await aerialTile(...readTile(z, x, y)), 200, PNG);
    },
  );

  // Great Langdale, which has a bit of everything.
  app.get('/satellite-swatch.png', async (context) =>
    context.body(await aerialTile(12, 2012, 1302), 200, PNG),
  );

  app.get('/mvt/:layer{[a-z_]+}/:z{[0-9]+}/:x{[0-9]+}/:y{[0-9]+}', (context) => {
    const { layer, z, x, y } = context.req.param();
    const index = nameLayers().get(layer);
    if (!index) throw new Refusal(404, 'There is no such layer.');
    const tile = index.getTile(...readTile(z, x, y));
    const encoded = fromGeojsonVt(tile ? { [layer]: tile } : {}, { version: 2, extent: 4096 });
    return context.body(new Uint8Array(encoded), 200, PROTOCOL_BUFFER);
  });
}
