import { useEffect, useRef, useState } from 'react';
import {
  type ActivityComment,
  addComment,
  normaliseComments,
  readComment,
  removeComment,
  toggleLikeInList,
} from '@/lib/activities/comments';
import { activityPath, toggleCommentLike } from '@/lib/activities/requests';
import { jsonBody } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { createIdempotencyKeys, type IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { isObject } from '@/lib/api/read';
import { fetchJsonAsUser, fetchJsonAsVisitor, requestAsUser } from '@/lib/session/asUser';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';
import { unsentText } from '@/lib/ui/unsentText';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';

const TRY_AGAIN = 'Please check your connection and try again.';

interface Unsent {
  draft: string;
  answered: ActivityComment | null;
  /** Kept with the draft, so that a retry doesn't post the comment twice. */
  keys: IdempotencyKeys;
}

/**
 * Comments that weren't posted when the sheet was closed, by activity id. They are there again when it opens.
 */
const unsent = new Map<string, Unsent>();

onAccountChange(() => unsent.clear());

/**
 * Emitted when a comment was posted after its sheet had closed. A sheet that was opened since may lack it.
 */
const postedLate = createSignal();

/** Loads the comments on an activity, and lets the user post, delete and like them. */
export function useComments(activityId: string) {
  const path = activityPath(activityId, '/comments');
  const thread = useLoad(
    path,
    async (signal) => {
      const reply = await fetchJsonAsVisitor(path, { signal });
      if (!isObject(reply)) throw new Error('The comments could not be read.');
      return normaliseComments(reply.comments);
    },
    { outdatedBy: [postedLate] },
  );
  const [before] = useState(() => unsent.get(activityId));
  const [keys] = useState(() => before?.keys ?? createIdempotencyKeys());
  const [draft, setDraft] = useState(before?.draft ?? '');
  const [answered, setAnswered] = useState(before?.answered ?? null);
  const [likesUnderWay, setLikesUnderWay] = useState<number[]>([]);

  const isOpen = useRef(false);

  const post = useAction(
    async () => {
      const [body, parentId] = [draft.trim(), answered?.id];
      const request = await keys.add(jsonBody({ body, parentId }), `${parentId} ${body}`);
      const reply = await fetchJsonAsUser(path, request).catch((error) => {
        // A cancelled request means that another account may be signed in. It must not see this text.
        if (!isOpen.current && !isCancelled(error)) unsent.set(activityId, { draft, answered, keys });
        throw error;
      });
      const comment = readComment(reply);
      if (!comment) throw new Error('The comment could not be read.');
      keys.renew();
      if (!isOpen.current) postedLate.emit();
      thread.change((comments) => addComment(comments, comment, parentId));
      setDraft((now) => unsentText(now, body));
      setAnswered(null);
    },
    { failure: { title: 'Comment not posted', message: TRY_AGAIN, overridesErrorMessage: true } },
  );

  const left = useRef<Unsent | null>(null);
  useEffect(() => {
    left.current = draft && !post.isBusy ? { draft, answered, keys } : null;
  });
  useEffect(() => {
    const isSameAccount = createAccountCheck();
    isOpen.current = true;
    unsent.delete(activityId);
    return () => {
      isOpen.current = false;
      if (left.current && isSameAccount()) unsent.set(activityId, left.current);
    };
  }, [activityId]);

  const remove = useAction(
    async ({ id }: ActivityComment) => {
      await requestAsUser(`${path}?commentId=${id}`, { method: 'DELETE' });
      thread.change((comments) => removeComment(comments, id));
      setAnswered((now) => (now?.id === id ? null : now));
    },
    {
      question: {
        title: 'Delete comment?',
        message: 'This comment will be permanently removed.',
        yes: 'Delete',
        isDestructive: true,
      },
      failure: { title: 'Could not delete comment', message: TRY_AGAIN, overridesErrorMessage: true },
    },
  );

  /** Shows the like at once. If the request fails, the like disappears again, without an alert. */
  async function like(comment: ActivityComment) {
    const { id, isLiked } = comment;
    if (likesUnderWay.includes(id)) return;
    const turn = () => thread.change((comments) => toggleLikeInList(comments, id));
    setLikesUnderWay((all) => [...all, id]);
    turn();
    if ((await toggleCommentLike(activityId, comment)) === isLiked) turn();
    setLikesUnderWay((all) => all.filter((other) => other !== id));
  }

  return { thread, draft, setDraft, answered, setAnswered, post, remove, like };
}

export type Comments = ReturnType<typeof useComments>;
