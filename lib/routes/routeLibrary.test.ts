import { beforeEach, expect, it, vi } from 'vitest';
import { wait } from '@/lib/async';
import { activityEdits } from '@/lib/changes/activityEdits';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import {
  loadRouteLibrary,
  readCachedPlannedRouteDetail,
  readCachedPlannedRouteLibrary,
  renewRouteLibrary,
  routeLibrary,
  writeCachedPlannedRouteDetail,
} from './routeLibrary';

const line = [
  [-3.1, 54.5],
  [-3.2, 54.6],
];
const reply = {
  plannedRoutes: [
    { id: 1, name: 'Plan', mapPoints: line },
    { id: 2, name: 'No line' },
  ],
  binRoutes: [7],
};

let users = 0;

async function signIn(user = `library-${++users}`) {
  await secureStore.set('api_token', user);
  await secureStore.set('user_id', user);
  forgetAccount();
  return user;
}

beforeEach(async () => void (await signIn()));

it('keeps the routes for a day without signal, for their own account only', async () => {
  answerRequests(() => reply);
  expect(await loadRouteLibrary()).toEqual(reply);
  const { routes } = routeLibrary.getState();
  expect(routes?.plannedRoutes).toMatchObject([{ id: 1, line }, { id: 2 }]);
  await vi.waitFor(async () => expect(await readCachedPlannedRouteLibrary()).toEqual(routes));

  const [plan, lineless] = routes!.plannedRoutes;
  await writeCachedPlannedRouteDetail(plan!);
  await writeCachedPlannedRouteDetail(lineless!);
  expect(await readCachedPlannedRouteDetail(1)).toEqual(plan);
  expect(await readCachedPlannedRouteDetail(2)).toBeNull();

  answerRequests(() => ({ plannedRoutes: [] }));
  await loadRouteLibrary();
  expect(await readCachedPlannedRouteLibrary()).toEqual(routes);
  await signIn();
  expect(await readCachedPlannedRouteLibrary()).toBeNull();
  expect(routeLibrary.getState().routes).toBeNull();
});

it('has the routes as soon as one of two requests is answered, and never goes back to older ones', async () => {
  const answers: ((reply: unknown) => void)[] = [];
  answerRequests(() => new Promise((resolve) => answers.push(resolve)));
  const asked = [loadRouteLibrary(), loadRouteLibrary(), loadRouteLibrary()];
  await vi.waitFor(() => expect(answers).toHaveLength(3));
  const names = () => routeLibrary.getState().routes?.plannedRoutes.map(({ name }) => name);
  for (const [i, expected] of [
    [1, 'Plan 1'],
    [0, 'Plan 1'],
    [2, 'Plan 2'],
  ] as const) {
    answers[i]!({ plannedRoutes: [{ id: 1, name: `Plan ${i}` }] });
    await asked[i];
    expect(names()).toEqual([expected]);
  }
});

it('has a changed plan as soon as there is signal, and forgets a deleted one, on every screen and on the phone', async () => {
  answerRequests(() => ({ plannedRoutes: [{ id: 1, name: 'Old plan' }] }));
  await loadRouteLibrary();
  answerRequests(noConnection);
  renewRouteLibrary();
  await wait(0);
  answerRequests(() => reply);
  setOnline(true);
  await vi.waitFor(async () =>
    expect((await readCachedPlannedRouteLibrary())?.plannedRoutes[0]).toMatchObject({ name: 'Plan', line }),
  );
  activityEdits.remove(1);
  expect(routeLibrary.getState().routes?.plannedRoutes.map(({ id }) => id)).toEqual([2]);
  expect((await readCachedPlannedRouteLibrary())?.plannedRoutes.map(({ id }) => id)).toEqual([2]);
  activityEdits.remove(2);
  expect(await readCachedPlannedRouteLibrary()).toBeNull();

  await loadRouteLibrary();
  // As after a restart, the library is only on the phone.
  forgetAccount();
  answerRequests(noConnection);
  activityEdits.remove(2);
  await vi.waitFor(async () =>
    expect((await readCachedPlannedRouteLibrary())?.plannedRoutes.map(({ id }) => id)).toEqual([1]),
  );
  activityEdits.remove(1);
  await vi.waitFor(async () => expect(await readCachedPlannedRouteLibrary()).toBeNull());
});

it('leaves a deleted route out of an older answer, but not one that was restored on another phone', async () => {
  let answer = () => {};
  answerRequests(() => new Promise((resolve) => (answer = () => resolve(reply))));
  const idsAfter = async (loading: Promise<unknown>) => {
    answer();
    await loading;
    // Any edit leads to a check for deleted routes.
    activityEdits.remove(99);
    return (await readCachedPlannedRouteLibrary())?.plannedRoutes.map(({ id }) => id);
  };
  const older = loadRouteLibrary();
  await wait(0);
  activityEdits.remove(2);
  expect(await idsAfter(older)).toEqual([1]);
  const newer = loadRouteLibrary();
  await wait(0);
  expect(await idsAfter(newer)).toEqual([1, 2]);
});

it('gets a new line also from a service that was busy, and never goes back to the old one', async () => {
  answerRequests(() => reply);
  await loadRouteLibrary();
  await writeCachedPlannedRouteDetail(routeLibrary.getState().routes!.plannedRoutes[0]!);
  let answer = () => {};
  answerRequests(() => new Promise((resolve) => (answer = () => resolve(reply))));
  const older = loadRouteLibrary();
  await wait(0);
  answerRequests(() => 503);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renewRouteLibrary('1');
  answer();
  await older;
  expect(await readCachedPlannedRouteDetail(1)).toBeNull();
  expect(routeLibrary.getState().routes?.plannedRoutes[0]).toMatchObject({ name: 'Plan', mapPoints: null });
  expect((await readCachedPlannedRouteLibrary())?.plannedRoutes[0]).toMatchObject({ mapPoints: null });
  const { sent } = answerRequests(() => ({ plannedRoutes: [{ id: 1, name: 'Corrected plan' }] }));
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  await vi.waitFor(() =>
    expect(routeLibrary.getState().routes?.plannedRoutes).toMatchObject([{ name: 'Corrected plan' }]),
  );
  expect(sent).toHaveLength(1);
});
