import type { LngLat } from '@/lib/geo';
import { buildElevationChartModel, positionRouteFells } from '@/lib/routes/elevationChart';
import { buildPlannerGpx } from '@/lib/routes/gpxText';
import { normalisePlannedRouteLibrary } from '@/lib/routes/libraryRoutes';
import { parsePlannerGpxImport } from '@/lib/routes/plannerGpx';
import { isRouteReady, NO_ROUTE, plannerState } from '@/lib/routes/plannerState';
import { plannedRouteLineFeatures } from '@/lib/routes/routeLine';
import { routePlanner } from '@/lib/routes/routePlanner';
import { planSignature } from '@/lib/routes/saveRoute';
import { waypointRoutingSignature } from '@/lib/routes/waypoints';
import { time } from './time';

const FRAME_MS = 16;

const lineOf = (points: number): LngLat[] =>
  Array.from({ length: points }, (_, i) => [-3 + Math.sin(i / 900) / 20, 54.3 + i / 100_000]);

const FILE_POINTS = 50_000;
const file = buildPlannerGpx({ name: 'Long', activityType: 'Hiking', line: lineOf(FILE_POINTS) }).replaceAll(
  '></trkpt>',
  '><ele>412.5</ele><time>2026-05-01T09:00:00Z</time></trkpt>',
);
/** The baseline for reading a GPX file: only finds the points and reads their coordinates. */
function scan() {
  const points: LngLat[] = [];
  for (const [, lat, lon] of file.matchAll(/<trkpt lat="([^"]*)" lon="([^"]*)">/g)) {
    points.push([Number.parseFloat(lon!), Number.parseFloat(lat!)]);
  }
  return points;
}
const [plain, whole] = [time(9, scan), time(9, () => parsePlannerGpxImport(file))];
console.log(
  `reading a GPX file of ${FILE_POINTS} points: ${whole.toFixed(0)} ms, ${(whole / plain).toFixed(1)} times as long as a plain scan`,
);

const LINE_POINTS = 20_000;
const line = lineOf(LINE_POINTS);
const waypoints = [line[0]!, line.at(-1)!].map(([lng, lat], i) => ({
  id: `${i}`,
  name: `Stop ${i}`,
  lng,
  lat,
}));
const stats = { distance: 60_000, duration: 0, ascent: 0, descent: 0, difficulty: 'Hard' };
const adding = time(20, () => {
  const lastRoutedSignature = waypointRoutingSignature(waypoints);
  const route = { ...NO_ROUTE, line, stats, lastRoutedSignature };
  plannerState.setState({ waypoints, undoStack: [], route });
  routePlanner.appendRouteWaypoint({ name: 'Next', lng: -3, lat: 54.4 });
  const planner = plannerState.getState();
  isRouteReady(planner);
  planSignature(planner);
  plannedRouteLineFeatures(planner.route);
});
console.log(
  `adding to a route of ${LINE_POINTS} points: ${adding.toFixed(1)} ms (aim: under ${FRAME_MS} ms)`,
);

const profile = line.map((_, i) => 300 + 200 * Math.sin(i / 700));
const fells = Array.from({ length: 12 }, (_, i) => ({
  id: `${i}`,
  name: `Top ${i}`,
  slug: null,
  classification: null,
  color: null,
  metres: 700,
  lng: line[i * 1500]![0],
  lat: line[i * 1500]![1],
  routeIndex: null,
}));
const drawing = time(20, () => {
  buildElevationChartModel({ profile, distanceM: 60_000, width: 380, height: 190 });
  positionRouteFells(fells, line, profile.length);
});
console.log(
  `drawing a profile of ${LINE_POINTS} heights: ${drawing.toFixed(1)} ms (aim: under ${FRAME_MS} ms)`,
);

const routes = Array.from({ length: 200 }, (_, i) => ({
  id: i + 1,
  name: `Route ${i}`,
  mapPoints: lineOf(2000),
}));
console.log(
  `reading a library of 200 routes: ${time(5, () => normalisePlannedRouteLibrary(routes)).toFixed(0)} ms`,
);
process.exit();
