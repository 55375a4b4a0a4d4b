import { createStore } from 'zustand/vanilla';
import { isObject, readPositiveId } from '@/lib/api/read';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { normaliseForumPosts } from './posts';
import { type ListedPost, listedPost, postEdits, toggleBookmark } from './reactions';
import type { ForumSort } from './topics';

export const FORUM_SCOPES = [
  { key: 'all', label: 'All posts' },
  { key: 'mine', label: 'My posts' },
  { key: 'bookmarked', label: 'Bookmarked' },
] as const;

type ForumScope = (typeof FORUM_SCOPES)[number]['key'];

interface ForumFilter {
  sort: ForumSort;
  scope: ForumScope;
  /** A topic's slug, or "" for all of them. */
  topic: string;
  /** The search text, as typed. */
  text: string;
}

export const MAX_SEARCH_LENGTH = 200;
const SEARCH_DEBOUNCE_MS = 350;
const MAX_PAGES = 100_000;

function queryOf({ sort, scope, topic }: ForumFilter, search: string, page: number) {
  const query = new URLSearchParams({ page: String(page), sort });
  if (search) query.set('search', search);
  if (topic) query.set('topic', topic);
  if (scope === 'mine') query.set('myPosts', '1');
  if (scope === 'bookmarked') query.set('bookmarked', '1');
  return query;
}

/**
 * The forum's list of posts with its filters. Changing a filter loads the first page again. The old list
 * stays until that has arrived.
 */
export function createForumFeed() {
  const filter = createStore<ForumFilter>(() => ({ sort: 'recent', scope: 'all', topic: '', text: '' }));
  let search = '';
  let timer: ReturnType<typeof setTimeout> | undefined;

  const pages = createPages<ListedPost>({
    edits: postEdits,
    async load(page, signal) {
      const path = `/forum/posts?${queryOf(filter.getState(), search, page)}`;
      const reply = await fetchJsonAsVisitor(path, { signal, redirectOnUnauthorized: false });
      if (!isObject(reply)) throw new Error('Invalid forum response');
      const lastPage = Math.min(MAX_PAGES, readPositiveId(reply.pages) ?? 1);
      return {
        items: normaliseForumPosts(reply.posts).map(listedPost),
        nextPage: page < lastPage ? page + 1 : null,
      };
    },
  });

  return {
    filter,
    pages,
    choose(part: Partial<Omit<ForumFilter, 'text'>>) {
      filter.setState(part);
      void pages.run('pull');
    },
    handleSearch(text: string) {
      filter.setState({ text: text.slice(0, MAX_SEARCH_LENGTH) });
      clearTimeout(timer);
      timer = setTimeout(() => {
        const wanted = filter.getState().text.trim();
        if (wanted === search) return;
        search = wanted;
        void pages.run('pull');
      }, SEARCH_DEBOUNCE_MS);
    },
    /** Toggles a bookmark. In the list of bookmarks, the post disappears once the service has confirmed. */
    async bookmark(post: ListedPost) {
      const isNow = await toggleBookmark(post);
      if (isNow || filter.getState().scope !== 'bookmarked') return;
      pages.change(({ items, nextPage }) => ({
        items: items.filter(({ id }) => id !== post.id),
        // The later posts have moved up by one, so the first post of the next page is now on the page before.
        nextPage: nextPage && Math.max(1, nextPage - 1),
      }));
    },
    /** Called when the screen closes. */
    leave: () => clearTimeout(timer),
  };
}

export type ForumFeed = ReturnType<typeof createForumFeed>;
