import { peopleSeenBy, personOf } from '../accounts/people';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { isId, readBody, readPage, text } from '../core/input';
import { type Conversation, conversationOf } from './visibility';

const MAX_MEMBERS = 50;

interface InboxRow extends Conversation {
  unread: number;
  message_id: number | null;
  content: string | null;
  activity_id: number | null;
  sent_at: string;
  sender_name: string | null;
}

const INBOX = `SELECT conversation.*, latest.id AS message_id, latest.content, latest.activity_id,
    latest.created_at AS sent_at, users.name AS sender_name,
    (SELECT count(*) FROM messages_seen AS new
     WHERE new.viewer_id = conversation.viewer_id AND conversation_id = conversation.id
       AND id > last_read_message_id AND sender_id IS NOT new.viewer_id) AS unread
  FROM conversations_seen AS conversation
  LEFT JOIN messages AS latest ON latest.id = (
    SELECT id FROM messages_seen AS seen
    WHERE seen.viewer_id = conversation.viewer_id AND conversation_id = conversation.id ORDER BY id DESC LIMIT 1
  )
  LEFT JOIN users ON users.id = latest.sender_id AND closed_at IS NULL
  WHERE conversation.viewer_id = ?`;

/** The list of conversations, and starting new ones. */
export function registerInbox(app: App, { database, requireUser }: Core) {
  const replyOf = (row: InboxRow, viewerId: number) => ({
    id: row.id,
    name: row.name,
    groupImage: row.image,
    isGroup: row.is_group === 1,
    status: row.status,
    isRequest: row.status === 'request' && row.created_by !== viewerId,
    createdById: row.created_by,
    unreadCount: row.unread,
    otherParticipants: peopleSeenBy(
      database,
      viewerId,
      `AND id <> viewer_id AND id IN (SELECT user_id FROM conversation_members WHERE conversation_id = ?)
       ORDER BY name`,
      row.id,
    ),
    lastMessage: row.message_id && {
      content: row.content,
      createdAt: row.sent_at,
      senderName: row.sender_name,
      sharedRouteId: row.activity_id,
    },
  });

  app.get('/api/mobile/messages', requireUser, (context) => {
    const viewerId = context.get('user').id;
    const page = readPage(context);
    const only = Number(context.req.query('conversationId') ?? 0);
    const { rows, pagination } = page.take(
      database.all<InboxRow>(
        `${INBOX} AND ? IN (0, conversation.id)
         ORDER BY coalesce(latest.created_at, conversation.created_at) DESC, conversation.id DESC LIMIT ? OFFSET ?`,
        viewerId,
        only,
        ...page.range,
      ),
    );
    const conversations = rows.map((row) => replyOf(row, viewerId));
    if (!context.req.query('includeCounts')) return context.json({ conversations, pagination });
    const total = database.first<{ unread: number }>(
      `SELECT coalesce(sum(unread), 0) AS unread FROM (${INBOX})`,
      viewerId,
    );
    return context.json({ conversations, pagination, unreadCountTotal: total!.unread });
  });

  function begin(
    row: { name: string; is_group: boolean; status: string; created_by: number },
    members: number[],
  ) {
    return database.transaction(() => {
      const conversationId = database.insert('conversations', {
        ...row,
        created_at: new Date().toISOString(),
      });
      for (const userId of members) {
        database.insert('conversation_members', {
          conversation_id: conversationId,
          user_id: userId,
          is_admin: row.is_group && userId === row.created_by,
        });
      }
      return conversationId;
    });
  }

  app.post('/api/mobile/messages', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const targetId = Number((await readBody(context)).targetUserId);
    if (!isId(targetId) || targetId === viewerId || !personOf(database, targetId, viewerId)) {
      throw new Refusal(404, 'This member could not be found.');
    }
    const known = database.first<{ id: number }>(
      `SELECT conversations.id FROM conversations
       JOIN conversation_members AS mine ON mine.conversation_id = conversations.id AND mine.user_id = ?
       JOIN conversation_members AS theirs ON theirs.conversation_id = conversations.id AND theirs.user_id = ?
       WHERE NOT is_group`,
      viewerId,
      targetId,
    );
    // If the other user follows this one, the conversation doesn't have to begin as a request.
    const isWelcome = database.first(
      "SELECT 1 FROM follows WHERE follower_id = ? AND followed_id = ? AND status = 'accepted'",
      targetId,
      viewerId,
    );
    const status = isWelcome ? 'active' : 'request';
    if (known) {
      // An empty conversation counts as started by the user who opened it last.
      database.run(
        `UPDATE conversations SET created_by = ?, status = ? WHERE id = ? AND status = 'request'
         AND NOT EXISTS (SELECT 1 FROM messages WHERE conversation_id = conversations.id)`,
        viewerId,
        status,
        known.id,
      );
      return context.json({ conversationId: known.id });
    }
    const row = { name: '', is_group: false, status, created_by: viewerId };
    return context.json({ conversationId: begin(row, [viewerId, targetId]) }, 201);
  });

  app.post('/api/mobile/messages/groups', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const { name, memberIds } = await readBody(context);
    const others = [...new Set(Array.isArray(memberIds) ? memberIds.map(Number) : [])].filter(
      (id) => isId(id) && id !== viewerId && personOf(database, id, viewerId),
    );
    if (others.length === 0) throw new Refusal(400, 'Choose at least one person.');
    if (others.length >= MAX_MEMBERS) throw new Refusal(400, `A group can have up to ${MAX_MEMBERS} people.`);
    const row = {
      name: text(name, 80, 'Give the group a name of up to 80 characters.').trim(),
      is_group: true,
      status: 'active',
      created_by: viewerId,
    };
    const conversationId = addOnce(database, context, { add: () => begin(row, [viewerId, ...others]) });
    return context.json({ conversationId }, 201);
  });

  app.patch('/api/mobile/messages/:id{[0-9]+}', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const { action } = await readBody(context);
    const { id, status, created_by } = conversationOf(database, Number(context.req.param('id')), viewerId);
    // The app may repeat the answer when the reply was lost.
    if (status === 'active' && action === 'accept') return context.json({ success: true });
    if (status !== 'request' || created_by === viewerId) {
      throw new Refusal(409, 'This request has already been answered.');
    }
    if (action === 'accept') database.update('conversations', id, { status: 'active' });
    else if (action === 'reject') database.run('DELETE FROM conversations WHERE id = ?', id);
    else throw new Refusal(400, 'A request can be accepted or rejected.');
    return context.json({ success: true });
  });
}
