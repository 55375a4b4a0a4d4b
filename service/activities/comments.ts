import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { isId, readBody, text } from '../core/input';
import { notify } from '../notifications/notify';
import { findActivity, visibleActivity } from './store';

interface CommentRow {
  id: number;
  parent_id: number | null;
  body: string;
  created_at: string;
  user_id: number;
  name: string;
  image: string | null;
  likes: number;
  liked: 0 | 1;
}

const reply = (row: CommentRow) => ({
  id: row.id,
  body: row.body,
  createdAt: row.created_at,
  likeCount: row.likes,
  isLiked: row.liked === 1,
  user: { id: String(row.user_id), name: row.name, image: row.image },
});

/** Oldest first, each with its replies. Leaves out comments by people whom this viewer can't see. */
function commentsSeenBy(database: Database, activityId: number, viewerId: number) {
  const rows = database.all<CommentRow>(
    `SELECT comments.id, parent_id, body, comments.created_at, user_id, name, image,
       (SELECT count(*) FROM activity_comment_likes JOIN guests_seen ON id = user_id
        WHERE comment_id = comments.id AND activity_id = ?1 AND viewer_id = ?2) AS likes,
       EXISTS (SELECT 1 FROM activity_comment_likes WHERE comment_id = comments.id AND user_id = ?2) AS liked
     FROM activity_comments AS comments JOIN guests_seen USING (activity_id)
     WHERE guests_seen.id = user_id AND activity_id = ?1 AND viewer_id = ?2 ORDER BY comments.id`,
    activityId,
    viewerId,
  );
  const ids = new Set(rows.map(({ id }) => id));
  // A reply to a hidden comment is listed as a comment of its own.
  const first = rows.filter(({ parent_id }) => parent_id === null || !ids.has(parent_id));
  return first.map((row) => ({
    ...reply(row),
    replies: rows.filter(({ parent_id }) => parent_id === row.id).map(reply),
  }));
}

export function registerComments(app: App, { database, requireUser, allowVisitors }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}/comments';

  const findComment = (activityId: number, id: unknown, viewerId: number) => {
    const comment = isId(id)
      ? database.first<{ id: number; user_id: number; parent_id: number | null }>(
          `SELECT comments.id, user_id, parent_id
           FROM activity_comments AS comments JOIN guests_seen USING (activity_id)
           WHERE guests_seen.id = user_id AND comments.id = ? AND activity_id = ? AND viewer_id = ?`,
          id,
          activityId,
          viewerId,
        )
      : undefined;
    if (!comment) throw new Refusal(404, 'This comment could not be found.');
    return comment;
  };

  app.get(path, allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({ comments: commentsSeenBy(database, activity.id, viewerId) });
  });

  app.post(path, requireUser, async (context) => {
    const userId = context.get('user').id;
    const { body, parentId } = await readBody(context);
    const activity = visibleActivity(database, Number(context.req.param('id')), userId);
    const words = text(body, 2000, 'Write a comment of up to 2000 characters.').trim();
    const parent = parentId === undefined ? null : findComment(activity.id, parentId, userId);
    const id = addOnce(database, context, {
      add: () => {
        const commentId = database.insert('activity_comments', {
          activity_id: activity.id,
          user_id: userId,
          // A reply to a reply is attached to the first comment: there is only one level.
          parent_id: parent && (parent.parent_id ?? parent.id),
          body: words,
        });
        for (const to of new Set([activity.user_id, parent?.user_id ?? activity.user_id])) {
          if (!findActivity(database, activity.id, to)) continue;
          const about = { activityId: activity.id, commentId };
          notify(database, { to, from: userId, type: 'activity_comment', message: words, ...about });
        }
        return commentId;
      },
      change: (earlier) => database.update('activity_comments', earlier, { body: words }),
    });
    const all = commentsSeenBy(database, activity.id, userId);
    return context.json(
      all.flatMap((comment) => [comment, ...comment.replies]).find((each) => each.id === id),
      201,
    );
  });

  app.patch(path, requireUser, async (context) => {
    const userId = context.get('user').id;
    const { commentId } = await readBody(context);
    const activity = visibleActivity(database, Number(context.req.param('id')), userId);
    const { id } = findComment(activity.id, commentId, userId);
    const { changes } = database.run(
      'DELETE FROM activity_comment_likes WHERE comment_id = ? AND user_id = ?',
      id,
      userId,
    );
    if (changes === 0) database.insert('activity_comment_likes', { comment_id: id, user_id: userId });
    return context.json({ isLiked: changes === 0 });
  });

  app.delete(path, requireUser, (context) => {
    const userId = context.get('user').id;
    const activity = visibleActivity(database, Number(context.req.param('id')), userId);
    const comment = findComment(activity.id, Number(context.req.query('commentId')), userId);
    if (comment.user_id !== userId) throw new Refusal(403, 'Only the author can delete this comment.');
    database.run('DELETE FROM activity_comments WHERE id = ?', comment.id);
    return context.json({ ok: true });
  });
}
