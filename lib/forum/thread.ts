import type { ForumReply } from './posts';

interface ThreadRow {
  reply: ForumReply;
  /** 0 for an answer to the post itself. */
  depth: number;
}

/** A reply tree as rows, each reply followed by its own replies. */
export const threadRows = (replies: ForumReply[], depth = 0): ThreadRow[] =>
  replies.flatMap((reply) => [{ reply, depth }, ...threadRows(reply.children, depth + 1)]);
