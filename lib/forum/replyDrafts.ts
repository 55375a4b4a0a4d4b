import { createStore } from 'zustand/vanilla';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { createSubmission } from './writing';

const createReplyDraft = (postId: string) => ({
  store: createStore(() => ({ text: '' })),
  /** Sent again from another visit to the page, it is still the same reply. */
  submit: createSubmission(`/forum/posts/${encodeURIComponent(postId)}/replies`),
});

const drafts = new Map<string, ReturnType<typeof createReplyDraft>>();

whenAccountChanges(() => drafts.clear());

/** A half-written reply, to a post or to another reply: it waits while somebody looks at the map. */
export function replyDraftTo(postId: string, parentId?: number) {
  const place = `${postId} ${parentId}`;
  const draft = drafts.get(place) ?? createReplyDraft(postId);
  drafts.set(place, draft);
  return draft;
}
