import type { Feature, Geometry, MultiPolygon } from 'geojson';
import { fieldsOf, lazy, readJson, readLines } from './data';
import { type Position, positionOf } from './grid';
import { knownHills } from './hills';
import { landFeatures } from './land';
import { besideShore, boxAround, isInside, rounded, shoreAround, windingLine } from './shapes';

export interface Place {
  name: string;
  kind: string;
  position: Position;
}

export const places = lazy((): Place[] =>
  readLines('places.txt').flatMap((line) => {
    const [kind = '', list = ''] = line.split(': ');
    return list.split(', ').map((entry) => {
      const end = entry.lastIndexOf(' ');
      return { kind, name: entry.slice(0, end), position: positionOf(entry.slice(end + 1)) };
    });
  }),
);

interface Patch {
  name: string;
  rank: string;
  middle: { place: Position; widthM: number }[];
}

const readPatches = (file: string) =>
  readLines(file).map((line): Patch => {
    const fields = fieldsOf(line);
    const middle = fields
      .at(-1)!
      .split(' ')
      .map((knot) => {
        const [gridRef = '', widthM] = knot.split(':');
        return { place: positionOf(gridRef), widthM: Number(widthM) };
      });
    return { name: fields[0]!, rank: fields.length > 2 ? fields[1]! : '', middle };
  });

export const lakes = lazy(() => readPatches('lakes.txt'));

const feature = <Shape extends Geometry>(
  geometry: Shape,
  properties: Record<string, string | number> = {},
): Feature<Shape> => ({ type: 'Feature', geometry, properties });

/** How much each kind of line winds, and the length in metres below which a stretch stays straight. */
const WINDING = new Map<string, [amount: number, straightM: number]>([
  ['river', [0.14, 600]],
  ['beck', [0.12, 250]],
  ['path', [0.1, 250]],
  ['lane', [0.09, 500]],
  ['road', [0.07, 600]],
  ['main', [0.05, 900]],
  ['motorway', [0.03, 2000]],
]);

const shores = lazy(() =>
  lakes().map(({ name, rank, middle }) => {
    const ring = shoreAround(name, middle, 0.05);
    return { name, rank, ring, box: boxAround(ring) };
  }),
);

/** Positions by name. Lines in lines.txt refer to them, with "_" for spaces, or give grid references. */
const landmarks = lazy(
  () =>
    new Map<string, Position>([
      ...shores().map(({ name, ring }) => [name, ring[0]!] as const),
      ...places().map(({ name, position }) => [name, position] as const),
      ...knownHills().map(({ name, position }) => [name, position] as const),
    ]),
);

/** Moves points that lie in a lake to its nearest shore, so that roads and paths go round it. */
export const moveOutOfLakes = (line: Position[]) =>
  line.map((place): Position => {
    const [lng, lat] = place;
    const lake = shores().find(({ ring, box: [west, south, east, north] }) => {
      const isNear = lng > west && lng < east && lat > south && lat < north;
      return isNear && isInside(ring, place);
    });
    return lake ? besideShore(lake.ring, place) : place;
  });

const lines = lazy(() =>
  readLines('lines.txt').map((line) => {
    const [kind = '', name = '', way = ''] = fieldsOf(line);
    const passed = way
      .split(' ')
      .map((stop) => landmarks().get(stop.replaceAll('_', ' ')) ?? positionOf(stop));
    const isStream = kind === 'river' || kind === 'beck';
    const wound = windingLine(way, passed, ...WINDING.get(kind)!);
    const coordinates = isStream ? wound : moveOutOfLakes(wound);
    return feature({ type: 'LineString', coordinates }, { kind, ...(name && { name }) });
  }),
);

const linesOf = (...kinds: string[]) => lines().filter(({ properties }) => kinds.includes(properties!.kind));

/** Lower limits in metres of the map's colours for high ground, from low to high. */
export const UPLAND_LEVELS_M = [200, 350, 550, 800];

/** West, south, east and north: large enough for every tile that the map requests. */
const MAP_BOX = [-30, 40, 20, 70] as const;

const coast = lazy(() =>
  landFeatures()[0].geometry.coordinates.map((polygon) => rounded(rounded(polygon[0] as Position[]))),
);

function everywhere(): Position[] {
  const [west, south, east, north] = MAP_BOX;
  return [
    [west, south],
    [east, south],
    [east, north],
    [west, north],
    [west, south],
  ];
}

/** All layers of the map tiles, by name. */
export const groundLayers: Record<string, () => Feature[]> = {
  land: () => [feature({ type: 'Polygon', coordinates: [everywhere()] })],
  // The sea is drawn over the land and has the land as holes. It hides everything that crosses the coast.
  sea: () => [feature({ type: 'Polygon', coordinates: [everywhere(), ...coast()] })],
  coast: () => coast().map((ring) => feature({ type: 'LineString', coordinates: ring })),
  border: () => [landFeatures()[1]],
  upland: () =>
    (readJson('upland.geo.json').features as Feature<MultiPolygon>[]).map(({ geometry, properties }) => {
      const soft = geometry.coordinates.map((polygon) =>
        polygon.map((ring) => rounded(rounded(ring as Position[]))),
      );
      return feature({ type: 'MultiPolygon', coordinates: soft }, properties!);
    }),
  wood: () =>
    readPatches('woods.txt').map(({ name, middle }) =>
      feature({ type: 'Polygon', coordinates: [shoreAround(name, middle, 0.16)] }, { name }),
    ),
  water: () =>
    shores().map(({ name, rank, ring }) => feature({ type: 'Polygon', coordinates: [ring] }, { name, rank })),
  water_name: () =>
    lakes().map(({ name, rank, middle }) => {
      const widest = middle.reduce((best, knot) => (knot.widthM > best.widthM ? knot : best));
      return feature({ type: 'Point', coordinates: widest.place }, { name, rank });
    }),
  river: () => linesOf('river', 'beck'),
  road: () => linesOf('motorway', 'main', 'road', 'lane'),
  path: () => linesOf('path'),
  place: () =>
    places().map(({ name, kind, position }) =>
      feature({ type: 'Point', coordinates: position }, { name, kind }),
    ),
};
