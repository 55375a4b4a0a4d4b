import { type App, Refusal } from '../core/http';
import { lazy, readLines } from '../country/data';
import type { Position } from '../country/grid';
import { places } from '../country/ground';
import { carParks } from './overlays';

interface Named {
  name: string;
  /** Mapbox's word for the kind of place. */
  type: string;
  position: Position;
  /** What the place lies in or near. */
  context: string;
}

const TYPES: Record<string, string> = {
  city: 'place',
  town: 'place',
  village: 'locality',
  hamlet: 'neighborhood',
};

/** Squared distance in degrees. Degrees of longitude are shorter at this latitude, so they count less. */
const apart = ([lng, lat]: Position, [toLng, toLat]: Position) =>
  ((lng - toLng) * 0.58) ** 2 + (lat - toLat) ** 2;

function nearest<Thing extends { position: Position }>(things: Thing[], to: Position): Thing {
  return things.reduce((best, thing) =>
    apart(thing.position, to) < apart(best.position, to) ? thing : best,
  );
}

const towns = lazy(() => places().filter(({ kind }) => kind === 'town' || kind === 'city'));

const named = lazy((): Named[] => {
  const near = (position: Position, name: string) => {
    const town = nearest(towns(), position).name;
    return town === name ? 'Great Britain and Ireland' : `near ${town}`;
  };
  const byName = new Map(places().map((place) => [place.name, place]));
  return [
    ...places()
      .filter(({ kind }) => kind in TYPES)
      .map(({ name, kind, position }) => ({
        name,
        type: TYPES[kind]!,
        position,
        context: near(position, name),
      })),
    ...carParks().map(({ name, position }) => ({
      name: `${name} Car Park`,
      type: 'poi',
      position,
      context: near(position, name),
    })),
    ...readLines('postcodes.txt').flatMap((line) =>
      line.split(', ').map((entry) => {
        const [district = '', place = ''] = entry.split(': ');
        return { name: district, type: 'postcode', position: byName.get(place)!.position, context: place };
      }),
    ),
  ];
});

const MAX = 10;

function search(text: string, types: string[], limit: number): Named[] {
  const query = text.trim().toLowerCase();
  // Only postcode districts are known, so a longer postcode is looked up by its district.
  const district = /^([a-z]{1,2}\d[a-z\d]?) +\d[a-z]{0,2}$/.exec(query)?.[1];
  const isMeant = ({ name, type }: Named) =>
    name.toLowerCase().includes(query) || (type === 'postcode' && name.toLowerCase() === district);
  return named()
    .filter((place) => types.includes(place.type) && isMeant(place))
    .sort((a, b) => a.name.toLowerCase().indexOf(query) - b.name.toLowerCase().indexOf(query))
    .slice(0, limit);
}

const reply = ({ name, type, position, context }: Named) => ({
  id: `${type}.${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}`,
  type: 'Feature',
  place_type: [type],
  text: name,
  place_name: `${name}, ${context}`,
  center: position,
  geometry: { type: 'Point', coordinates: position },
});

/** Stands in for Mapbox's geocoder, at the same paths. */
export function registerGeocoder(app: App) {
  app.get('/geocoding/v5/mapbox.places/:query{.+\\.json}', (context) => {
    if (!context.req.query('access_token')) throw new Refusal(401, 'Not Authorized - No Token');
    const text = context.req.param('query').slice(0, -'.json'.length);
    const types = context.req.query('types')?.split(',') ?? [
      'place',
      'locality',
      'neighborhood',
      'poi',
      'postcode',
    ];
    const limit = Math.min(MAX, Number(context.req.query('limit')) || 5);
    const point = /^(-?[\d.]+),(-?[\d.]+)$/.exec(text);
    if (!point)
      return context.json({ type: 'FeatureCollection', features: search(text, types, limit).map(reply) });
    const position: Position = [Number(point[1]), Number(point[2])];
    const known = named().filter(({ type }) => types.includes(type));
    const features = known.length > 0 ? [reply(nearest(known, position))] : [];
    return context.json({ type: 'FeatureCollection', features });
  });
}
