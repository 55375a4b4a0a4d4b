import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { parseRouteLine, parseRouteSegments, routeGeometryForDisplay } from './routePayload';
import { evenlySample } from './routePositions';
import { parseRouteWaypoints, routeWaypointsMatchLine } from './routeWaypoints';

/** A line north from Wasdale with this many points, by default about 11 m apart. */
const track = (points: number, step = 0.0001): LngLat[] =>
  Array.from({ length: points }, (_, i) => [-3.2, 54.4 + i * step]);

const short = track(3);

it.each<[string, unknown, LngLat[]]>([
  ['a text', JSON.stringify(short), short],
  ['a feature', { type: 'Feature', geometry: { coordinates: short } }, short],
  ['records of points', short.map(([lng, lat]) => ({ longitude: lng, latitide: String(lat) })), short],
  ['positions inside records', short.map(([lng, lat]) => ({ coords: { lng, latitude: lat } })), short],
  ['sections that join', [short, [...short.slice(-1), [-3.2, 54.5]]], [...short, [-3.2, 54.5]]],
  ['the line with more points', { line: short, coordinates: track(4) }, track(4)],
  ['the longer of two with as many', { line: short, coordinates: track(3, 0.01) }, track(3, 0.01)],
  [
    'the best feature alone',
    { type: 'FeatureCollection', features: [short, track(4)].map(feature) },
    track(4),
  ],
  ['a point twice', [...short, ...short.slice(-1)], short],
  ['a place that is no place', [...short, [181, 54], [-3, 91], ['x', 54], null, 7], short],
  ['one point', [[-3, 54]], []],
  ['no JSON', '{"line":', []],
  ['too long a text', `${JSON.stringify(short)}${' '.repeat(16 * 1024 ** 2)}`, []],
  ['a list nested without end', JSON.parse(`${'['.repeat(5000)}${']'.repeat(5000)}`), []],
])('reads the line of a route that comes as %s', (_, payload, line) => {
  expect(parseRouteLine(payload)).toEqual(line);
});

function feature(coordinates: LngLat[]) {
  return { type: 'Feature', geometry: { type: 'LineString', coordinates } };
}

it('thins a long track, and keeps its ends and the way back to its start', () => {
  const there = track(25_000);
  const round = [...there, ...there.toReversed()];
  const line = parseRouteLine({ mapPoints: round });
  expect(line.length).toBeLessThanOrEqual(20_000);
  expect([line[0], line.at(-1)]).toEqual([there[0], there[0]]);
  const kept = evenlySample([...Array(66).keys()], 31);
  expect([...kept.slice(0, 8), ...kept.slice(-5)]).toEqual([0, 2, 4, 7, 9, 11, 13, 15, 56, 59, 61, 63, 65]);
});

it('keeps the sections of a track with gaps apart', () => {
  const sections = parseRouteSegments({ segments: [short, 'lost', [[-3.1, 54.5]]] });
  expect(sections).toEqual([short, [[-3.1, 54.5]]]);
  expect(routeGeometryForDisplay(short, sections).type).toBe('MultiLineString');
  expect(parseRouteSegments({ segments: Array(513).fill(short) })).toEqual([]);
  expect(routeGeometryForDisplay(short, []).type).toBe('LineString');
});

it('takes the waypoints that fit the line, else its ends', () => {
  const line = track(200);
  const [start, finish] = [line[0]!, line.at(-1)!];
  const stored = [
    { lng: start[0], lat: start[1], name: ' Wasdale ' },
    null,
    {
      point: { lat: 54.41, lng: -3.2 },
      isFell: true,
      metres: '978',
      isHewitt: true,
      isMunro: 1,
      color: '#abcd',
    },
    { lng: finish[0], lat: finish[1], routingMode: 'direct' },
  ];
  expect(parseRouteWaypoints({ mapPoints: JSON.stringify({ points: stored }) }, line)).toEqual([
    { lng: start[0], lat: start[1], name: 'Wasdale' },
    { lng: -3.2, lat: 54.41, name: 'Waypoint 3', isFell: true, metres: 978, isHewitt: true },
    { lng: finish[0], lat: finish[1], name: 'Waypoint 4', routingMode: 'direct' },
  ]);
  const elsewhere = [...stored.slice(0, 3), { lng: 0, lat: 51 }];
  expect(parseRouteWaypoints({ waypoints: elsewhere }, line).map(({ name }) => name)).toEqual([
    'Start',
    'Finish',
  ]);
  expect(parseRouteWaypoints({ waypoints: elsewhere }, [])).toHaveLength(3);
  expect(
    routeWaypointsMatchLine([{ lng: -3.2, lat: 54.4067 }, ...parseRouteWaypoints(null, line)], line),
  ).toBe(true);
  expect(
    routeWaypointsMatchLine([{ lng: -3.2, lat: 54.4068 }, ...parseRouteWaypoints(null, line)], line),
  ).toBe(false);
});
