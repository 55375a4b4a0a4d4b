import { type ListedPost, toggleBookmark, toggleHelpful, toggleLike } from '@/lib/forum/reactions';
import { useAction } from '@/lib/ui/useAction';

const failure = (title: string) => ({
  failure: { title, message: 'Please check your connection and try again.' },
  isQuietOnceClosed: true,
});

/** The three things a reader can think of a post, each with its own busy mark. */
export const usePostActions = (bookmark: (post: ListedPost) => Promise<unknown> = toggleBookmark) => ({
  like: useAction(toggleLike, failure('Like not updated')),
  helpful: useAction(toggleHelpful, failure('Helpful vote not updated')),
  bookmark: useAction(bookmark, failure('Bookmark not updated')),
});
