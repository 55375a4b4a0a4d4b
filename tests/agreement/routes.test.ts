import { expect, it, vi } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { plannerState } from '@/lib/routes/plannerState';
import { loadRouteLibrary, routeLibrary } from '@/lib/routes/routeLibrary';
import { routePlanner } from '@/lib/routes/routePlanner';
import { saveRoute } from '@/lib/routes/saveRoute';
import { secureStore } from '@/platform/secureStore';
import { createTestService } from '@/service/testing';

const line: LngLat[] = [
  [-3.17, 54.57],
  [-3.17, 54.56],
];

it('a saved route is graded by its length and ascent, however it is opened from the library', async () => {
  const { app, signIn } = createTestService();
  const { token, user } = await signIn();
  await secureStore.set('api_token', token);
  await secureStore.set('user_id', String(user.id));
  vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
    app.request(address.slice(new URL(address).origin.length), init),
  );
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
