import { beforeEach, expect, it, vi } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import { buildDirectRouteCoordinates } from './legs';
import { isRouteReady, plannerState } from './plannerState';
import { routePlanner } from './routePlanner';

const CAR_PARK = { name: 'Car park', lng: -3.17, lat: 54.57 };
const CATBELLS = { name: 'Catbells', lng: -3.17, lat: 54.56 };
const MAIDEN_MOOR = { name: 'Maiden Moor', lng: -3.18, lat: 54.55 };

const plan = () => plannerState.getState();
const names = () => plan().waypoints.map(({ name }) => name);
const modes = () => plan().waypoints.map(({ routingMode }) => routingMode);
const settled = () => vi.waitFor(() => expect(plan().isRouting).toBe(false));

interface Directions {
  coordinates: LngLat[];
  activityType: string;
}

/** A path that leads a little to the east of the straight line. */
function directions({ coordinates }: Directions) {
  const line = coordinates.flatMap(([lng, lat], i) =>
    i === 0
      ? [[lng, lat]]
      : [
          [lng + 0.001, lat],
          [lng, lat],
        ],
  );
  const legs = coordinates.slice(1).map((_, i) => ({ elevation: [100 + i * 50, 150 + i * 50] }));
  return { routes: [{ geometry: { coordinates: line }, distance: 1000 * legs.length, duration: 0, legs }] };
}

function answerWell(request: { path: string; body: unknown }): unknown {
  if (request.path === '/route-directions') return directions(request.body as Directions);
  if (request.path === '/api/fells/nearby')
    return { fells: [{ name: 'Catbells', metres: 451, routeIndex: 1 }] };
  const points = new URL(request.path, 'http://x').searchParams.get('latitude')?.split(',') ?? [];
  return { elevation: points.map((_, i) => 100 + i) };
}

beforeEach(async () => {
  vi.unstubAllGlobals();
  setOnline(true);
  shownDialogs.length = 0;
  await secureStore.set('api_token', 'ann');
  await secureStore.set('user_id', 'ann');
  forgetAccount();
});

it('leads along paths, tells climb and hills, and switches a leg to a straight line and back', async () => {
  const { taken } = answerRequests(answerWell);
  routePlanner.appendRouteWaypoint(CAR_PARK);
  expect(isRouteReady(plan())).toBe(false);
  routePlanner.appendRouteWaypoint(CATBELLS);
  routePlanner.appendRouteWaypoint(MAIDEN_MOOR);
  await settled();
  expect(isRouteReady(plan())).toBe(true);
  expect(plan().route.stats).toMatchObject({ distance: 2000, ascent: 100, difficulty: 'Very Easy' });
  await vi.waitFor(() => expect(plan().route.fells).toMatchObject([{ name: 'Catbells', metres: 451 }]));

  const along = plan().route;
  taken();
  routePlanner.toggleWaypointRoutingMode(2);
  await settled();
  expect(modes()).toEqual([undefined, 'magnet', 'direct']);
  expect(plan().route.directLines).toHaveLength(1);
  await vi.waitFor(() => expect(plan().route.stats?.elevationProfile).toBeDefined());
  taken();
  routePlanner.toggleWaypointRoutingMode(2);
  expect(plan().route).toBe(along);
  routePlanner.undoRouteEdit();
  routePlanner.undoRouteEdit();
  expect(plan().route).toBe(along);
  expect(taken()).toEqual([]);
});

it('skips the heights that are missing along a path', async () => {
  answerRequests((request) => {
    const answer = answerWell(request);
    if (request.path !== '/route-directions') return answer;
    const [route] = (answer as ReturnType<typeof directions>).routes;
    return { routes: [{ ...route, legs: [{ elevation: [300, null, 340] }] }] };
  });
  routePlanner.appendRouteWaypoint(CAR_PARK);
  routePlanner.appendRouteWaypoint(CATBELLS);
  await settled();
  expect(plan().route.stats).toMatchObject({ ascent: 40, descent: 0, elevationProfile: [300, 340] });
});

