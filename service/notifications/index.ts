import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { readBody, readPage } from '../core/input';
import { notificationTables } from './tables';

interface NotificationRow {
  id: number;
  type: string;
  message: string;
  activity_id: number | null;
  activity_name: string | null;
  actor_id: number | null;
  actor_name: string | null;
  actor_image: string | null;
  is_read: 0 | 1;
  created_at: string;
  metadata: string | null;
}

export function registerNotifications(app: App, { database, requireUser }: Core) {
  migrate(database, 'notifications', notificationTables);

  app.get('/api/mobile/notifications', requireUser, (context) => {
    const userId = context.get('user').id;
    const page = readPage(context);
    const { rows, pagination } = page.take(
      database.all<NotificationRow>(
        `SELECT notifications.*, activities.name AS activity_name, users.name AS actor_name,
           users.image AS actor_image
         FROM notifications LEFT JOIN activities ON activities.id = activity_id
         LEFT JOIN users ON users.id = actor_id
         WHERE notifications.user_id = ? ORDER BY notifications.created_at DESC, notifications.id DESC
         LIMIT ? OFFSET ?`,
        userId,
        ...page.range,
      ),
    );
    const unread = database.first<{ count: number }>(
      'SELECT count(*) AS count FROM notifications WHERE user_id = ? AND NOT is_read',
      userId,
    );
    return context.json({
      notifications: rows.map((row) => ({
        id: row.id,
        type: row.type,
        message: row.message,
        activityId: row.activity_id,
        activityName: row.activity_name,
        isRead: row.is_read === 1,
        createdAt: row.created_at,
        metadata: row.metadata,
        actor: row.actor_id && { id: row.actor_id, name: row.actor_name, image: row.actor_image },
      })),
      unreadCount: unread!.count,
      pagination,
    });
  });

  app.patch('/api/mobile/notifications/:id{[0-9]+}', requireUser, async (context) => {
    const { isRead } = await readBody(context);
    database.run(
      'UPDATE notifications SET is_read = ? WHERE id = ? AND user_id = ?',
      isRead ? 1 : 0,
      Number(context.req.param('id')),
      context.get('user').id,
    );
    return context.json({ success: true });
  });
}
