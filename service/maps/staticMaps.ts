import type { Context } from 'hono';
import { trackSeenBy, visibleActivity } from '../activities/store';
import { type App, type Core, Refusal } from '../core/http';
import { asText, isFields, readBody } from '../core/input';
import { digest } from '../core/secrets';
import type { Position } from '../country/grid';
import { readPositions } from '../routes/directions';
import { drawPicture, frameAround } from './pictures';
import { MAP_STYLES } from './styles';

const DEFAULT_COLOUR = '#f97316';
const ARROW_FORM = 'open-chevron-v1';
const MAX_PREVIEW_POINTS = 500;
const MAX_DRAWN_POINTS = 50_000;
const [LIGHT] = MAP_STYLES;

function sizeOf(value: unknown, name: string, low: number, high: number): number {
  const size = Number(value);
  if (!Number.isInteger(size) || size < low || size > high) {
    throw new Refusal(400, `The picture's ${name} must be a whole number from ${low} to ${high}.`);
  }
  return size;
}

const readSize = (context: Context, name: string, fallback: number, low: number, high: number) =>
  sizeOf(context.req.query(name) ?? fallback, name, low, high);

/** Reads points such as "54.454000,-3.211000;…". Latitude comes before longitude. */
function readPoints(text = ''): Position[] {
  const points = text.split(';').map((pair): Position => {
    const [lat = Number.NaN, lng = Number.NaN] = pair
      .split(',')
      .map((part) => (part ? Number(part) : Number.NaN));
    return [lng, lat];
  });
  const isOnEarth = ([lng, lat]: Position) => Math.abs(lng) <= 180 && Math.abs(lat) <= 85;
  if (points.length < 2 || points.length > MAX_PREVIEW_POINTS || !points.every(isOnEarth)) {
    throw new Refusal(400, 'The route could not be read.');
  }
  return points;
}

/** The colour is inserted into an SVG, so anything that isn't a colour must be refused. */
function readColour(text = DEFAULT_COLOUR) {
  if (!/^(#[0-9a-f]{3,8}|[a-z]{3,20}|rgba?\([\d., %]{5,30}\))$/i.test(text)) {
    throw new Refusal(400, 'The colour could not be read.');
  }
  return text;
}

const asPng = (context: Context, picture: Uint8Array<ArrayBuffer>, isPrivate = true) =>
  context.body(picture, 200, {
    'Content-Type': 'image/png',
    'Content-Length': String(picture.length),
    'Cache-Control': isPrivate ? 'private, max-age=3600' : 'public, max-age=86400',
  });

export function registerStaticMaps(app: App, { database, requireUser, allowVisitors }: Core) {
  const routePicture = (context: Context, sections: Position[][], colour: string, marginPx: number) => {
    const width = readSize(context, 'w', 640, 240, 1280);
    const height = readSize(context, 'h', 230, 120, 720);
    const hasArrows = context.req.query('arrow') === ARROW_FORM;
    const frame = frameAround(sections.flat(), width, height, marginPx);
    return drawPicture(frame, LIGHT!.palette, { sections, colour, hasArrows });
  };

  app.get('/api/static-maps/activities/:id{[0-9]+}', allowVisitors, async (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    const track = trackSeenBy(database, activity, viewerId);
    if (track.length < 2) throw new Refusal(404, 'This activity has no route.');
    const sections: Position[][] = [];
    for (const { lng, lat, segmentBreak } of track) {
      if (segmentBreak || sections.length === 0) sections.push([]);
      sections.at(-1)!.push([lng, lat]);
    }
    // The picture at this address changes when the track is replaced or more of it is hidden. So the phone
    // has to ask each time whether its copy is still valid.
    const version = `"${digest(JSON.stringify(sections))}"`;
    const caching = { ETag: version, 'Cache-Control': 'private, no-cache' };
    if (context.req.header('If-None-Match') === version) return context.body(null, 304, caching);
    // The app shows buttons over the top corners of this picture.
    const marginPx = context.req.query('frame') === 'activity-detail' ? 56 : 24;
    const picture = await routePicture(context, sections, DEFAULT_COLOUR, marginPx);
    return context.body(picture, 200, { 'Content-Type': 'image/png', ...caching });
  });

  app.get('/api/static-maps/previews', requireUser, async (context) => {
    const points = readPoints(context.req.query('points'));
    const colour = readColour(context.req.query('colour'));
    return asPng(context, await routePicture(context, [points], colour, 24));
  });

  // For lines that are too long for a URL.
  app.post('/api/static-maps/previews', requireUser, async (context) => {
    const { geometry, colour, width, height } = await readBody(context);
    const points = readPositions(isFields(geometry) ? geometry.coordinates : null, MAX_DRAWN_POINTS);
    const [across, down] = [sizeOf(width, 'width', 240, 1280), sizeOf(height, 'height', 120, 720)];
    const frame = frameAround(points, across, down, 24);
    const route = { sections: [points], colour: readColour(asText(colour) || undefined), hasArrows: true };
    return asPng(context, await drawPicture(frame, LIGHT!.palette, route));
  });

  app.get('/map-styles/:name{[a-z]+\\.png}', async (context) => {
    const style = MAP_STYLES.find(({ id }) => `${id}.png` === context.req.param('name'));
    if (!style) throw new Refusal(404, 'There is no such map style.');
    const derwentWater: Position[] = [
      [-3.2, 54.54],
      [-3.09, 54.61],
    ];
    return asPng(context, await drawPicture(frameAround(derwentWater, 240, 150, 0), style.palette), false);
  });
}
