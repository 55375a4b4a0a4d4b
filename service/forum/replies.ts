import { areBlocked } from '../community/visibility';
import type { Database } from '../core/database';
import type { User } from '../core/http';

interface ReplyRow {
  id: number;
  parent_id: number | null;
  user_id: number | null;
  body: string;
  deleted_at: string | null;
  created_at: string;
  author_name: string | null;
  author_image: string | null;
  has_left: 0 | 1;
}

interface Reply {
  id: number;
  body: string;
  createdAt: string;
  deletedAt: string | null;
  user: { id: string; name: string; image: string | null };
  canManage: boolean;
  attachments: unknown[];
  children: Reply[];
}

/**
 * SQL: the author has closed their account. The posts stay, without a name until the author returns. If a block
 * separates the author from the viewer (?1), the posts remain hidden.
 */
export const HAS_LEFT = `(NOT EXISTS (SELECT 1 FROM users WHERE id = user_id AND closed_at IS NULL)
  AND NOT ${areBlocked('?1', 'user_id')})`;

export const authorOf = (id: number | null, name: string | null, image: string | null) =>
  name === null
    ? { id: 'former-member', name: 'Former member', image: null }
    : { id: String(id), name, image };

export const attachmentsOf = (database: Database, column: 'post_id' | 'reply_id', id: number) =>
  database.all(`SELECT id, url, type, name FROM forum_attachments WHERE ${column} = ? ORDER BY id`, id);

/**
 * The replies to a post as a tree. A reply that was deleted, or that a block hides from the viewer, still
 * appears without its text when it has replies itself.
 */
export function replyTree(database: Database, postId: number, viewer: Pick<User, 'id' | 'role'>): Reply[] {
  const rows = database.all<ReplyRow>(
    `SELECT forum_replies.*, users.name AS author_name, users.image AS author_image, ${HAS_LEFT} AS has_left
     FROM forum_replies LEFT JOIN people_seen AS users ON users.id = user_id AND viewer_id = ?1
     WHERE post_id = ?2 ORDER BY forum_replies.id`,
    viewer.id,
    postId,
  );
  const childrenOf = new Map<number | null, ReplyRow[]>();
  for (const row of rows) {
    childrenOf.set(row.parent_id, [...(childrenOf.get(row.parent_id) ?? []), row]);
  }
  const grow = (parentId: number | null): Reply[] =>
    (childrenOf.get(parentId) ?? []).flatMap((row) => {
      const children = grow(row.id);
      const isHidden = !row.has_left && row.author_name === null;
      if (!isHidden && !row.deleted_at) return { ...shown(row), children };
      return children.length > 0 ? { ...gone(row), children } : [];
    });

  const shown = (row: ReplyRow): Reply => ({
    id: row.id,
    body: row.body,
    createdAt: row.created_at,
    deletedAt: null,
    user: authorOf(row.user_id, row.author_name, row.author_image),
    canManage: row.user_id === viewer.id || viewer.role === 'admin',
    attachments: attachmentsOf(database, 'reply_id', row.id),
    children: [],
  });

  const gone = (row: ReplyRow): Reply => ({
    id: row.id,
    body: 'This comment is no longer here.',
    createdAt: row.created_at,
    deletedAt: row.deleted_at ?? row.created_at,
    user: { id: 'deleted-reply', name: 'Removed', image: null },
    canManage: false,
    attachments: [],
    children: [],
  });

  return grow(null);
}
