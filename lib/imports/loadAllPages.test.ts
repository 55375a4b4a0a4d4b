import { expect, test, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { loadAllPages } from './loadAllPages';
import { createStravaList } from './strava';

const pageOf = (path: string) => Number(/page=(\d+)/.exec(path)?.[1]);

/** Opens a list with three full pages and a short one. `onPage` runs before a page is sent. */
async function openList(onPage: (page: number) => void = () => {}) {
  await secureStore.set('api_token', 'token');
  const { sent } = answerRequests(({ path }) => {
    const page = pageOf(path);
    onPage(page);
    const count = page > 3 ? 5 : 25;
    const activities = Array.from({ length: count }, (_, at) => ({
      id: page * 100 + at,
      name: 'Morning Hike',
      start_date: '2026-05-02T09:30:00Z',
    }));
    return { activities };
  });
  const list = createStravaList(25);
  const leave = list.mount();
  await list.run('pull');
  return { list, leave, pages: () => sent.map(({ path }) => pageOf(path)) };
}

test('all pages are loaded, one after another', async () => {
  const { list, pages } = await openList();
  expect(await loadAllPages(list)).toBe(true);
  expect(pages()).toEqual([1, 2, 3, 4]);
  expect(list.store.getState().value?.items).toHaveLength(80);
});

test('what was loaded before a failure counts', async () => {
  const { list } = await openList((page) => page === 3 && noConnection());
  expect(await loadAllPages(list)).toBe(true);
  expect(list.store.getState().value?.items).toHaveLength(50);
});

test('nothing more is asked for once the list has been left', async () => {
  const { list, leave, pages } = await openList((page) => page === 2 && leave());
  expect(await loadAllPages(list)).toBe(false);
  await vi.waitFor(() => expect(list.store.getState().running).toBeNull());
  expect(pages()).toEqual([1, 2]);
});
