import { expect, test } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createShareableRoutes } from './routeLibrary';

test('the list is loaded again only until the user has a route', async () => {
  await secureStore.set('api_token', 'token');
  const plans: object[] = [];
  answerRequests(({ path }) => (path.endsWith('/account/feed') ? { routes: plans } : { posts: [] }));
  const routes = createShareableRoutes();
  async function open() {
    const [unmount, leave] = [routes.mount(), routes.focus()];
    await expect.poll(() => routes.store.getState().running).toBeNull();
    leave();
    unmount();
    return routes.store.getState().value!.planned.map(({ name }) => name);
  }
  expect(await open()).toEqual([]);
  plans.push({ id: 1, name: 'Sharp Edge', completed: false });
  expect(await open()).toEqual(['Sharp Edge']);
  plans.push({ id: 2, name: 'Jack’s Rake', completed: false });
  expect(await open()).toEqual(['Sharp Edge']);
});
