import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { readPage } from '../core/input';
import { messageTables } from './tables';

interface ConversationRow {
  id: number;
  name: string;
  is_group: 0 | 1;
  created_by: number | null;
  unread: number;
  content: string;
  created_at: string;
  sender_name: string | null;
}

/** Messages that others sent since the member last looked. */
const UNREAD = `(SELECT count(*) FROM messages WHERE conversation_id = member.conversation_id
  AND id > member.last_read_message_id AND sender_id IS NOT member.user_id)`;

export function registerMessages(app: App, { database, requireUser }: Core) {
  migrate(database, 'messages', messageTables);

  app.get('/api/mobile/messages', requireUser, (context) => {
    const userId = context.get('user').id;
    const page = readPage(context);
    const { rows, pagination } = page.take(
      database.all<ConversationRow>(
        `SELECT conversations.*, ${UNREAD} AS unread, latest.content, latest.created_at, users.name AS sender_name
         FROM conversation_members AS member JOIN conversations ON conversations.id = member.conversation_id
         JOIN messages AS latest ON latest.id = (SELECT max(id) FROM messages WHERE conversation_id = conversations.id)
         LEFT JOIN users ON users.id = latest.sender_id
         WHERE member.user_id = ? ORDER BY latest.id DESC LIMIT ? OFFSET ?`,
        userId,
        ...page.range,
      ),
    );
    const conversations = rows.map((row) => ({
      id: row.id,
      name: row.name,
      isGroup: row.is_group === 1,
      status: 'active',
      createdById: row.created_by,
      unreadCount: row.unread,
      otherParticipants: database.all(
        `SELECT users.id, name, image, location FROM conversation_members JOIN users ON users.id = user_id
         WHERE conversation_id = ? AND user_id <> ? ORDER BY name`,
        row.id,
        userId,
      ),
      lastMessage: { content: row.content, createdAt: row.created_at, senderName: row.sender_name },
    }));
    if (!context.req.query('includeCounts')) return context.json({ conversations, pagination });
    const total = database.first<{ unread: number }>(
      `SELECT coalesce(sum(${UNREAD}), 0) AS unread FROM conversation_members AS member WHERE user_id = ?`,
      userId,
    );
    return context.json({ conversations, pagination, unreadCountTotal: total!.unread });
  });
}
