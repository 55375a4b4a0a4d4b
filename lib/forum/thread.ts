import type { ForumReply } from './posts';

interface ThreadRow {
  reply: ForumReply;
  /** 0 for a reply to the post itself. */
  depth: number;
}

/** Flattens a tree of replies into rows. Each reply is followed by its own replies. */
export const threadRows = (replies: ForumReply[], depth = 0): ThreadRow[] =>
  replies.flatMap((reply) => [{ reply, depth }, ...threadRows(reply.children, depth + 1)]);
