import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { cpuTimeMs } from '@/lib/testing/cpuTime';
import { gpxFileName, readGpxRoute } from './gpxFiles';
import { buildPlannerGpx, readGpxRouteName } from './gpxText';
import { parsePlannerGpxImport, parsePlannerGpxTrace, parsePlannerGpxWaypoints } from './plannerGpx';

const track = (count: number, from = 54.4): LngLat[] =>
  Array.from({ length: count }, (_, i) => [-3.2, Number((from + i / 1000).toFixed(6))]);

const points = (line: LngLat[], tag = 'trkpt') =>
  line.map(([lng, lat], i) => `<${tag} lat="${lat}" lon="${lng}"><ele>${i}</ele></${tag}>`).join('');

const section = (line: LngLat[]) => `<trkseg>${points(line)}</trkseg>`;

it('reads back what the planner writes, whatever the route is called', () => {
  const name = 'Crag & Tarn <#2> "up"';
  const line: LngLat[] = [...track(3), [0.0000001, -54.5]];
  const gpx = buildPlannerGpx({ name, activityType: 'Hiking', line });
  expect(readGpxRouteName(gpx)).toBe(name);
  expect(parsePlannerGpxImport(gpx).trace?.coordinates).toEqual(line);
  expect(gpxFileName(name)).toBe('Crag_&_Tarn_#2_up.gpx');
  expect(gpxFileName(' ?*')).toBe('Scarrowden_Route.gpx');
  expect(gpxFileName(`${'a'.repeat(79)}🐕`)).toBe(`${'a'.repeat(79)}.gpx`);
});

it.each<[string, string, string[]]>([
  [
    'a track before a route',
    `<rte>${points(track(4), 'rtept')}</rte>${section(track(2))}`,
    ['Start', 'Finish'],
  ],
  ['a route alone', `<RTE>${points(track(3), 'RTEPT')}</RTE>`, ['Start', 'Point 2', 'Finish']],
  ['points outside any section', points(track(3)), ['Start', 'Point 2', 'Finish']],
  [
    'empty tags and odd quotes',
    `<trkpt lon = '-3' lat='54.5abc' /><trkpt lat="54.6" lon="-3" />`,
    ['Start', 'Finish'],
  ],
  [
    'places off the earth',
    `${points(track(2))}<trkpt lat="91" lon="0"/><trkpt lat="5"/>`,
    ['Start', 'Finish'],
  ],
  ['one point', points(track(1)), []],
])('finds the way in a file with %s', (_, text, names) => {
  expect(parsePlannerGpxImport(text).waypoints.map(({ name }) => name)).toEqual(names);
});

it('reads every point of several routes', () => {
  const text = [track(3), track(2, 54.403)].map((line) => `<rte>${points(line, 'rtept')}</rte>`).join('');
  expect(parsePlannerGpxImport(text).trace?.coordinates).toEqual(track(5));
});

const route = (latitudes: number[]) =>
  `<rte>${points(
    latitudes.map((lat) => [-3.2, lat]),
    'rtept',
  )}</rte>`;

it('keeps the line of a route, even if its points are far apart', () => {
  const coordinates = [
    [-3.2, 54.4],
    [-3.2, 54.5],
  ];
  expect(readGpxRoute(route([54.4, 54.5]))).toMatchObject({ name: 'My Route', trace: { coordinates } });
});

it('spreads waypoints over a long track, and keeps heights only when all are known', () => {
  const { waypoints, trace } = parsePlannerGpxImport(section(track(25_000)));
  expect(waypoints).toHaveLength(30);
  expect(trace?.coordinates).toHaveLength(20_000);
  expect(trace?.elevations?.at(-1)).toBe(24_999);
  expect(parsePlannerGpxWaypoints(section(track(9)), 3).map(({ lat }) => lat)).toEqual([
    54.4, 54.404, 54.408,
  ]);
  expect(parsePlannerGpxTrace(section(track(9)), 2)?.elevations).toEqual([0, 8]);
  const gap = section(track(3)).replace('<ele>1</ele>', '');
  expect(parsePlannerGpxImport(gap).trace?.elevations).toBeNull();
  const zeros = section(track(3)).replace(/<ele>./g, '<ele>0');
  expect(parsePlannerGpxImport(zeros).trace?.elevations).toBeNull();
});

it.each([
  ['Waypoints are not a route', '<wpt lat="1" lon="2"/><wpt lat="1" lon="3"/>'],
  ['No route found', '<wpt lat="1" lon="2"/><trkpt lat="1" lon="3"/>'],
  ['Separate route sections', section(track(2)) + section(track(2, 54.41))],
  ['Separate route sections', route([54, 54.1]) + route([57, 57.1])],
  ['GPX route is too detailed', '<trkpt/>'.repeat(50_001)],
])('says "%s"', (title, text) => {
  expect(readGpxRoute(text)).toMatchObject({ title });
});

it('gets through a damaged file in good time', () => {
  const text = '<trkpt lat="1" lon="2">'.repeat(50_000) + '<trkseg>'.repeat(200_000);
  expect(cpuTimeMs(() => parsePlannerGpxImport(text))).toBeLessThan(3000);
});
