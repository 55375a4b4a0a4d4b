import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { buildPlannedRouteFromLineAndWaypoints, buildPlannedRouteFromRawRoutePoints } from './plannedRoute';

const carPark = { name: 'Car park', lng: -3.17, lat: 54.57 };
const catbells = { name: 'Catbells', lng: -3.1708, lat: 54.5585, isFell: true };
const up: LngLat[] = [
  [-3.17, 54.57],
  [-3.169, 54.565],
  [-3.1708, 54.5585],
];
const thereAndBack = [...up, ...up.slice(0, -1).toReversed()];

const names = (route: { waypoints: { name: string }[] } | null) => route?.waypoints.map(({ name }) => name);

it('keeps the way back of a walk up a hill and down again', () => {
  const waypoints = [carPark, carPark, catbells, carPark];
  const route = buildPlannedRouteFromRawRoutePoints({
    rawRoutePoints: { line: thereAndBack, waypoints },
    extraWaypoints: [
      ...waypoints,
      { ...catbells, name: 'CATBELLS ' },
      { name: 'Tea shop', lng: -3.16, lat: 54.56 },
    ],
    fallbackName: '',
    activityDistanceM: 0,
    source: 'planned-route-map',
  });
  expect(names(route)).toEqual(['Car park', 'Catbells', 'Car park', 'Tea shop']);
  expect(route).toMatchObject({ name: 'Planned route', line: thereAndBack });
  expect(route?.distanceM).toBeCloseTo(2583, -1);
});

it('builds a route of what the planner holds, or none without a line', () => {
  const planner = {
    lineSource: thereAndBack,
    waypoints: [carPark, catbells, carPark],
    routeName: 'Catbells',
    distanceM: 2600,
    source: 'map-planner' as const,
  };
  expect(names(buildPlannedRouteFromLineAndWaypoints(planner))).toEqual(['Car park', 'Catbells', 'Car park']);
  expect(names(buildPlannedRouteFromLineAndWaypoints({ ...planner, waypoints: [carPark] }))).toEqual([
    'Start',
    'Finish',
  ]);
  expect(buildPlannedRouteFromLineAndWaypoints({ ...planner, lineSource: [up[0], up[0]] })).toBeNull();
});
