import type { Feature, Geometry, Point, Polygon } from 'geojson';
import { type App, Refusal } from '../core/http';
import { fieldsOf, lazy, readLines } from '../country/data';
import { METRES_PER_DEGREE } from '../country/distances';
import { type Position, positionOf } from '../country/grid';
import { lakes, places } from '../country/ground';
import { knownHills } from '../country/hills';
import { isInside, rounded, shoreAround } from '../country/shapes';

const GEOJSON = { 'Content-Type': 'application/geo+json', 'Cache-Control': 'public, max-age=3600' };

const collect = (features: Feature[]) => JSON.stringify({ type: 'FeatureCollection', features });

const feature = <Shape extends Geometry>(geometry: Shape, properties: object): Feature<Shape> => ({
  type: 'Feature',
  geometry,
  properties: { ...properties },
});
const pointAt = (coordinates: Position, properties: object): Feature<Point> =>
  feature({ type: 'Point', coordinates }, properties);

interface CarPark {
  name: string;
  position: Position;
  operatorType: string;
  fee: string;
  /** The street of the bus stop beside it. Empty when there is none. */
  street: string;
}

export const carParks = lazy((): CarPark[] =>
  readLines('carparks.txt').map((line) => {
    const [name = '', gridRef = '', operatorType = '', fee = '', street = ''] = fieldsOf(line);
    return { name, position: positionOf(gridRef), operatorType, fee, street };
  }),
);

const landscapes = lazy(() =>
  readLines('landscapes.txt').map((line) => {
    const [name = '', boundaryType = '', displayTier = '', way = ''] = fieldsOf(line);
    const middle = way.split(' ').map((knot) => {
      const [gridRef = '', widthM] = knot.split(':');
      return { place: positionOf(gridRef), widthM: Number(widthM) };
    });
    const ring = rounded(rounded(shoreAround(name, middle, 0.09)));
    return { name, boundaryType, displayTier, ring, middle: middle[middle.length >> 1]!.place };
  }),
);

/** Depths of lakes in metres, where they are known. */
const DEPTHS = new Map([
  ['Windermere', 64],
  ['Ullswater', 63],
  ['Derwent Water', 22],
  ['Bassenthwaite Lake', 19],
  ['Coniston Water', 56],
  ['Thirlmere', 46],
  ['Haweswater Reservoir', 57],
  ['Ennerdale Water', 42],
  ['Wast Water', 79],
  ['Crummock Water', 44],
  ['Buttermere', 29],
  ['Loweswater', 16],
  ['Esthwaite Water', 16],
  ['Grasmere', 21],
  ['Llyn Tegid', 42],
  ['Llyn Padarn', 29],
  ['Llyn Cwellyn', 37],
  ['Llyn Llydaw', 58],
  ['Loch Lomond', 190],
  ['Loch Ness', 227],
  ['Loch Morar', 310],
  ['Loch Tay', 155],
  ['Loch Katrine', 151],
  ['Loch Maree', 112],
  ['Loch Ericht', 156],
  ['Lough Neagh', 25],
]);

const RESERVOIRS = /reservoir|thirlmere|vyrnwy|kielder/i;

function areaKm2(ring: Position[]): number {
  const squeeze = Math.cos((ring[0]![1] * Math.PI) / 180);
  const doubled = ring.reduce((sum, [x, y], at) => {
    const [nextX, nextY] = ring[(at + 1) % ring.length]!;
    return sum + x * nextY - nextX * y;
  }, 0);
  const km = METRES_PER_DEGREE / 1000;
  return Math.round((Math.abs(doubled) / 2) * squeeze * km * km * 100) / 100;
}

const lakeRecords = lazy(() =>
  lakes().map(({ name, rank, middle }) => {
    const widest = middle.reduce((best, knot) => (knot.widthM > best.widthM ? knot : best)).place;
    const isReservoir = RESERVOIRS.test(name);
    const isLoch = /^(Loch|Lough)\b|\bLoch$|Lough$/.test(name);
    const type = isReservoir ? 'reservoir' : isLoch ? 'loch' : rank === 'tarn' ? 'tarn' : 'lake';
    const park = landscapes().find(
      ({ boundaryType, ring }) => boundaryType === 'national-park' && isInside(ring, widest),
    );
    return {
      name,
      type,
      position: widest,
      park: park?.name ?? null,
      depth: DEPTHS.get(name) ?? null,
      area: areaKm2(shoreAround(name, middle, 0.05)),
      isLarge: rank === 'major',
      hasArticle: rank !== 'tarn',
    };
  }),
);

const lakeFeatures = () =>
  lakeRecords().map(({ position, park, hasArticle, isLarge, ...lake }) =>
    pointAt(position, {
      ...lake,
      id: `lake-${lake.name.toLowerCase().replace(/[^a-z]+/g, '-')}`,
      nationalPark: park && `${park} National Park`,
      designation: lake.type === 'tarn' && park ? 'SSSI' : null,
      ...(lake.type === 'reservoir'
        ? { fishing: true, swimming: false, boat: false }
        : { swimming: true, ...(isLarge && { fishing: true, canoe: true, boat: true }) }),
      wikipedia: hasArticle ? lake.name : null,
    }),
  );

function lakeArticle(title: string | undefined) {
  const lake = lakeRecords().find(({ name }) => name === title);
  if (!lake) throw new Refusal(404, 'There is no article about this lake.');
  const { name, type, park, depth, area } = lake;
  const place = park ? ` in ${park} National Park` : '';
  const size = `It covers about ${area} square kilometres${depth ? ` and is up to ${depth} metres deep` : ''}.`;
  return {
    summary: `${name} is a ${type}${place}. ${size}`,
    url: `https://en.wikipedia.org/wiki/${encodeURIComponent(name.replaceAll(' ', '_'))}`,
  };
}

