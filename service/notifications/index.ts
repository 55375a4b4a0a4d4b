import type { Context } from 'hono';
import { migrate } from '../core/database';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { readBody, readPage } from '../core/input';
import { notificationTables } from './tables';

interface NotificationRow {
  id: number;
  type: string;
  message: string;
  metadata: string | null;
  activity_id: number | null;
  activity_name: string | null;
  comment_id: number | null;
  follow_id: number | null;
  follow_status: string | null;
  participant_id: number | null;
  participant_status: string | null;
  forum_post_id: number | null;
  forum_reply_id: number | null;
  link: string | null;
  actor_id: number | null;
  actor_name: string | null;
  actor_image: string | null;
  is_read: 0 | 1;
  created_at: string;
}

/** SQL for the notifications of a user (?1). Leaves out those about people whom a block hides. */
const SEEN = `notifications.user_id = ?1
  AND (actor_id IS NULL OR actor_id IN (SELECT id FROM people_seen WHERE viewer_id = ?1))`;

const withStatus = (id: number | null, status: string | null) => id && { id, status };

const reply = (row: NotificationRow) => ({
  id: row.id,
  type: row.type,
  message: row.message,
  metadata: row.metadata,
  activityId: row.activity_id,
  activityName: row.activity_name,
  commentId: row.comment_id,
  follow: withStatus(row.follow_id, row.follow_status),
  participant: withStatus(row.participant_id, row.participant_status),
  forum: row.forum_post_id && { postId: row.forum_post_id, replyId: row.forum_reply_id },
  link: row.link,
  isRead: row.is_read === 1,
  createdAt: row.created_at,
  actor: row.actor_id && { id: row.actor_id, name: row.actor_name, image: row.actor_image },
});

export function registerNotifications(app: App, { database, requireUser }: Core) {
  migrate(database, 'notifications', notificationTables);

  app.get('/api/mobile/notifications', requireUser, (context) => {
    const userId = context.get('user').id;
    const page = readPage(context);
    const { rows, pagination } = page.take(
      database.all<NotificationRow>(
        `SELECT notifications.*, activities.name AS activity_name, users.name AS actor_name,
           users.image AS actor_image, follows.status AS follow_status,
           activity_participants.status AS participant_status
         FROM notifications LEFT JOIN activities_seen AS activities ON activities.id = notifications.activity_id AND viewer_id = ?1
         LEFT JOIN users ON users.id = actor_id
         LEFT JOIN follows ON follows.id = follow_id
         LEFT JOIN activity_participants ON activity_participants.id = participant_id
         WHERE ${SEEN} ORDER BY notifications.created_at DESC, notifications.id DESC LIMIT ?2 OFFSET ?3`,
        userId,
        ...page.range,
      ),
    );
    const unread = database.first<{ count: number }>(
      `SELECT count(*) AS count FROM notifications WHERE ${SEEN} AND NOT is_read`,
      userId,
    );
    return context.json({ notifications: rows.map(reply), unreadCount: unread!.count, pagination });
  });

  app.post('/api/mobile/notifications', requireUser, (context) => {
    database.run('UPDATE notifications SET is_read = 1 WHERE user_id = ?', context.get('user').id);
    return context.json({ success: true });
  });

  app.delete('/api/mobile/notifications', requireUser, async (context) => {
    const { all } = await readBody(context);
    if (all !== true) throw new Refusal(400, 'Choose the notifications to clear.');
    database.run('DELETE FROM notifications WHERE user_id = ?', context.get('user').id);
    return context.json({ success: true });
  });

  const path = '/api/mobile/notifications/:id{[0-9]+}';
  const own = (context: Context<Env>) => [Number(context.req.param('id')), context.get('user').id] as const;

  app.patch(path, requireUser, async (context) => {
    // A request without a body marks the notification as read.
    const text = await context.req.text();
    const { isRead = true } = text ? await readBody(context) : {};
    database.run(
      'UPDATE notifications SET is_read = ? WHERE id = ? AND user_id = ?',
      isRead ? 1 : 0,
      ...own(context),
    );
    return context.json({ success: true });
  });

  app.delete(path, requireUser, (context) => {
    database.run('DELETE FROM notifications WHERE id = ? AND user_id = ?', ...own(context));
    return context.json({ success: true });
  });
}
