import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import { createHomeFeed } from './homeFeed';
import { blocksChanged } from './memberBlocked';
import { reloadOnReconnect } from './reloadOnReconnect';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
  await secureStore.set('user_id', '1');
});
afterEach(() => void vi.useRealTimers());

const shown = ({ pages }: ReturnType<typeof createHomeFeed>) =>
  pages.store.getState().value?.items.map(({ id }) => id);

test('a linked activity stands on top until the next pull; one that is gone is left out', async () => {
  let linked: unknown = { id: 9, name: 'Linked' };
  answerRequests(({ path }) => {
    if (path === '/activity/9') return linked;
    return path.startsWith('/activity/') ? 404 : { posts: [{ id: 1 }, { id: 2 }, { id: null }] };
  });
  const feed = createHomeFeed();
  await feed.pages.run('pull');
  feed.show('9');
  await vi.waitFor(() => expect(shown(feed)).toEqual(['9', '1', '2']));
  await feed.pages.run('quiet');
  expect(shown(feed)).toEqual(['9', '1', '2']);
  linked = 503;
  await feed.pages.run('quiet');
  expect(shown(feed)).toEqual(['9', '1', '2']);
  await feed.pages.run('pull');
  expect(shown(feed)).toEqual(['1', '2']);
  feed.show('8');
  await vi.waitFor(() => expect(feed.pages.store.getState().running).toBeNull());
  expect([shown(feed), feed.pages.store.getState().failed]).toEqual([['1', '2'], null]);
});

test('a linked activity is still asked for after a failure', async () => {
  let isDown = true;
  answerRequests(({ path }) => {
    if (isDown) return 503;
    return path === '/activity/9' ? { id: 9 } : { posts: [{ id: 1 }] };
  });
  const feed = createHomeFeed();
  feed.show('9');
  await vi.waitFor(() => expect(feed.pages.store.getState().failed).not.toBeNull());
  isDown = false;
  await feed.pages.run('pull');
  expect(shown(feed)).toEqual(['9', '1']);
});

test('somebody who was blocked is gone from the cards that the next start shows first', async () => {
  let posts: object[] | null = [{ id: 1 }, { id: 2 }];
  answerRequests(() => (posts ? { posts } : noConnection()));
  const open = () => {
    const feed = createHomeFeed();
    const [close, hide] = [feed.pages.mount(), feed.pages.focus()];
    return { ...feed, close: () => [hide(), close()] };
  };
  const feed = open();
  await vi.waitFor(() => expect(shown(feed)).toEqual(['1', '2']));
  posts = [{ id: 2 }];
  blocksChanged.emit();
  await vi.waitFor(() => expect(shown(feed)).toEqual(['2']));
  feed.close();

  posts = null;
  const next = open();
  await vi.waitFor(() => expect(shown(next)).toEqual(['2']));
  next.close();
});

test('a network that answers for the service at first is asked a few times more', async () => {
  vi.useFakeTimers();
  const { taken } = answerRequests(() => 400);
  const feed = createHomeFeed();
  const stop = reloadOnReconnect(feed.pages);
  setOnline(false);
  setOnline(true);
  const counts: number[] = [];
  for (const ms of [0, 1499, 1, 4000, 8000, 60_000]) {
    await vi.advanceTimersByTimeAsync(ms);
    counts.push(taken().length);
  }
  stop();
  expect(counts).toEqual([1, 0, 1, 1, 1, 0]);
});