/** The bus stops of a village or town: the name, and how many degrees north and east of the centre it is. */
const STOPS: [name: string, north: number, east: number][] = [
  ['Post Office', 0.0004, 0.0007],
  ['Church', -0.0011, 0.0016],
  ['Turning Circle', 0.0021, -0.0019],
];

interface Stop {
  position: Position;
  name: string;
  indicator: string;
  locality: string;
  street: string;
}

const busStops = lazy((): Stop[] => [
  ...carParks()
    .filter(({ street }) => street)
    .map(({ name, position: [lng, lat], street }, at) => ({
      position: [lng + 0.0006, lat + 0.0002] satisfies Position,
      name: `${name.split(',')[0]} Car Park`,
      indicator: at % 2 ? 'opp' : 'adj',
      locality: name.split(', ').at(-1)!,
      street,
    })),
  ...places()
    .filter(({ kind }) => kind === 'village' || kind === 'town')
    .flatMap(({ name, kind, position: [lng, lat] }) =>
      STOPS.slice(0, kind === 'town' ? 3 : 2).map(([stop, north, east]) => ({
        position: [lng + east, lat + north] satisfies Position,
        name: stop,
        indicator: 'adj',
        locality: name,
        street: kind === 'town' ? 'Main Street' : '',
      })),
    ),
]);

/** The convex hull, anticlockwise (Andrew's monotone chain). */
function hullOf(points: Position[]): Position[] {
  const sorted = [...points].sort(([a, b], [c, d]) => a - c || b - d);
  const turn = (o: Position, a: Position, b: Position) =>
    (a[0] - o[0]) * (b[1] - o[1]) - (a[1] - o[1]) * (b[0] - o[0]);
  const half = (list: Position[]) => {
    const chain: Position[] = [];
    for (const point of list) {
      while (chain.length >= 2 && turn(chain.at(-2)!, chain.at(-1)!, point) <= 0) chain.pop();
      chain.push(point);
    }
    return chain.slice(0, -1);
  };
  return [...half(sorted), ...half(sorted.reverse())];
}

const ROOM_DEG = 0.06;

/** Regions that are also a national park. They use the park's boundary, so that a place doesn't have two. */
const PARK_OF_REGION = new Map([
  ['lake-district', 'Lake District'],
  ['peak-district', 'Peak District'],
  ['snowdonia', 'Eryri'],
  ['brecon-beacons', 'Bannau Brycheiniog'],
  ['cairngorms', 'Cairngorms'],
]);

/** The national park's boundary if there is one, or else a line around the region's hills. */
function regionBoundary(slug: string): Feature<Polygon> {
  const hills = knownHills().filter(({ region }) => region === slug);
  if (hills.length === 0) throw new Refusal(404, 'There is no such region.');
  const park = landscapes().find(({ name }) => name === PARK_OF_REGION.get(slug));
  if (park) {
    return feature({ type: 'Polygon', coordinates: [park.ring] }, { slug, name: hills[0]!.regionName });
  }
  const corners = hills.flatMap(({ position: [lng, lat] }) =>
    [-1, 1].flatMap((x) => [-1, 1].map((y): Position => [lng + 1.6 * x * ROOM_DEG, lat + y * ROOM_DEG])),
  );
  const hull = hullOf(corners);
  const ring = rounded(rounded(rounded([...hull, hull[0]!])));
  return feature({ type: 'Polygon', coordinates: [ring] }, { slug, name: hills[0]!.regionName });
}

/** Data for the map's extra layers, such as lakes, car parks, national parks and bus stops. */
export function registerOverlays(app: App) {
  const FILES: Record<string, () => Feature[]> = {
    '/lakes.geojson': lakeFeatures,
    '/parking.geojson': () =>
      carParks().map(({ name, position, operatorType, fee }) =>
        pointAt(position, { name, operatorType: operatorType || null, fee: fee || 'unknown' }),
      ),
    '/map-boundaries/official-landscapes-mobile.geojson': () =>
      landscapes().map(({ name, boundaryType, displayTier, ring }) =>
        feature({ type: 'Polygon', coordinates: [ring] }, { name, boundaryType, displayTier }),
      ),
    '/map-boundaries/official-landscape-labels.geojson': () =>
      landscapes().map(({ name, boundaryType, displayTier, middle }) =>
        pointAt(middle, { name, boundaryType, displayTier }),
      ),
  };
  for (const [path, make] of Object.entries(FILES)) {
    const text = lazy(() => collect(make()));
    app.get(path, (context) => context.body(text(), 200, GEOJSON));
  }

  app.get('/region-boundaries/:file{[a-z-]+\\.geojson}', (context) => {
    const slug = context.req.param('file').slice(0, -'.geojson'.length);
    return context.body(collect([regionBoundary(slug)]), 200, GEOJSON);
  });

  app.get('/api/map/bus-stops', (context) => {
    const [west, south, east, north] = ['west', 'south', 'east', 'north'].map((side) =>
      Number(context.req.query(side) ?? Number.NaN),
    ) as [number, number, number, number];
    if (!(west < east && south < north))
      throw new Refusal(400, 'Give the west, south, east and north of the area.');
    const inside = busStops().filter(
      ({ position: [lng, lat] }) => lng >= west && lng <= east && lat >= south && lat <= north,
    );
    return context.body(
      collect(inside.map(({ position, ...stop }) => pointAt(position, stop))),
      200,
      GEOJSON,
    );
  });

  app.get('/api/map/lakes/wikipedia', (context) => context.json(lakeArticle(context.req.query('title'))));
}
