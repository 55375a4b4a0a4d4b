import { beforeEach, expect, it } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { loadRouteLibrary } from './routeLibrary';
import { findLinkedRoute } from './routeLink';

const { signal } = new AbortController();
const route = { id: 12, name: ' ', distance: '900', isOwner: true };

beforeEach(() => secureStore.set('api_token', 'ann'));

it('goes from the link’s token to the activity to what everybody may see', async () => {
  const { taken } = answerRequests(({ path }) => (path.endsWith('open-info') ? { route } : 404));
  expect(await findLinkedRoute('12', 'spent', signal)).toMatchObject({
    name: 'Untitled route',
    isOwn: false,
  });
  expect(taken()).toEqual([
    'GET /api/routes/12/transfer?token=spent',
    'GET /activity/12',
    'GET /api/routes/12/open-info',
  ]);
  answerRequests(() => ({ activity: route }));
  expect(await findLinkedRoute('12', null, signal)).toMatchObject({ distance: 900, isOwn: true });
});

it('tells a route that is gone from one that can’t be asked for', async () => {
  answerRequests(() => 404);
  expect(await findLinkedRoute('12', null, signal)).toBeNull();
  answerRequests(() => noConnection());
  await expect(findLinkedRoute('12', null, signal)).rejects.toThrow('Could not connect');
  expect(await findLinkedRoute('012', null, signal)).toBeNull();
  // The service has answered, but without a usable route. Asking in another way wouldn't help.
  const { taken } = answerRequests(() => ({ route: { name: 'Nameless' } }));
  expect(await findLinkedRoute('12', 'good', signal)).toBeNull();
  expect(taken()).toHaveLength(1);
});

it('shows a route of one’s own without signal as the phone has kept it', async () => {
  const line = [
    [-3.1, 54.5],
    [-3.2, 54.6],
  ];
  await secureStore.set('user_id', '1');
  answerRequests(() => ({ plannedRoutes: [{ id: 12, name: 'Round', mapPoints: line }] }));
  await loadRouteLibrary();
  answerRequests(() => noConnection());
  expect(await findLinkedRoute('12', null, signal)).toMatchObject({ mapPoints: line, isOwn: true });
});
