import { asText, boundedObjectArray, type JsonObject, readPositiveId, readTime } from '@/lib/api/read';
import { count, isTrue, type Read, rawText, recordOrEmpty, recordReader, text } from '@/lib/api/record';

const MAX_COMMENTS = 2000;
export const MAX_COMMENT_LENGTH = 2000;

const readWords = recordReader(
  {
    id: readPositiveId,
    body: rawText(MAX_COMMENT_LENGTH),
    createdAt: (value) => (readTime(asText(value)) === null ? new Date().toISOString() : String(value)),
    likeCount: count,
    isLiked: isTrue,
    user: recordOrEmpty({
      id: (value) => String(value ?? ''),
      name: text(Infinity, 'Walker'),
      image: rawText(),
    }),
  },
  'id',
  'body',
);

export interface ActivityComment extends Read<typeof readWords> {
  /** Always empty for a reply. */
  replies: ActivityComment[];
}

/** A comment without its replies, or null. */
export function readComment(value: unknown): ActivityComment | null {
  const words = readWords(value);
  return words && { ...words, replies: [] };
}

/** `MAX_COMMENTS` limits comments and replies together. */
export function normaliseComments(value: unknown): ActivityComment[] {
  let left = MAX_COMMENTS;
  const take = (entries: JsonObject[], readReplies: (entry: JsonObject) => ActivityComment[]) => {
    const taken: ActivityComment[] = [];
    for (const entry of entries) {
      if (left === 0) break;
      const comment = readComment(entry);
      if (!comment) continue;
      left -= 1;
      taken.push({ ...comment, replies: readReplies(entry) });
    }
    return taken;
  };
  return take(boundedObjectArray(value), ({ replies }) => take(boundedObjectArray(replies), () => []));
}

/**
 * Adds a comment at the end of the list, or a reply at the end of its parent's replies. After a lost answer,
 * the list may already contain it. It still appears only once.
 */
export function addComment(comments: ActivityComment[], added: ActivityComment, parentId?: number) {
  const others = removeComment(comments, added.id);
  return parentId === undefined
    ? [...others, added]
    : others.map((comment) =>
        comment.id === parentId ? { ...comment, replies: [...comment.replies, added] } : comment,
      );
}

export const removeComment = (comments: ActivityComment[], id: number): ActivityComment[] =>
  comments
    .filter((comment) => comment.id !== id)
    .map((comment) => ({ ...comment, replies: removeComment(comment.replies, id) }));

/** Likes a comment, or takes the like back. */
export const toggleLikeInList = (comments: ActivityComment[], id: number): ActivityComment[] =>
  comments.map((comment) =>
    comment.id === id
      ? {
          ...comment,
          isLiked: !comment.isLiked,
          likeCount: Math.max(0, comment.likeCount + (comment.isLiked ? -1 : 1)),
        }
      : { ...comment, replies: toggleLikeInList(comment.replies, id) },
  );

export interface CommentRow {
  comment: ActivityComment;
  isReply: boolean;
}

/** A flat list in which each comment is followed by its replies. */
export const commentRows = (comments: ActivityComment[]): CommentRow[] =>
  comments.flatMap((comment) => [
    { comment, isReply: false },
    ...comment.replies.map((reply) => ({ comment: reply, isReply: true })),
  ]);
