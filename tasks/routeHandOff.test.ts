import { beforeEach, expect, it, vi } from 'vitest';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { visitedRoutes } from '@/platform/navigation.node';
import { locationStore, resetAccountScopedStore } from './locationStore';
import {
  mayStartRecording,
  openOnMap,
  startRecorderWithPlannedRoute,
  startRecorderWithRoute,
  takePendingMapRoute,
} from './routeHandOff';

const route: PlannedRoute = {
  name: 'Loop',
  distanceM: 900,
  line: [
    [-3, 54],
    [-3, 54.01],
  ],
  waypoints: [],
  source: 'planned-route',
};

beforeEach(() => {
  resetAccountScopedStore();
  visitedRoutes.length = 0;
  shownDialogs.length = 0;
});

it('leads back to an unfinished walk instead of replacing it', async () => {
  locationStore.isRecording = true;
  dialogAnswers.push('yes');
  expect(mayStartRecording()).toBe(false);
  expect(shownDialogs[0]).toContain('Finish your current activity first');
  await vi.waitFor(() => expect(visitedRoutes).toEqual(['push /(tabs)/record']));
});

it('hands a route to the recorder, and never an older one with a start without any', () => {
  expect(mayStartRecording()).toBe(true);
  startRecorderWithRoute(route, 'Trail Running');
  expect(locationStore).toMatchObject({ plannedRoute: route, plannedRouteDistM: 900 });
  expect(visitedRoutes).toEqual(['push /(tabs)/record?activityType=trail_running&autoStart=1']);
  startRecorderWithRoute(null, null);
  expect(locationStore).toMatchObject({ plannedRoute: null, activeActivityTypeKey: 'hiking' });
});

it('hands over the plan that the map shows, and leaves it there as it was', () => {
  const ends = route.line.map(([lng, lat]) => ({ name: 'End', lng, lat }));
  routePlanner.loadGpxRoute(ends, 'Track', {
    coordinates: route.line,
    elevations: [1, 2],
    largestSegmentGapMetres: 0,
  });
  const plan = plannerState.getState();
  startRecorderWithPlannedRoute('trail_running');
  expect(locationStore.plannedRoute).toMatchObject({ name: 'Track', line: route.line });
  expect(plannerState.getState()).toBe(plan);
});

it('hands a route to the map once', () => {
  openOnMap(route, { ascent: 120, activityType: 'walk' });
  expect(visitedRoutes[0]).toMatch(/^push \/\(tabs\)\/map\?pendingMapRoute=\d+$/);
  expect(takePendingMapRoute()).toMatchObject({ ascentM: 120, descentM: 0, activityType: 'walking' });
  expect(takePendingMapRoute()).toBeNull();
});
