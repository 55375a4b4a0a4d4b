import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { readBody, text } from '../core/input';
import { metresBetween } from '../country/distances';

/** Walks often start and end at home, so both ends are hidden from others. */
const HIDDEN_AT_ENDS_M = 150;
/** The spacing of the grid in degrees, and the greatest distance from any place to its nearest grid point. */
const [NET, MAX_TO_CORNER_M] = [0.002, 160];

interface Zone {
  id: number;
  label: string;
  lat: number;
  lng: number;
  radiusMetres: number;
}

const zonesOf = (database: Database, userId: number) =>
  database.all<Zone>(
    'SELECT id, label, lat, lng, radius_m AS radiusMetres FROM privacy_zones WHERE user_id = ? ORDER BY id',
    userId,
  );

/**
 * Returns a function that says whether others may not see a place. Hidden are the owner's privacy zones and
 * both ends of the walk. A circle centred on a house would give the house away, so each circle is centred on
 * the nearest point of a coarse grid instead.
 */
export function hiddenPlacesOf(database: Database, userId: number, walk: [lat: number, lng: number][]) {
  const ends = [...walk.slice(0, 1), ...walk.slice(-1)];
  const atEnds = ends.map(([lat, lng]) => ({ lat, lng, radiusMetres: HIDDEN_AT_ENDS_M }));
  const corner = (degrees: number) => Math.round(degrees / NET) * NET;
  const circles = [...zonesOf(database, userId), ...atEnds];
  return (lat: number, lng: number) =>
    circles.some((circle) => {
      const metres = metresBetween([corner(circle.lng), corner(circle.lat)], [lng, lat]);
      return metres <= circle.radiusMetres + MAX_TO_CORNER_M;
    });
}

function within(value: unknown, from: number, to: number): number {
  if (typeof value !== 'number' || !(value >= from && value <= to)) {
    throw new Refusal(400, 'A privacy zone needs a place on the map and a radius of 50 to 500 metres.');
  }
  return value;
}

export function registerPrivacyZones(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/account/privacy-zones';

  app.get(path, requireUser, (context) => context.json({ zones: zonesOf(database, context.get('user').id) }));

  app.post(path, requireUser, async (context) => {
    const { label, lat, lng, radiusMetres } = await readBody(context);
    const { id: userId } = context.get('user');
    const zone = {
      user_id: userId,
      label: text(label, 32, 'A privacy zone needs a name of up to 32 characters.'),
      lat: within(lat, -90, 90),
      lng: within(lng, -180, 180),
      radius_m: within(radiusMetres, 50, 500),
    };
    const id = addOnce(database, context, { add: () => database.insert('privacy_zones', zone) });
    return context.json({ zone: zonesOf(database, userId).find((each) => each.id === id) }, 201);
  });

  app.delete(`${path}/:id{[0-9]+}`, requireUser, (context) => {
    const id = Number(context.req.param('id'));
    database.run('DELETE FROM privacy_zones WHERE id = ? AND user_id = ?', id, context.get('user').id);
    return context.json({ success: true });
  });
}