it('takes a name that is found late, unless the user has given one', async () => {
  answerRequests(answerWell);
  routePlanner.appendRouteWaypoint({ ...CAR_PARK, name: '54.570°N 3.170°W' }, Promise.resolve('Portinscale'));
  routePlanner.appendRouteWaypoint(
    { ...CATBELLS, name: '54.560°N 3.170°W' },
    Promise.resolve('Near Catbells'),
  );
  routePlanner.renameRouteWaypoint(1, 'Lunch');
  await vi.waitFor(() => expect(names()).toEqual(['Portinscale', 'Lunch']));
  await settled();
  routePlanner.undoRouteEdit();
  expect(names()).toEqual(['Portinscale', 'Near Catbells']);
});

it('doesn’t count a route as ready while its line leaves out the newest point', async () => {
  let answer = answerWell;
  answerRequests((request) => answer(request));
  routePlanner.appendRouteWaypoint(CAR_PARK);
  routePlanner.appendRouteWaypoint(CATBELLS);
  await settled();
  answer = (request) => (request.path === '/route-directions' ? 500 : answerWell(request));
  routePlanner.appendRouteWaypoint(MAIDEN_MOOR);
  expect(isRouteReady(plan())).toBe(false);
  await settled();
  expect(shownDialogs).toEqual([expect.stringContaining('Routing Failed')]);
  expect(plan().route.line.length).toBeGreaterThan(0);
  expect(isRouteReady(plan())).toBe(false);
  routePlanner.renameRouteWaypoint(1, 'Top');
  routePlanner.removeRouteWaypoint(2);
  await settled();
  expect(isRouteReady(plan())).toBe(true);
});

it('draws straight lines out of reach of the service, and keeps paths that are known', async () => {
  let isReachable = true;
  answerRequests((request) => (isReachable ? answerWell(request) : noConnection()));
  routePlanner.appendRouteWaypoint(CAR_PARK);
  routePlanner.appendRouteWaypoint(CATBELLS);
  await settled();
  const { line } = plan().route;

  isReachable = false;
  setOnline(false);
  routePlanner.setActivityType('Running');
  await settled();
  expect(plan().route.line).toBe(line);
  routePlanner.appendRouteWaypoint(MAIDEN_MOOR);
  await settled();
  expect(modes()).toEqual([undefined, 'magnet', 'direct']);
  expect(plan().route.line.slice(0, line.length)).toEqual(line);
  expect(plan().route.stats?.elevationUnavailable).toBe(true);

  isReachable = true;
  setOnline(true);
  expect(plan().nextLegMagnetEnabled).toBe(true);
  await vi.waitFor(() => expect(plan().route.stats?.ascent).toBeGreaterThan(0));

  // The phone has signal, but no request gets through.
  isReachable = false;
  routePlanner.appendRouteWaypoint(CAR_PARK);
  await settled();
  expect(plan().route.stats?.elevationUnavailable).toBe(true);
  isReachable = true;
  await fetchJsonAsUser('/feed');
  await vi.waitFor(() => expect(plan().route.stats?.ascent).toBeGreaterThan(0));
});

it('asks for the new leg alone, and leaves the others on their paths when nobody answers', async () => {
  let isReachable = true;
  const { sent } = answerRequests((request) => (isReachable ? answerWell(request) : noConnection()));
  const legsAsked = () =>
    sent
      .splice(0)
      .filter(({ path }) => path === '/route-directions')
      .map(({ body }) => (body as Directions).coordinates.length - 1);
  for (const point of [CAR_PARK, CATBELLS, MAIDEN_MOOR]) {
    routePlanner.appendRouteWaypoint(point);
    await settled();
  }
  expect(legsAsked()).toEqual([1, 1]);
  expect(plan().route.stats).toMatchObject({ distance: 2000, ascent: 100 });
  const { line } = plan().route;

  isReachable = false;
  routePlanner.appendRouteWaypoint({ name: 'Dale Head', lng: -3.2, lat: 54.53 });
  await settled();
  expect(modes()).toEqual([undefined, 'magnet', 'magnet', 'direct']);
  expect(plan().route.line.slice(0, line.length)).toEqual(line);
});

