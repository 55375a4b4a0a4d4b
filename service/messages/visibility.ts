import { areBlocked } from '../community/visibility';
import type { Database } from '../core/database';
import { Refusal } from '../core/http';

export interface Conversation {
  id: number;
  name: string;
  image: string | null;
  is_group: 0 | 1;
  status: 'active' | 'request';
  created_by: number | null;
  /** Whether the viewer is an admin of the group. */
  is_admin: 0 | 1;
}

/**
 * Creates the views of messages and conversations that a member may see. They leave out messages by people
 * who are separated from the member by a block, private conversations with people whom the member can't see,
 * and requests without a message. Like the views for people and activities, they are created at each start.
 */
export function createMessageViews(database: Database) {
  database.script(`
    CREATE TEMP VIEW messages_seen AS
      SELECT member.user_id AS viewer_id, member.last_read_message_id, messages.*
      FROM conversation_members AS member
      JOIN messages ON messages.conversation_id = member.conversation_id
      WHERE NOT ${areBlocked('member.user_id', 'messages.sender_id')};
    CREATE TEMP VIEW conversations_seen AS
      SELECT member.user_id AS viewer_id, member.is_admin, conversations.*
      FROM conversation_members AS member JOIN conversations ON conversations.id = member.conversation_id
      WHERE (is_group OR EXISTS (
        SELECT 1 FROM conversation_members AS other JOIN people_seen ON people_seen.id = other.user_id
        WHERE other.conversation_id = conversations.id AND other.user_id <> member.user_id
          AND viewer_id = member.user_id
      )) AND (status = 'active' OR created_by IS member.user_id OR EXISTS (
        SELECT 1 FROM messages WHERE conversation_id = conversations.id
      ))`);
}

export function conversationOf(database: Database, id: number, viewerId: number): Conversation {
  const conversation = database.first<Conversation>(
    'SELECT * FROM conversations_seen WHERE viewer_id = ? AND id = ?',
    viewerId,
    id,
  );
  if (!conversation) throw new Refusal(404, 'This conversation could not be found.');
  return conversation;
}
