import { beforeEach, expect, test, vi } from 'vitest';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { refreshSession } from '@/lib/session/currentSession';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createAccountFeeds, createRecentTrails } from './feeds';
import { loadAccountSummary, readCachedSummary } from './summary';

beforeEach(async () => {
  await secureStore.set('user_id', '7');
  await secureStore.set('user_name', 'Isla');
  await secureStore.set('api_token', 'isla');
  await refreshSession();
});

const walk = { id: 1, name: 'Walk', user: { id: 3, name: 'Ewan' } };
const journal = { id: 2, name: 'Entry', activityType: ' Journal ' };
const settled = () => new Promise((resolve) => setTimeout(resolve, 20));

test('feeds keep to their kind, fill in a missing user, and share equal activities', async () => {
  answerRequests(() => ({ routes: null, posts: [walk, journal, { name: 'No id' }] }));
  const feedOf = createAccountFeeds();
  const itemsOf = async (kind: Parameters<typeof feedOf>[0]) => {
    await feedOf(kind).run('pull');
    return feedOf(kind).store.getState().value!.items;
  };
  const [all, activities, journals] = [
    await itemsOf('all'),
    await itemsOf('activities'),
    await itemsOf('journals'),
  ];
  expect(all.map(({ name, user }) => `${name} by ${user?.name}`)).toEqual(['Walk by Ewan', 'Entry by Isla']);
  expect([activities, journals]).toEqual([[all[0]], [all[1]]]);
  expect(activities[0]).toBe(all[0]);
});

test('a start without signal shows the newest trails and figures that were seen before', async () => {
  answerRequests(({ path }) =>
    path === '/account/summary'
      ? { profile: { name: 'Isla' }, counters: { totalDistKm: 12 } }
      : { routes: [journal] },
  );
  await loadAccountSummary(new AbortController().signal);
  await createAccountFeeds()('all').run('pull');
  answerRequests(() => noConnection());
  const feed = createAccountFeeds()('all');
  const hide = feed.focus();
  await vi.waitFor(() => expect(feed.store.getState()).toMatchObject({ isSaved: true, failed: {} }));
  hide();
  expect(feed.store.getState().value?.items).toMatchObject([{ name: 'Entry', user: { name: 'Isla' } }]);
  expect(await readCachedSummary()).toMatchObject({ counters: { totalDistKm: 12 } });
});

test('recent trails leave out the routes that are still to be walked', async () => {
  answerRequests(() => ({ routes: [{ ...walk, completed: false }, journal] }));
  const trails = createRecentTrails();
  await trails.run('pull');
  expect(trails.store.getState().value!.items.map(({ name }) => name)).toEqual(['Entry']);
});

test('a feed out of sight asks again once it is back in front, but only when something was added', async () => {
  const { taken } = answerRequests(() => ({ routes: [walk] }));
  const feed = createAccountFeeds()('all');
  const close = feed.mount();
  feed.focus()();
  await settled();
  activityEdits.remove('1');
  expect(feed.edits.apply(feed.store.getState().value!.items, activityEdits.store.getState())).toEqual([]);
  expect(taken()).toHaveLength(1);
  feed.focus()();
  await settled();
  expect(taken()).toEqual([]);
  activityAdded.emit();
  await settled();
  expect(taken()).toEqual([]);
  feed.focus()();
  await settled();
  expect(taken()).toHaveLength(1);
  close();
});

test('a feed that another has replaced misses neither a new walk nor a change of account', async () => {
  answerRequests(() => ({ routes: [walk] }));
  const feed = createAccountFeeds()('all');
  async function look() {
    const [close, hide] = [feed.mount(), feed.focus()];
    await settled();
    hide();
    close();
    return feed.store.getState().value?.items.map(({ id }) => id);
  }
  await look();
  activityAdded.emit();
  answerRequests(() => ({ routes: [{ id: 9, name: 'New' }, walk] }));
  expect(await look()).toEqual(['9', '1']);

  await secureStore.set('user_id', '8');
  await secureStore.set('api_token', 'ewan');
  await refreshSession();
  answerRequests(() => 500);
  expect(await look()).toBeUndefined();
});
