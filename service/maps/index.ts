import { readFile } from 'node:fs/promises';
import { migrate } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { lazy } from '../country/data';
import { hillCollection } from '../country/hillRecords';
import { registerGeocoder } from './geocoder';
import { glyphRange } from './glyphs';
import { readOfflineToken, registerOfflineMaps } from './offline';
import { registerOverlays } from './overlays';
import { registerPictureTiles } from './pictureTiles';
import { registerStaticMaps } from './staticMaps';
import { MAP_STYLES, styleDocument } from './styles';
import { mapTables } from './tables';
import { encodedTileAt, MAX_TILE_ZOOM } from './tiles';

const shippedFile = (name: string) => new URL(`../../assets/map/${name}.geo.json`, import.meta.url);

/** The app has these files built in and never requests them. Other programs that use the map styles do. */
const SHIPPED = new Map([
  ['/national-parks-labels.geojson', shippedFile('national-parks-labels')],
  ['/lake-district-lakes.geojson', shippedFile('lake-district-lakes')],
  ['/map-boundaries/scarrowden-land-fallback.geojson', shippedFile('land-fallback')],
]);

const FOR_AN_HOUR = { 'Cache-Control': 'public, max-age=3600' };
const PROTOCOL_BUFFER = { 'Content-Type': 'application/x-protobuf', ...FOR_AN_HOUR };
const GEOJSON = { 'Content-Type': 'application/geo+json' };

/** Map configuration, hills, tiles and static map pictures. */
export function registerMaps(app: App, core: Core) {
  const { database, requireUser, catalogue } = core;
  migrate(database, 'maps', mapTables);
  const hillsAsText = lazy(() => JSON.stringify(hillCollection(catalogue())));
  registerOfflineMaps(app, core);
  registerStaticMaps(app, core);
  registerOverlays(app);
  registerGeocoder(app);
  registerPictureTiles(app);

  app.get('/api/mobile/map-config', requireUser, (context) =>
    context.json({
      // The app only searches for places when it has a token. This one works with the practice geocoder only.
      mapboxToken: 'practice',
      vectorStyleUrl: null,
      rasterUrl: null,
      osApiKey: null,
      styles: MAP_STYLES.map((style) => ({
        id: style.id,
        name: style.name,
        thumbnail: `/map-styles/${style.id}.png`,
        styleJson: JSON.stringify(styleDocument(style)),
        managedLayers: [{ slug: 'parking', enabled: true }],
      })),
    }),
  );

  app.get('/api/mobile/map-fells', requireUser, (context) => context.body(hillsAsText(), 200, GEOJSON));
  app.get('/fells.geojson', (context) => context.body(hillsAsText(), 200, GEOJSON));

  // The map view loads this style itself, so the addresses in it must be absolute.
  app.get('/api/mobile/map-style/:id/offline', async (context) => {
    const style = MAP_STYLES.find(({ id }) => id === context.req.param('id'));
    if (!style) throw new Refusal(404, 'There is no such map style.');
    const token = readOfflineToken(database, context);
    const { origin } = new URL(context.req.url);
    let text = JSON.stringify(styleDocument(style, origin, token));
    // A download would also request every file that the style names. The app has these files already, so they
    // are put into the style instead.
    for (const [path, file] of SHIPPED) {
      const collection = await readFile(file, 'utf8');
      text = text.replace(JSON.stringify(origin + path), () => collection);
    }
    return context.body(text, 200, { 'Content-Type': 'application/json' });
  });

  app.get('/api/mobile/map-fonts/:face/:range{[0-9]+-[0-9]+\\.pbf}', (context) => {
    const glyphs = glyphRange(context.req.param('face'), context.req.param('range').slice(0, -'.pbf'.length));
    if (!glyphs) throw new Refusal(404, 'There is no such font.');
    return context.body(glyphs, 200, PROTOCOL_BUFFER);
  });

  app.get('/api/mobile/:folder{(?:scarrowden|mapbox)-tiles}/:z{[0-9]+}/:x{[0-9]+}/:y{[0-9]+}', (context) => {
    readOfflineToken(database, context);
    const { z, x, y } = context.req.param();
    const [zoom, column, row] = [Number(z), Number(x), Number(y)];
    const isTile = zoom <= MAX_TILE_ZOOM && column < 2 ** zoom && row < 2 ** zoom;
    if (!isTile) throw new Refusal(404, 'There is no such map tile.');
    return context.body(encodedTileAt(zoom, column, row), 200, PROTOCOL_BUFFER);
  });

  for (const [path, file] of SHIPPED) {
    app.get(path, async (context) => context.body(await readFile(file), 200, { ...GEOJSON, ...FOR_AN_HOUR }));
  }
}
