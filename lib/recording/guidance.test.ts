import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import {
  bearingFromRecentMovement,
  compassDir,
  deriveRouteProgress,
  formatRouteInstruction,
  routeTurnInstruction,
} from './guidance';

const METRES_PER_DEGREE = (12_742_000 * Math.PI) / 360;

/** A place this many metres east and north of the start. It is near the equator, where degrees are square. */
const at = (eastM: number, northM: number) => ({
  lng: eastM / METRES_PER_DEGREE,
  lat: northM / METRES_PER_DEGREE,
});
const pair = (eastM: number, northM: number): LngLat => [
  eastM / METRES_PER_DEGREE,
  northM / METRES_PER_DEGREE,
];

/** North for a kilometre, then east for another. */
const route: PlannedRoute = {
  name: 'Round the corner',
  distanceM: null,
  line: [pair(0, 0), pair(0, 0), pair(0, 1000), pair(1000, 1000)],
  waypoints: [
    { ...at(0, 0), name: 'Car park' },
    { ...at(1000, 1000), name: 'Summit' },
    { ...at(0, 1000), name: 'Gate' },
  ],
  source: 'planned-route',
};

it('tells the distance covered, the distance left and the next waypoint', () => {
  const progress = deriveRouteProgress(route, at(20, 400));
  expect(progress).toMatchObject({ status: 'on-route', segmentIndex: 1, nextWaypoint: { name: 'Gate' } });
  if (progress?.status !== 'on-route') return;
  expect([progress.completed, progress.remaining, progress.percent].map(Math.round)).toEqual([400, 1600, 20]);
  expect(formatRouteInstruction(progress, 0)).toEqual({
    name: 'Gate',
    distanceText: '600m',
    direction: 'N',
    instruction: 'Turn slightly left',
  });
  expect(deriveRouteProgress({ ...route, waypoints: [] }, at(500, 990))).toMatchObject({
    nextWaypoint: { name: 'Next point' },
    nextPoint: pair(1000, 1000),
  });
});

it('takes the next turn from the route, not from the direction of the waypoint', () => {
  const line = [pair(0, 0), pair(1000, 0), pair(1000, 1000), pair(300, 1000)];
  const round = { ...route, line, waypoints: [{ ...at(300, 1000), name: 'Summit' }] };
  const told = (eastM: number) => formatRouteInstruction(deriveRouteProgress(round, at(eastM, 0)), 90);
  expect(told(400)).toMatchObject({ name: 'Summit', direction: 'N', instruction: 'Keep straight' });
  expect(told(980)).toMatchObject({ instruction: 'Turn left' });
  const arrived = deriveRouteProgress(round, at(304, 997));
  expect(formatRouteInstruction(arrived, 270)).toMatchObject({ distanceText: '5m', instruction: null });
});

it('tells the way up from the way down where both take the same path', () => {
  const upAndDown = { ...route, line: [pair(0, 0), pair(0, 1000), pair(2, 0)], waypoints: [] };
  const completed = (heading: number) => {
    const progress = deriveRouteProgress(upAndDown, at(5, 300), heading);
    return progress?.status === 'on-route' && Math.round(progress.completed);
  };
  expect(completed(10)).toBe(300);
  expect(completed(170)).toBe(1700);
  // If the user walks across the path, the nearer line counts.
  expect(completed(90)).toBe(1700);
});

it('notices when the walker has left the route, and when there is none to follow', () => {
  expect(deriveRouteProgress(route, at(-149, 500))?.status).toBe('on-route');
  const away = deriveRouteProgress(route, at(-151, 500));
  expect(away).toEqual({ status: 'off-route', distanceFromRouteM: expect.closeTo(151, 0) });
  expect(formatRouteInstruction(away, 0)).toBeNull();
  const oneplace = { ...route, line: [pair(5, 5), pair(5, 5), [400, 0] as LngLat] };
  expect(deriveRouteProgress(oneplace, at(0, 0))).toBeNull();
  expect(deriveRouteProgress(route, null)).toBeNull();
});

it.each([
  [350, 10, 'Turn slightly right'],
  [10, 350, 'Turn slightly left'],
  [0, 15, 'Keep straight'],
  [0, 90, 'Turn right'],
  [90, 359, 'Take a sharp left'],
  [0, 180, 'Take a sharp left'],
  [null, 10, null],
])('heading %s, with the next point at %s: %s', (heading, bearing, text) => {
  expect(routeTurnInstruction(heading, bearing)).toBe(text);
});

it.each([
  [22.4, 'N'],
  [22.5, 'NE'],
  [337.5, 'N'],
  [null, '—'],
])('calls %s degrees %s', (bearing, name) => {
  expect(compassDir(bearing)).toBe(name);
});

it('knows the heading after fifteen metres of walking, and forgets it after a gap or a jump', () => {
  const track = [0, 8, 12, 20].map((eastM, second) => ({ ...at(eastM, 0), time: second * 5000 }));
  expect(bearingFromRecentMovement(track)).toBeCloseTo(90);
  expect(bearingFromRecentMovement(track.slice(1))).toBeNull();
  const late = { ...at(40, 0), time: 15_000 + 120_000 };
  expect(bearingFromRecentMovement([...track, late])).toBeNull();
  expect(bearingFromRecentMovement([...track, { ...at(121, 0), time: 100_000 }])).toBeNull();
});
