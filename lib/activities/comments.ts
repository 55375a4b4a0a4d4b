import { asText, boundedObjectArray, type JsonObject, readPositiveId, readTime } from '@/lib/api/read';
import { count, flag, part, type Read, recordReader, text, written } from '@/lib/api/record';

const MOST_COMMENTS = 2000;
export const MOST_LETTERS = 2000;

const readWords = recordReader(
  {
    id: readPositiveId,
    body: written(MOST_LETTERS),
    createdAt: (value) => (readTime(asText(value)) === null ? new Date().toISOString() : String(value)),
    likeCount: count,
    isLiked: flag,
    user: part({ id: (value) => String(value ?? ''), name: text(Infinity, 'Walker'), image: written() }),
  },
  'id',
  'body',
);

export interface ActivityComment extends Read<typeof readWords> {
  /** Of comments only: replies have none. */
  replies: ActivityComment[];
}

/** A comment without its replies, or null. */
export function readComment(value: unknown): ActivityComment | null {
  const words = readWords(value);
  return words && { ...words, replies: [] };
}

/** Comments and replies together are held to one bound. */
export function normaliseComments(value: unknown): ActivityComment[] {
  let left = MOST_COMMENTS;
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

/** At the end of the list, or of the replies to a comment. It may be there already, when its answer was lost. */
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

/** The same again takes it back. */
export const turnLike = (comments: ActivityComment[], id: number): ActivityComment[] =>
  comments.map((comment) =>
    comment.id === id
      ? {
          ...comment,
          isLiked: !comment.isLiked,
          likeCount: Math.max(0, comment.likeCount + (comment.isLiked ? -1 : 1)),
        }
      : { ...comment, replies: turnLike(comment.replies, id) },
  );

export interface CommentRow {
  comment: ActivityComment;
  isReply: boolean;
}

/** Each comment with its replies below it. */
export const commentRows = (comments: ActivityComment[]): CommentRow[] =>
  comments.flatMap((comment) => [
    { comment, isReply: false },
    ...comment.replies.map((reply) => ({ comment: reply, isReply: true })),
  ]);
