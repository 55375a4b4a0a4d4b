import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '@/lib/api/errors';
import { sessionStore } from '@/lib/session/currentSession';
import { createSignal } from '@/lib/signal';
import { setOnline } from '@/platform/network.node';
import { createEdits } from './edits';
import { createLoad, type LoadOptions } from './load';
import { createPages, type Page } from './pages';

interface Walk {
  id: string;
  isLiked?: boolean;
}

const PAGE_SIZE = 3;
const ANSWER_MS = 10;

const walks = (ids: string): Walk[] => [...ids].map((id) => ({ id }));
const settled = (ms = 100) => vi.advanceTimersByTimeAsync(ms);

/** A list of the service's walks on an open screen. */
async function openList(
  service: { walks: Walk[]; failure?: Error },
  edits = createEdits<Walk>(),
  options: LoadOptions<Page<Walk>> & { reloadsAllPages?: boolean } = {},
) {
  const asked: number[] = [];
  const pages = createPages<Walk>({
    ...options,
    pageSize: PAGE_SIZE,
    edits,
    async load(page) {
      asked.push(page);
      const [from, to] = [(page - 1) * PAGE_SIZE, page * PAGE_SIZE];
      const items = service.walks.slice(from, to).map((walk) => ({ ...walk }));
      const nextPage = service.walks.length > to ? page + 1 : null;
      await new Promise((resolve) => setTimeout(resolve, ANSWER_MS));
      if (service.failure) throw service.failure;
      return { items, nextPage };
    },
  });
  const close = pages.mount();
  const hide = pages.focus();
  await settled();
  const shown = () => edits.apply(pages.store.getState().value?.items ?? [], edits.store.getState());
  return {
    ...pages,
    hide,
    close,
    asked: () => asked.splice(0),
    ids: () => shown().map(({ id }) => id),
    liked: () => shown().filter(({ isLiked }) => isLiked),
    async scrollOn() {
      pages.loadMore();
      await settled();
    },
  };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('pages follow on, whatever has moved from one to the other', async () => {
  const service = { walks: walks('abcdefgh') };
  const edits = createEdits<Walk>();
  const list = await openList(service, edits);
  service.walks = walks('xyzabcdefgh');
  await list.scrollOn();
  expect(list.ids().join('')).toBe('abcdef');
  service.walks = walks('efgh');
  for (const { id } of walks('abcd')) edits.remove(id);
  await list.scrollOn();
  await list.scrollOn();
  expect(list.ids().join('')).toBe('efgh');
  list.asked();
  await list.scrollOn();
  expect(list.asked()).toEqual([]);
});

test('a screen that comes back renews the top, and the reader keeps their place', async () => {
  const service = { walks: walks('abcdefghij') };
  const changed = createSignal();
  const list = await openList(service, undefined, { outdatedBy: [changed] });
  await list.scrollOn();
  await list.scrollOn();
  list.hide();
  list.asked();
  list.focus();
  await settled();
  expect(list.asked()).toEqual([]);
  list.hide();
  service.walks = walks('nacdefghij');
  changed.emit();
  list.focus();
  // The list on the screen calls this only once for each height.
  list.loadMore();
  await settled();
  expect(list.ids().join('')).toBe('nacdefghij');
  expect(list.asked()[0]).toBe(1);
});

test('a list that reloads all its pages loses only what is gone, and the reader keeps their place', async () => {
  const changed = createSignal();
  const service = { walks: walks('abcdefghij'), failure: undefined as Error | undefined };
  const list = await openList(service, undefined, { outdatedBy: [changed], reloadsAllPages: true });
  await list.scrollOn();
  service.walks = walks('abcdfghij');
  changed.emit();
  await settled();
  expect(list.ids().join('')).toBe('abcdfg');

  service.walks = walks('acdfghij');
  changed.emit();
  // The signal goes after the first page.
  await settled(ANSWER_MS);
  service.failure = new ApiError('No connection');
  await settled();
  expect(list.ids().join('')).toBe('acdfg');
  service.failure = undefined;
  await list.scrollOn();
  await list.scrollOn();
  expect(list.ids().join('')).toBe('acdfghij');
});

test('a change asks for twenty pages at most, and the reader keeps their place further down, too', async () => {
  const changed = createSignal();
  const service = { walks: Array.from({ length: 100 }, (_, at) => ({ id: String(at) })) };
  const list = await openList(service, undefined, { outdatedBy: [changed], reloadsAllPages: true });
  for (let page = 2; page <= 30; page++) await list.scrollOn();
  list.asked();
  service.walks.splice(1, 1);
  changed.emit();
  await settled(1000);
  expect(list.asked()).toHaveLength(20);
  expect(list.ids()).toEqual(service.walks.slice(0, 89).map(({ id }) => id));
});

test('a record that has moved to the top takes nothing of the list with it', async () => {
  const service = { walks: walks('abcdefghi') };
  const list = await openList(service, undefined, { reloadOnFocus: () => true });
  await list.scrollOn();
  await list.scrollOn();
  list.hide();
  service.walks = walks('habcdefgi');
  list.focus();
  await settled();
  expect(list.ids().join('')).toBe('habcdefgi');
});

test('a passing failure is tried again after 2, 4, 8, 16 and 30 seconds while the screen is in front', async () => {
  const service = { walks: walks('ab'), failure: new ApiError('Busy', 503) as Error | undefined };
  const list = await openList(service, undefined, { retries: 'always' });
  const seconds: number[] = [];
  for (let second = 0; second < 95; second++) {
    if (list.asked().length) seconds.push(second);
    await settled(1000);
  }
  expect(seconds).toEqual([0, 2, 6, 14, 30, 60, 90]);
  list.hide();
  await settled(60_000);
  expect(list.asked()).toEqual([]);

  service.failure = new ApiError('You may not see this.', 403);
  list.focus();
  await settled(60_000);
  expect(list.asked()).toEqual([1]);
  service.failure = undefined;
  setOnline(true);
  await settled();
  expect(list.ids()).toEqual(['a', 'b']);
});

test('a list that was opened without signal asks again when the signal returns, and only then', async () => {
  setOnline(false);
  const service = { walks: walks('ab'), failure: new ApiError('No connection') as Error | undefined };
  const [list, left, hidden] = [
    await openList(service),
    await openList(service, undefined, { retries: 'never' }),
    await openList(service),
  ];
  hidden.hide();
  const asked = () => [list, left, hidden].map((each) => each.asked().length);
  await settled(60_000);
  expect(asked()).toEqual([1, 1, 1]);
  setOnline(true);
  await settled();
  expect(asked()).toEqual([1, 0, 0]);
  service.failure = undefined;
  setOnline(true);
  await settled();
  expect(list.ids()).toEqual(['a', 'b']);
  // It has an answer now, so it doesn't ask again.
  setOnline(true);
  await settled();
  expect(asked()).toEqual([1, 0, 0]);
});

test('a list that was opened on a line without answers has its content soon after they come', async () => {
  const service = { walks: walks('ab'), failure: new ApiError('No answer') as Error | undefined };
  const list = await openList(service);
  await settled(20_000);
  service.failure = undefined;
  await settled(30_000);
  expect(list.ids()).toEqual(['a', 'b']);
});

test('a failed further page waits for the user', async () => {
  const service = { walks: walks('abcde'), failure: undefined as Error | undefined };
  const list = await openList(service);
  service.failure = new ApiError('No connection');
  list.asked();
  for (let change = 0; change < 5; change++) await list.scrollOn();
  await settled(60_000);
  expect(list.asked()).toEqual([2]);
  service.failure = undefined;
  void list.run('more');
  await settled();
  expect(list.ids().join('')).toBe('abcde');
});

test('of changes that follow each other quickly, the newest that succeeds stays', async () => {
  const edits = createEdits<Walk>();
  const answers: ((fails: boolean) => void)[] = [];
  const like = (isLiked: boolean) =>
    edits
      .updateOptimistically(
        'b',
        { isLiked },
        () =>
          new Promise<void>((done, fail) => answers.push((fails) => (fails ? fail(new Error()) : done()))),
      )
      .catch(() => {});
  const shown = () => edits.apply(walks('b'), edits.store.getState())[0]?.isLiked;
  const before = shown();
  const both = [like(true), like(false), like(true)];
  expect(shown()).toBe(true);
  for (const answer of answers) answer(true);
  await Promise.all(both);
  expect(shown()).toBe(before);

  const [first, second] = [like(true), like(false)];
  answers[3]!(false);
  await first;
  expect(shown()).toBe(false);
  answers[4]!(true);
  await second;
  expect(shown()).toBe(true);

  // An editor that was closed saves its own value while a newer change is being sent.
  const third = like(false);
  edits.update('b', { isLiked: true });
  expect(shown()).toBe(false);
  answers[5]!(false);
  await third;
  expect(shown()).toBe(false);

  // The newer of two changes is answered first.
  for (const newerFails of [true, false]) {
    const [older, newer] = [like(true), like(false)];
    answers.at(-1)!(newerFails);
    await newer;
    answers.at(-2)!(false);
    await older;
    expect(shown()).toBe(newerFails);
  }
});

test('a like shows in every list at once, outlives older answers and goes when it fails', async () => {
  const service = { walks: walks('abc') };
  const edits = createEdits<Walk>();
  const [feed, own] = [await openList(service, edits), await openList(service, edits)];
  const like = (fails = false) =>
    edits.updateOptimistically('b', { isLiked: true }, async () => {
      await settled(5);
      void own.run('pull');
      await settled(5);
      if (fails) throw new Error('Refused');
    });
  await expect(like(true)).rejects.toThrow('Refused');
  expect([feed.liked(), own.liked()]).toEqual([[], []]);
  await like();
  await settled();
  expect([feed.liked(), own.liked()]).toEqual([[{ id: 'b', isLiked: true }], [{ id: 'b', isLiked: true }]]);
  // The answer to a later request replaces the edit.
  void own.run('pull');
  await settled();
  expect(own.liked()).toEqual([]);
});

test('what the phone has kept shows until there is an answer', async () => {
  const service = { failure: new ApiError('No connection') as Error | undefined };
  const load = createLoad({
    retries: 'always',
    saved: async () => 'kept',
    async load() {
      if (service.failure) throw service.failure;
      return 'fresh';
    },
  });
  load.focus();
  await settled();
  expect(load.store.getState()).toMatchObject({
    value: 'kept',
    isSaved: true,
    failed: { error: service.failure },
  });
  service.failure = undefined;
  setOnline(true);
  await settled();
  expect(load.store.getState()).toMatchObject({ value: 'fresh', isSaved: false, failed: null });
});

test('a list on an open screen forgets the account before, and asks for the next one', async () => {
  const session = { token: 'a', userId: 'ann', name: null, image: null, role: 'user' as const };
  sessionStore.setState({ session });
  const service = { walks: walks('abc') };
  const list = await openList(service);
  sessionStore.setState({ session: { ...session, token: 'a2' } });
  expect(list.ids()).toEqual(['a', 'b', 'c']);
  service.walks = walks('x');
  sessionStore.setState({ session: { ...session, token: 'b', userId: 'ben' } });
  expect(list.ids()).toEqual([]);
  await settled();
  expect(list.ids()).toEqual(['x']);
  list.close();
});

test('a service that sends the same page for every number isn’t asked for ever', async () => {
  let asked = 0;
  const pages = createPages<Walk>({
    async load(page) {
      asked += 1;
      return { items: walks('abc'), nextPage: page + 1 };
    },
  });
  await pages.run('pull');
  await pages.run('more');
  expect(asked).toBeLessThan(20);
  expect(pages.store.getState().value).toMatchObject({ items: walks('abc'), nextPage: null });
});
