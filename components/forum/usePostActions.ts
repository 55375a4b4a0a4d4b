import { type ListedPost, toggleBookmark, toggleHelpful, toggleLike } from '@/lib/forum/reactions';
import { useAction } from '@/lib/ui/useAction';

const failure = (title: string) => ({
  failure: { title, message: 'Please check your connection and try again.' },
  skipsAlertOnceClosed: true,
});

/** The like, helpful and bookmark actions, each with its own busy state. */
export const usePostActions = (bookmark: (post: ListedPost) => Promise<unknown> = toggleBookmark) => ({
  like: useAction(toggleLike, failure('Like not updated')),
  helpful: useAction(toggleHelpful, failure('Helpful vote not updated')),
  bookmark: useAction(bookmark, failure('Bookmark not updated')),
});
