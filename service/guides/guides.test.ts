import { expect, test } from 'vitest';
import { createTestService } from '../testing';

test('every collection, article and route guide that is listed can be read', async () => {
  const { send } = createTestService();
  const read = async (path: string) => (await send('GET', path)).body;
  const { collections, topics } = await read('/guides?mode=summary');
  for (const { slug, totalCount } of collections) {
    const { pages } = await read(`/api/info-hub/categories/${slug}`);
    expect(pages).toHaveLength(totalCount);
    expect((await read(`/guides/${slug}/${pages.at(-1).slug}`)).nodes.length).toBeGreaterThan(0);
  }
  const { articles, total } = await read(`/guides?mode=articles&topic=${topics[0]}&offset=0&limit=1`);
  expect([articles.length, total > 0]).toEqual([1, true]);
  const { routes } = await read('/guide-routes');
  for (const { slug, name } of routes) expect((await read(`/guide-routes/${slug}`)).name).toBe(name);
});

test('a guide is saved once, for its reader alone', async () => {
  const { send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const guide = { guidePath: '/guides/planning', title: 'Planning', guideType: 'article' };
  const save = (saved: boolean) => send('POST', '/guides/saved', { ...isla, body: { saved, ...guide } });
  const listOf = async (reader: typeof isla) => (await send('GET', '/guides/saved', reader)).body.guides;
  await save(true);
  expect((await save(true)).body).toEqual({ saved: true });
  expect(await listOf(isla)).toMatchObject([guide]);
  expect(await listOf(ewan)).toEqual([]);
  await save(false);
  expect((await send('GET', '/guides/saved?path=%2Fguides%2Fplanning', isla)).body).toEqual({ saved: false });
});
