import { beforeEach, expect, test, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createForumFeed } from './feed';
import { toggleLike } from './reactions';

beforeEach(async () => {
  vi.useFakeTimers();
  await secureStore.set('api_token', 'token');
});

const post = (id: number, more: object = {}) => ({ id, title: `Post ${id}`, body: '', ...more });

function open() {
  const feed = createForumFeed();
  feed.pages.focus();
  const shown = () => {
    const { items } = feed.pages.store.getState().value ?? { items: [] };
    return feed.pages.edits.apply(items, feed.pages.edits.store.getState());
  };
  return { ...feed, shown, ids: () => shown().map(({ id }) => id) };
}

const settled = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

test('a choice that fails keeps the old posts, and scrolling adds none of the new choice to them', async () => {
  let isOnline = true;
  const { taken } = answerRequests(({ path }) => {
    if (!isOnline) noConnection();
    const page = Number(new URLSearchParams(path.split('?')[1]).get('page'));
    return { posts: [post(page * 10), post(page * 10 + 1)], pages: 3 };
  });
  const feed = open();
  await settled();
  feed.pages.loadMore();
  await settled();
  expect(feed.ids()).toEqual(['10', '11', '20', '21']);
  taken();
  isOnline = false;
  feed.choose({ topic: 'wild-camping', scope: 'mine' });
  await settled();
  isOnline = true;
  feed.pages.loadMore();
  await settled();
  expect(feed.ids()).toEqual(['10', '11', '20', '21']);
  expect(taken()).toEqual(['GET /forum/posts?page=1&sort=recent&topic=wild-camping&myPosts=1']);
  feed.handleSearch('two ');
  await settled(200);
  feed.handleSearch('two words ');
  await settled(350);
  feed.handleSearch('two words');
  await settled(350);
  expect(taken()).toEqual([
    'GET /forum/posts?page=1&sort=recent&search=two+words&topic=wild-camping&myPosts=1',
  ]);
});

test('a mark shows at once, follows the service, and a bookmark leaves its list once it is gone', async () => {
  let isRefused = false;
  answerRequests(({ path }) => {
    if (isRefused) return 503;
    if (path.endsWith('/like')) return { liked: true };
    if (path.endsWith('/bookmark')) return { bookmarked: false };
    return { posts: [post(1, { likeCount: 2, isBookmarked: true })], pages: 1 };
  });
  const feed = open();
  feed.choose({ scope: 'bookmarked' });
  await settled();
  const liking = toggleLike(feed.shown()[0]!);
  expect(feed.shown()).toMatchObject([{ isLiked: true, likeCount: 3 }]);
  await liking;
  isRefused = true;
  await expect(feed.bookmark(feed.shown()[0]!)).rejects.toThrow();
  expect(feed.shown()).toMatchObject([{ isLiked: true, likeCount: 3, isBookmarked: true }]);
  isRefused = false;
  await feed.bookmark(feed.shown()[0]!);
  expect(feed.ids()).toEqual([]);
});

test('after a lost answer to a like, the next press shows the mark and the count of the service', async () => {
  let isLiked = false;
  let isLost = true;
  answerRequests(({ path }) => {
    if (!path.endsWith('/like')) return { posts: [post(1, { likeCount: 2 })], pages: 1 };
    isLiked = !isLiked;
    return isLost ? noConnection() : { liked: isLiked };
  });
  const feed = open();
  await settled();
  await expect(toggleLike(feed.shown()[0]!)).rejects.toThrow();
  isLost = false;
  await toggleLike(feed.shown()[0]!);
  expect(feed.shown()).toMatchObject([{ isLiked: false, likeCount: 2 }]);
  await toggleLike(feed.shown()[0]!);
  expect(feed.shown()).toMatchObject([{ isLiked: true, likeCount: 3 }]);
});

test('bookmarks that are taken off leave no gap in those that follow', async () => {
  let kept = [1, 2, 3, 4, 5, 6];
  answerRequests(({ path }) => {
    if (path.endsWith('/bookmark')) {
      kept = kept.filter((id) => !path.includes(`/${id}/`));
      return { bookmarked: false };
    }
    const page = Number(new URLSearchParams(path.split('?')[1]).get('page'));
    return { posts: kept.slice(page * 2 - 2, page * 2).map((id) => post(id)), pages: kept.length / 2 };
  });
  const feed = open();
  feed.choose({ scope: 'bookmarked' });
  await settled();
  for (const _ of [1, 2]) await feed.bookmark(feed.shown()[0]!);
  for (const _ of [1, 2]) {
    feed.pages.loadMore();
    await settled();
  }
  expect(feed.ids()).toEqual(['3', '4', '5', '6']);
});
