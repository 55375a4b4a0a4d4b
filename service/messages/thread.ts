import { personOf } from '../accounts/people';
import { findActivity } from '../activities/store';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { asText, isId, readBody } from '../core/input';
import { isStoredUpload, readFile, storeUploadOnce } from '../core/uploads';
import { conversationOf } from './visibility';

const LATEST = 50;
const MAX_AT_ONCE = 100;
const MAX_LENGTH = 1000;
const MAX_FILE_MEBIBYTES = 25;
const KINDS = ['image', 'video', 'audio', 'gpx', 'file'] as const;

interface MessageRow {
  id: number;
  conversation_id: number;
  sender_id: number | null;
  content: string | null;
  media_url: string | null;
  media_type: string | null;
  activity_id: number | null;
  created_at: string;
}

/** The messages of one conversation. */
export function registerThread(app: App, { database, requireUser }: Core) {
  const messagesOf = (conversationId: number, viewerId: number, rest: string, ...values: number[]) =>
    database.all<MessageRow>(
      `SELECT * FROM messages_seen WHERE viewer_id = ? AND conversation_id = ? ${rest}`,
      viewerId,
      conversationId,
      ...values,
    );

  /** The last messages before the one with this id, oldest first. */
  const before = (conversationId: number, viewerId: number, id: number, most: number) =>
    messagesOf(conversationId, viewerId, 'AND id < ? ORDER BY id DESC LIMIT ?', id, most).reverse();

  function sharedActivity({ activity_id: id }: MessageRow, viewerId: number) {
    if (id === null) return {};
    const activity = findActivity(database, id, viewerId);
    if (!activity) return { sharedRouteUnavailable: true };
    const { name, distance_m: distance, ascent_m: ascent, activity_type: activityType, completed } = activity;
    return { sharedRoute: { id, name, distance, ascent, activityType, completed: completed === 1 } };
  }

  const replyOf = (message: MessageRow, viewerId: number) => ({
    id: message.id,
    content: message.content,
    createdAt: message.created_at,
    mediaUrl: message.media_url,
    mediaType: message.media_type,
    senderId: message.sender_id,
    sender: message.sender_id && personOf(database, message.sender_id, viewerId),
    ...sharedActivity(message, viewerId),
  });

  app.get('/api/mobile/messages/:id{[0-9]+}', requireUser, (context) => {
    const viewerId = context.get('user').id;
    const { id } = conversationOf(database, Number(context.req.param('id')), viewerId);
    const beforeId = Number(context.req.query('beforeMessageId'));
    const targetId = Number(context.req.query('messageId'));
    const asked = Number(context.req.query('limit'));
    const limit = isId(asked) ? Math.min(MAX_AT_ONCE, asked) : LATEST;
    let rows: MessageRow[];
    if (isId(beforeId)) rows = before(id, viewerId, beforeId, limit);
    else if (isId(targetId)) {
      const after = messagesOf(id, viewerId, 'AND id >= ? ORDER BY id LIMIT ?', targetId, LATEST / 2);
      if (after[0]?.id !== targetId) throw new Refusal(404, 'This message could not be found.');
      rows = [...before(id, viewerId, targetId, LATEST / 2), ...after];
    } else rows = before(id, viewerId, Number.MAX_SAFE_INTEGER, limit);

    if (!isId(beforeId)) {
      database.run(
        `UPDATE conversation_members SET last_read_message_id =
           (SELECT coalesce(max(id), 0) FROM messages WHERE conversation_id = ?1)
         WHERE conversation_id = ?1 AND user_id = ?2`,
        id,
        viewerId,
      );
    }
    const oldest = rows[0]?.id;
    const hasMoreBefore = oldest !== undefined && before(id, viewerId, oldest, 1).length > 0;
    return context.json({
      messages: rows.map((row) => replyOf(row, viewerId)),
      pagination: { hasMoreBefore, nextBeforeMessageId: hasMoreBefore ? oldest : null },
    });
  });

  app.post('/api/mobile/messages/:id{[0-9]+}', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const body = await readBody(context);
    const conversation = conversationOf(database, Number(context.req.param('id')), viewerId);
    if (conversation.status === 'request' && conversation.created_by !== viewerId) {
      throw new Refusal(403, 'Accept the request before you reply.');
    }
    const content = asText(body.content).trim();
    const mediaUrl = asText(body.mediaUrl);
    const activityId = isId(body.sharedRouteId) ? body.sharedRouteId : null;
    if (!content && !mediaUrl && !activityId) throw new Refusal(400, 'Write something first.');
    if (content.length > MAX_LENGTH) throw new Refusal(400, 'This message is too long.');
    if (mediaUrl && !isStoredUpload(database, mediaUrl))
      throw new Refusal(400, 'Please send the file again.');
    const isSeen =
      !activityId ||
      database.first('SELECT 1 FROM activities_seen WHERE viewer_id = ? AND id = ?', viewerId, activityId);
    if (!isSeen) throw new Refusal(404, 'This route could not be found.');
    const id = addOnce(database, context, {
      add: () =>
        database.insert('messages', {
          conversation_id: conversation.id,
          sender_id: viewerId,
          content: content || null,
          media_url: mediaUrl || null,
          media_type: mediaUrl ? (KINDS.find((kind) => kind === body.mediaType) ?? 'file') : null,
          activity_id: activityId,
        }),
    });
    return context.json({ id }, 201);
  });

  app.post('/api/mobile/messages/upload', requireUser, async (context) => {
    const file = await readFile(context, { kinds: [...KINDS], maxMebibytes: MAX_FILE_MEBIBYTES });
    const url = storeUploadOnce(database, context, file);
    return context.json({ url, mediaType: file.kind }, 201);
  });
}