it('keeps the paths beside straight legs when another activity is chosen out of reach', async () => {
  let isReachable = true;
  answerRequests((request) => (isReachable ? answerWell(request) : noConnection()));
  routePlanner.appendRouteWaypoint(CAR_PARK);
  routePlanner.appendRouteWaypoint(CATBELLS);
  await settled();
  await routePlanner.toggleNextLegMode();
  routePlanner.appendRouteWaypoint(MAIDEN_MOOR);
  routePlanner.appendRouteWaypoint({ name: 'Dale Head', lng: -3.2, lat: 54.53 });
  await settled();
  const path = plan().route.line.slice(0, 3);

  isReachable = false;
  setOnline(false);
  routePlanner.toggleWaypointRoutingMode(2);
  await settled();
  routePlanner.setActivityType('Running');
  await settled();
  routePlanner.appendRouteWaypoint({ name: 'Robinson', lng: -3.23, lat: 54.54 });
  await settled();
  expect(modes()).toEqual([undefined, 'magnet', 'direct', 'direct', 'direct']);
  expect(plan().route.line.slice(0, 3)).toEqual(path);
});

it('keeps the paths of a saved plan with straight legs when it is changed out of reach', async () => {
  answerRequests(() => noConnection());
  setOnline(false);
  const direct = { routingMode: 'direct' as const };
  const waypoints = [
    CAR_PARK,
    CATBELLS,
    { ...MAIDEN_MOOR, ...direct },
    { name: 'Dale Head', lng: -3.2, lat: 54.53, ...direct },
  ];
  const path: LngLat[] = [
    [-3.17, 54.57],
    [-3.165, 54.565],
  ];
  const line = [...path, ...buildDirectRouteCoordinates(waypoints.slice(1))];
  const figures = { distance: null, ascent: null, descent: null, duration: null, activityType: null };
  const [plain, hills] = [{ name: 'Newlands' }, { summitedFells: [], summitedFellData: [] }];
  routePlanner.loadPlannedRoute({
    ...plain,
    ...figures,
    ...hills,
    waypoints,
    mapPoints: { line, waypoints },
  });
  routePlanner.appendRouteWaypoint({ name: 'Robinson', lng: -3.23, lat: 54.54 });
  await settled();
  expect(modes()).toEqual([undefined, 'magnet', 'direct', 'direct', 'direct']);
  expect(plan().route.line.slice(0, line.length)).toEqual(line);
});

it('keeps the remaining paths when the last waypoints are removed offline', async () => {
  answerRequests(() => noConnection());
  setOnline(false);
  const waypoints = [CAR_PARK, CATBELLS, MAIDEN_MOOR, { ...CAR_PARK, name: 'Finish' }];
  const [up, along, down] = [
    [
      [-3.17, 54.57],
      [-3.165, 54.565],
      [-3.17, 54.56],
    ],
    [
      [-3.174, 54.557],
      [-3.18, 54.55],
    ],
    // The way back passes the first summit again.
    [
      [-3.174, 54.557],
      [-3.17, 54.56],
      [-3.165, 54.565],
      [-3.17, 54.57],
    ],
  ] as [LngLat[], LngLat[], LngLat[]];
  routePlanner.loadPlannedRoute({
    name: 'There and back',
    ...{ distance: null, ascent: null, descent: null, duration: null, activityType: null },
    ...{ summitedFells: [], summitedFellData: [], waypoints },
    mapPoints: { line: [...up, ...along, ...down], waypoints },
  });
  routePlanner.removeRouteWaypoint(3);
  await settled();
  expect(plan().route.line).toEqual([...up, ...along]);
  routePlanner.removeRouteWaypoint(2);
  await settled();
  expect(plan().route.line).toEqual(up);
  expect(modes()).toEqual([undefined, 'magnet']);
  expect(plan().route.straightLineFallbackActive).toBe(false);
});

