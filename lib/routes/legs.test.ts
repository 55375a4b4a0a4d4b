import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import {
  buildDirectRouteCoordinates,
  joinLoopElevationProfiles,
  mapRouteTasksWithConcurrency,
  mergeRouteCoordinates,
  mixedRoutingRuns,
} from './legs';
import { readCachedRoutingRuns, recoverMixedRoutingRuns, runKey } from './storedRuns';
import type { RouteWaypoint } from './waypoints';
import {
  clampRouteWaypoints,
  closingWaypoint,
  isRouteLooped,
  withoutWaypoint,
  withWaypointName,
} from './waypoints';

const at = (i: number, routingMode?: RouteWaypoint['routingMode']): RouteWaypoint => ({
  id: `w${i}`,
  name: `Stop ${i}`,
  lng: -3,
  lat: 54 + i / 100,
  ...(routingMode && { routingMode }),
});

it('joins consecutive legs of the same mode into runs, which share their end points', () => {
  const modes = [undefined, 'magnet', undefined, 'direct', 'magnet'] as const;
  const runs = mixedRoutingRuns(modes.map((mode, i) => at(i, mode)));
  expect(runs.map(({ mode, waypoints }) => [mode, waypoints.map(({ id }) => id).join()])).toEqual([
    ['magnet', 'w0,w1,w2'],
    ['direct', 'w2,w3'],
    ['magnet', 'w3,w4'],
  ]);
});

it('draws a straight leg in steps of the wanted length, and none to nowhere', () => {
  const leg = [at(0), at(1)];
  expect([undefined, 500, 1].map((spacing) => buildDirectRouteCoordinates(leg, spacing).length)).toEqual([
    13, 4, 46,
  ]);
  expect(buildDirectRouteCoordinates([at(0), { lng: -3, lat: Number.NaN }])).toEqual([]);
});

it('gives up a task pool at its first failure', async () => {
  const started: number[] = [];
  const work = mapRouteTasksWithConcurrency([0, 1, 2, 3, 4, 5], async (item) => {
    started.push(item);
    await Promise.resolve();
    if (item === 1) throw new Error('no way');
  });
  await expect(work).rejects.toThrow('no way');
  await new Promise((resolve) => setTimeout(resolve));
  expect(started.length).toBeLessThan(6);
});

it('ends the heights of a loop where they began', () => {
  expect(joinLoopElevationProfiles([100, 300], [310, 250, 120])).toEqual([100, 300, 235, 100]);
  expect(joinLoopElevationProfiles([100], [310, 250])).toEqual([]);
});

it('finds the paths of a saved route again between its straight legs', () => {
  const waypoints = [at(0), at(1, 'magnet'), at(2, 'direct'), at(3, 'magnet')];
  const path = (from: number, to: number): LngLat[] => [
    [-3, 54 + from / 100],
    [-3.01, 54 + (from + to) / 200],
    [-3, 54 + to / 100],
  ];
  const straight = buildDirectRouteCoordinates(waypoints.slice(1, 3));
  const line = mergeRouteCoordinates([path(0, 1), straight, path(2, 3)]);
  const found = recoverMixedRoutingRuns(waypoints, line, [], 'Hiking:trail');
  expect(found.map(([key, run]) => [key, run.coordinates])).toEqual([
    [runKey('Hiking:trail', waypoints.slice(0, 2)), path(0, 1)],
    [runKey('Hiking:trail', waypoints.slice(2)), path(2, 3)],
  ]);
  expect(recoverMixedRoutingRuns(waypoints, line.slice(0, -2), [straight, straight], 'x')).toEqual([]);
  expect(readCachedRoutingRuns(JSON.parse(JSON.stringify(found)))).toHaveLength(2);
  expect(readCachedRoutingRuns([['k', { mode: 'direct', coordinates: path(0, 1) }], 'k', null])).toEqual([]);
});

it('keeps a full loop closed, and opens it when its start goes', () => {
  const stops = Array.from({ length: 30 }, (_, i) => at(i));
  const loop = [...stops, closingWaypoint(stops[0]!, true)];
  expect(clampRouteWaypoints(loop)).toHaveLength(31);
  expect(clampRouteWaypoints([...stops, at(30)])).toHaveLength(30);
  expect(withWaypointName(loop, 30, 'Home')).toBe(loop);
  const opened = withoutWaypoint(loop, 0);
  expect(opened.at(-1)).toMatchObject({ name: 'Stop 0', lat: stops[0]!.lat });
  expect(isRouteLooped(opened)).toBe(false);
});
