import { createStore } from 'zustand/vanilla';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createSubmission } from './writing';

const createReplyDraft = (postId: string) => ({
  store: createStore(() => ({ text: '' })),
  /** Belongs to the draft, so that a retry after reopening the page still counts as the same reply. */
  submit: createSubmission(`/forum/posts/${encodeURIComponent(postId)}/replies`),
});

const drafts = new Map<string, ReturnType<typeof createReplyDraft>>();

onAccountChange(() => drafts.clear());

/** Returns the unfinished reply to a post or to another reply. It is kept while the user is elsewhere. */
export function replyDraftTo(postId: string, parentId?: number) {
  const place = `${postId} ${parentId}`;
  const draft = drafts.get(place) ?? createReplyDraft(postId);
  drafts.set(place, draft);
  return draft;
}