const trace: LngLat[] = Array.from({ length: 500 }, (_, i) => [
  -3.17 + Math.sin(i / 80) / 100,
  54.5 + i / 10_000,
]);
const file = {
  points: [
    { name: 'Start', lng: trace[0]![0], lat: trace[0]![1] },
    { name: 'Finish', lng: trace.at(-1)![0], lat: trace.at(-1)![1] },
  ],
  trace: { coordinates: trace, elevations: trace.map((_, i) => i), largestSegmentGapMetres: 0 },
};

it('brings an imported track back after a stray tap, and closes it to a loop', async () => {
  answerRequests(answerWell);
  routePlanner.loadGpxRoute(file.points, 'Ridge', file.trace);
  expect(plan()).toMatchObject({
    routeName: 'Ridge',
    route: { loadedTraceMode: true, stats: { ascent: 499 } },
  });
  routePlanner.appendRouteWaypoint(CAR_PARK);
  await settled();
  expect(plan().route.loadedTraceMode).toBe(false);
  routePlanner.undoRouteEdit();
  expect(plan().route.line).toEqual(trace);

  dialogAnswers.push('loop');
  await routePlanner.promptLoopBackToStart();
  expect(names()).toEqual(['Start', 'Finish', 'Return to Start']);
  expect(plan().route.line.slice(0, trace.length)).toEqual(trace);
  expect(plan().route.line.at(-1)).toEqual(trace[0]);
  expect(plan().route.stats?.elevationProfile?.at(-1)).toBe(0);
  expect(isRouteReady(plan())).toBe(true);
});

it('counts the climbs between the places of an imported route, however far apart they are', async () => {
  answerRequests(answerWell);
  const coordinates = [CAR_PARK, MAIDEN_MOOR].map(({ lng, lat }): LngLat => [lng, lat]);
  routePlanner.loadGpxRoute(file.points, 'Two places', { ...file.trace, coordinates, elevations: null });
  await vi.waitFor(() => expect(plan().route.stats?.ascent).toBeGreaterThan(20));
});

it('opens a walk by its own line, with its hills as waypoints, and gives the plan back on undo', async () => {
  const activity = {
    id: 7,
    name: 'Up and over',
    completed: true,
    mapPoints: trace,
    distance: 6000,
    ascent: 400,
    baggedFells: [{ name: 'Walla Crag', lat: trace[250]![1], lng: trace[250]![0] + 0.001, metres: 379 }],
  };
  answerRequests((request) => (request.path.startsWith('/activity/') ? { activity } : answerWell(request)));
  routePlanner.appendRouteWaypoint(CAR_PARK);
  expect(await routePlanner.loadRouteFromActivity('7')).toBe(true);
  expect(names()).toContain('Walla Crag');
  expect([names()[0], names().at(-1)]).toEqual(['Start', 'End']);
  expect(plan()).toMatchObject({
    routeName: 'Up and over',
    isOwnPlan: false,
    route: { openedFromActivity: true },
  });
  routePlanner.undoRouteEdit();
  expect(names()).toEqual(['Car park']);
  expect(plan().routeName).toBe('My Route');
  expect(await routePlanner.loadRouteFromActivity('../account')).toBe(false);

  // If the user edits the plan while a walk is loading, the plan stays.
  const late = routePlanner.loadRouteFromActivity('7');
  routePlanner.appendRouteWaypoint(CATBELLS);
  expect(await late).toBe(false);
  expect(names()).toEqual(['Car park', 'Catbells']);

  // The phone's copy of a walk may have no line.
  answerRequests(() => noConnection());
  expect(await routePlanner.loadRouteFromActivity('7', async () => ({ mapPoints: null }))).toBe(false);
});
