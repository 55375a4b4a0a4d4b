import { beforeEach, expect, it } from 'vitest';
import { activityEdits } from '@/lib/changes/activityEdits';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { normalisePlannedRouteLibrary } from './libraryRoutes';
import { plannerState } from './plannerState';
import { routePlanner } from './routePlanner';
import { planSignature, savedPlan, saveRoute } from './saveRoute';

const isSaved = () => savedPlan.getState().signature === planSignature(plannerState.getState());

beforeEach(async () => {
  await secureStore.set('api_token', 'ann');
  await secureStore.set('user_id', 'ann');
  forgetAccount();
});

const trace = {
  coordinates: [
    [-3, 54],
    [-3, 54.1],
  ] as [number, number][],
  elevations: [1, 2],
  largestSegmentGapMetres: 0,
};
const points = trace.coordinates.map(([lng, lat], i) => ({ name: `Point ${i}`, lng, lat }));

it('counts as saved what was sent, not what the plan has become meanwhile', async () => {
  routePlanner.loadGpxRoute(points, 'My Route', trace);
  routePlanner.setRouteName(' ');

  let isReachable = false;
  const { sent } = answerRequests(({ path }) => {
    if (path !== '/api/route/save') return 500;
    if (!isReachable) return noConnection();
    routePlanner.renameRouteWaypoint(0, 'Car park');
    return { success: true };
  });
  await expect(saveRoute()).rejects.toThrow('Could not connect');
  expect(isSaved()).toBe(false);
  isReachable = true;
  await saveRoute();
  const saves = sent.filter(({ path }) => path === '/api/route/save');
  expect(saves.map(({ body }) => body)).toMatchObject([
    { name: 'Scarrowden Route' },
    { name: 'Scarrowden Route' },
  ]);
  // The first request may have arrived. With the same key, the service doesn't save the route twice.
  const [first, second] = saves.map(({ headers }) => headers.get('Idempotency-Key'));
  expect(second).toBe(first);
  expect(isSaved()).toBe(false);
  routePlanner.renameRouteWaypoint(0, 'Point 0');
  expect(isSaved()).toBe(true);
});

it('goes by the status of the answer, hands on the service’s own reason, and can save a deleted route again', async () => {
  routePlanner.loadGpxRoute(points, 'My Route', trace);
  const reply = (body: string, status: number) =>
    answerRequests(({ path }) => (path === '/api/route/save' ? new Response(body, { status }) : 500));
  reply('{"error":"Your library is full."}', 409);
  await expect(saveRoute()).rejects.toThrow('Your library is full.');
  expect(isSaved()).toBe(false);
  reply('Saved', 201);
  expect(await saveRoute()).toBe(true);
  expect(isSaved()).toBe(true);

  reply('{"id":7}', 201);
  await saveRoute();
  activityEdits.remove('6');
  expect(isSaved()).toBe(true);
  activityEdits.remove('7');
  expect(isSaved()).toBe(false);
});

it('saves a shortest-distance route as one again, and no other route', async () => {
  const record = { id: 7, name: 'Over the crag', completed: false, mapPoints: trace.coordinates };
  const { sent } = answerRequests(({ path }) => {
    if (path === '/activity/7') return { activity: { ...record, shortestRoute: true } };
    return path === '/api/route/save' ? { success: true } : 500;
  });
  const saves = async () => {
    await saveRoute();
    return sent.findLast(({ path }) => path === '/api/route/save')?.body;
  };
  const open = (entry: object) => routePlanner.loadPlannedRoute(normalisePlannedRouteLibrary([entry])[0]!);

  open({ ...record, shortestRoute: true });
  expect(await saves()).toMatchObject({ shortestRoute: true, routePriorityUsed: 'shortest' });
  open(record);
  expect(await saves()).toMatchObject({ shortestRoute: false, routePriorityUsed: 'trail' });
  await routePlanner.loadRouteFromActivity('7');
  expect(await saves()).toMatchObject({ shortestRoute: true });
});
