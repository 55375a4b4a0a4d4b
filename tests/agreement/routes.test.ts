import { expect, it, vi } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { myRouteFeatures } from '@/lib/mapScreen/myRoutesLayer';
import { plannerState } from '@/lib/routes/plannerState';
import { loadRouteLibrary, routeLibrary } from '@/lib/routes/routeLibrary';
import { routePlanner } from '@/lib/routes/routePlanner';
import { saveRoute } from '@/lib/routes/saveRoute';
import { secureStore } from '@/platform/secureStore';
import { walk } from '@/service/activities/testing';
import { createTestService } from '@/service/testing';

const line: LngLat[] = [
  [-3.17, 54.57],
  [-3.17, 54.56],
];

/** Connects the app to a new service, with a signed-in user. */
async function connect() {
  const { app, send, signIn } = createTestService();
  const { token, user } = await signIn();
  await secureStore.set('api_token', token);
  await secureStore.set('user_id', String(user.id));
  vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
    app.request(address.slice(new URL(address).origin.length), init),
  );
  return (path: string, body: unknown) => send('POST', path, { token, body });
}

it('a saved route is graded by its length and ascent, however it is opened from the library', async () => {
  await connect();
  routePlanner.applyGeneratedRoute(
    {
      ...{ id: 'a', name: 'Up and over', reason: '', colour: '#ff0000', waypoints: [], fells: [] },
      ...{ distance: 9000, duration: 7200, ascent: 300, descent: 300, difficulty: 'Moderate' },
      geometry: { type: 'LineString', coordinates: line },
    },
    'Hiking',
    'trail',
  );
  await saveRoute();
  await loadRouteLibrary();
  const saved = routeLibrary.getState().routes!.plannedRoutes.find(({ name }) => name === 'Up and over');
  const grade = () => plannerState.getState().route.stats?.difficulty;
  routePlanner.clearPlannedRoute();
  routePlanner.loadPlannedRoute(saved!);
  expect(grade()).toBe('Easy');
  routePlanner.clearPlannedRoute();
  await routePlanner.loadRouteFromActivity(String(saved!.id));
  expect(grade()).toBe('Easy');
});

it('a gap in a recorded walk stays a gap on the map', async () => {
  const post = await connect();
  const mapPoints = [54.5, 54.51, 54.53, 54.54].map((lat, at) => ({
    ...{ lat, lng: -3.1, ele: null, time: 1 + at * 60_000 },
    segmentBreak: at === 2,
  }));
  const { id } = (await post('/activity/save', { ...walk, mapPoints })).body;
  await loadRouteLibrary();
  const { features } = myRouteFeatures(routeLibrary.getState());
  const gap = { type: 'MultiLineString', coordinates: [{ length: 2 }, { length: 2 }] };
  expect(features.find((feature) => feature.id === String(id))?.geometry).toMatchObject(gap);
  await routePlanner.loadRouteFromActivity(String(id));
  expect(plannerState.getState().route.recordedSegments).toHaveLength(2);
});
