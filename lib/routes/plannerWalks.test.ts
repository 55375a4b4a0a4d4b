import { beforeEach, expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { dialogAnswers } from '@/platform/dialog.node';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import { isRouteReady, plannerState, type RoutePriority } from './plannerState';
import { figuresOfProfile, type PlannerActivityType } from './routeFigures';
import { routePlanner } from './routePlanner';
import { routeLineDistanceMetres } from './routePositions';

const PLACES: LngLat[] = [
  [-3.17, 54.57],
  [-3.18, 54.55],
  [-3.15, 54.56],
  [-3.16, 54.54],
];
const ACTIVITIES: PlannerActivityType[] = ['Hiking', 'Running', 'Dog Walk'];
const PRIORITIES: RoutePriority[] = ['trail', 'balanced', 'shortest'];

/** A closed loop of sixty points. */
const TRACK = Array.from({ length: 61 }, (_, i): LngLat => {
  const turn = (i * Math.PI) / 30;
  return [-3.17 + Math.sin(turn) / 50, 54.55 + Math.cos(turn) / 100];
});

const named = (points: LngLat[]) => points.map(([lng, lat]) => ({ name: 'Point', lng, lat }));

const plan = () => plannerState.getState();
const heightAt = ([lng, lat]: LngLat) => 300 + 200 * Math.sin(lng * 900) * Math.cos(lat * 900);

let isReachable = true;

/** Stands in for the service. Each activity and path preference gets different paths. */
function answer({ path, body }: { path: string; body: unknown }) {
  if (!isReachable) return noConnection();
  // A walk whose owner hides its figures.
  if (path === '/activity/7') return { mapPoints: TRACK };
  if (path !== '/route-directions') {
    const [lats, lngs] = ['latitude', 'longitude'].map((name) =>
      (new URL(path, 'http://x').searchParams.get(name) ?? '').split(',').map(Number),
    );
    return { elevation: lats!.map((lat, i) => heightAt([lngs![i]!, lat])), fells: [] };
  }
  const { coordinates, activityType, routePriority } = body as {
    coordinates: LngLat[];
    activityType: string;
    routePriority: string;
  };
  const aside = `${activityType}${routePriority}`.length / 10_000;
  const line = coordinates
    .flatMap(([lng, lat], i) => [
      // There is no path from a place to itself.
      ...(String(coordinates[i - 1]) === String([lng, lat]) ? [] : [[lng + aside, lat]]),
      [lng, lat],
    ])
    .slice(1);
  return { routes: [{ geometry: { coordinates: line } }] };
}

/** Waits until all answers have arrived. */
async function settled() {
  do for (let i = 0; i < 12; i++) await new Promise((resolve) => setImmediate(resolve));
  while (plan().isRouting);
}

const look = (completed: boolean, stops = [0, 20, 40, 60]) =>
  routePlanner.loadPlannedRoute({
    name: 'Round',
    completed,
    mapPoints: { line: TRACK, waypoints: named(stops.map((at) => TRACK[at]!)) },
    ...{ distance: null, ascent: null, descent: null, duration: null, activityType: 'hiking' },
    ...{ waypoints: [], summitedFells: [], summitedFellData: [] },
  });

/** Everything that a user can do with a plan. The number picks the waypoint or setting to do it with. */
const STEPS: Record<string, (n: number) => unknown> = {
  tap: (n) => routePlanner.appendRouteWaypoint(named(PLACES)[n % 4]!),
  remove: (n) => plan().waypoints[n % 5] && routePlanner.removeRouteWaypoint(n % 5),
  leg: (n) => routePlanner.toggleWaypointRoutingMode(n % 5),
  activity: (n) => routePlanner.setActivityType(ACTIVITIES[n % 3]!),
  preference: (n) => routePlanner.setRoutePriority(PRIORITIES[n % 3]!),
  loop() {
    dialogAnswers.splice(0, 1, 'loop');
    return routePlanner.promptLoopBackToStart();
  },
  file: () =>
    routePlanner.loadGpxRoute(named([TRACK[0]!, TRACK[30]!, TRACK[59]!]), 'File', {
      coordinates: TRACK.slice(0, 60),
      elevations: null,
      largestSegmentGapMetres: 0,
    }),
  planned: () => look(false),
  walked: () => look(true),
  round: () => look(false, [0, 60]),
  opened: () => routePlanner.loadRouteFromActivity('7'),
  signal() {
    isReachable = !isReachable;
    setOnline(isReachable);
  },
};

/** What the map shows. */
const shown = () => {
  const { waypoints, route, activityType, routePriority } = plan();
  const { line, directLines, stats } = route;
  return { waypoints, line, directLines, stats, activityType, routePriority };
};

function check() {
  const { waypoints, route, activityType } = plan();
  if (waypoints.length < 2) return expect(route.line).toEqual([]);
  expect(isRouteReady(plan())).toBe(true);
  const { line, stats } = route;
  let from = 0;
  for (const { lng, lat } of waypoints) {
    from = line.findIndex(([x, y], i) => i >= from && Math.abs(x - lng) + Math.abs(y - lat) < 1e-6);
    expect(from, 'the line leads through its waypoints in their order').toBeGreaterThanOrEqual(0);
  }
  expect(stats!.distance / routeLineDistanceMetres(line)).toBeCloseTo(1, 1);
  const profile = stats!.elevationProfile;
  if (profile) expect(stats).toEqual(figuresOfProfile(stats!.distance, profile, activityType));
}

beforeEach(async () => {
  await secureStore.set('api_token', 'ann');
  await secureStore.set('user_id', 'ann');
  answerRequests(answer);
});

it('shows a true route after whatever steps, each of which can be taken back and done again', async () => {
  let seed = 1;
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const names = Object.keys(STEPS);
  for (let walk = 0; walk < 60; walk++) {
    forgetAccount();
    isReachable = true;
    setOnline(true);
    const done: string[] = [];
    try {
      for (let i = 0; i < 12; i++) {
        const [name, n] = [names[random(names.length)]!, random(60)];
        done.push(`${name} ${n}`);
        const [before, steps] = [shown(), plan().undoStack];
        await STEPS[name]!(n);
        await settled();
        check();
        if (plan().undoStack === steps) continue;
        const after = shown();
        routePlanner.undoRouteEdit();
        await settled();
        expect(shown()).toEqual(before);
        routePlanner.redoRouteEdit();
        await settled();
        expect(shown()).toEqual(after);
      }
    } catch (error) {
      throw new Error(`After ${done.join(', ')}`, { cause: error });
    }
  }
});
