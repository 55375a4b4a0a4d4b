import { expect, test, vi } from 'vitest';
import { activityAdded } from '@/lib/changes/activityEdits';
import { answerRequests } from '@/lib/testing/requests';
import { createHillPages } from './hillList';

test('after a new walk, its hills leave the list of hills to do, and no other hill goes missing', async () => {
  const hills = Array.from({ length: 80 }, (_, id) => ({
    id: id + 1,
    slug: `hill-${id}`,
    name: `Hill ${id}`,
  }));
  const walked = new Set<number>();
  answerRequests(({ path }) => {
    const page = Number(new URL(path, 'http://service').searchParams.get('page'));
    const left = hills.filter(({ id }) => !walked.has(id));
    return { fells: left.slice(25 * (page - 1), 25 * page), totalPages: Math.ceil(left.length / 25) };
  });
  const query = { search: '', sort: 'name', order: 'asc', status: 'unbagged' } as const;
  const pages = createHillPages('wainwrights', query, () => {});
  const settled = () => vi.waitFor(() => expect(pages.store.getState().running).toBeNull());
  pages.mount();
  pages.focus();
  await settled();
  await pages.run('more');
  for (const id of [3, 4, 40]) walked.add(id);
  activityAdded.emit();
  await settled();
  while (pages.store.getState().value?.nextPage) await pages.run('more');
  const held = pages.store.getState().value!.items.map(({ id }) => Number(id));
  expect(held).toEqual(hills.map(({ id }) => id).filter((id) => !walked.has(id)));
});
