import { peopleSeenBy, personOf } from '../accounts/people';
import { type App, type Core, Refusal } from '../core/http';
import { asText, type Fields, isId, readBody, text } from '../core/input';
import { isStoredUpload } from '../core/uploads';
import { type Conversation, conversationOf } from './visibility';

const MAX_MEMBERS = 50;

export function registerGroups(app: App, { database, requireUser }: Core) {
  function groupOf(id: string, viewerId: number): Conversation {
    const group = conversationOf(database, Number(id), viewerId);
    if (!group.is_group) throw new Refusal(400, 'This is not a group.');
    return group;
  }

  function assertAdmin({ is_admin }: Conversation) {
    if (!is_admin) throw new Refusal(403, 'Only an admin of this group can do that.');
  }

  const idsOf = ({ id }: Conversation) =>
    database.all<{ user_id: number; is_admin: 0 | 1 }>(
      'SELECT user_id, is_admin FROM conversation_members WHERE conversation_id = ? ORDER BY rowid',
      id,
    );

  app.get('/api/mobile/messages/:id{[0-9]+}/members', requireUser, (context) => {
    const viewerId = context.get('user').id;
    const group = groupOf(context.req.param('id'), viewerId);
    const admins = new Set(idsOf(group).flatMap((row) => (row.is_admin ? String(row.user_id) : [])));
    const members = peopleSeenBy(
      database,
      viewerId,
      `AND id IN (SELECT user_id FROM conversation_members WHERE conversation_id = ?) ORDER BY name`,
      group.id,
    ).map((person) => ({
      ...person,
      isAdmin: admins.has(person.id),
      isCreator: person.id === String(group.created_by),
    }));
    return context.json({ members, currentUserIsAdmin: group.is_admin === 1 });
  });

  app.post('/api/mobile/messages/:id{[0-9]+}/members', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const userId = Number((await readBody(context)).userId);
    const group = groupOf(context.req.param('id'), viewerId);
    assertAdmin(group);
    if (!isId(userId) || !personOf(database, userId, viewerId)) {
      throw new Refusal(404, 'This member could not be found.');
    }
    if (idsOf(group).length >= MAX_MEMBERS) throw new Refusal(409, 'This group is full.');
    database.run(
      'INSERT OR IGNORE INTO conversation_members (conversation_id, user_id) VALUES (?, ?)',
      group.id,
      userId,
    );
    return context.json({ success: true });
  });

  /** Without a `userId`, the user leaves the group. */
  app.delete('/api/mobile/messages/:id{[0-9]+}/members', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const body = await readBody(context);
    const group = groupOf(context.req.param('id'), viewerId);
    const userId = 'userId' in body ? Number(body.userId) : viewerId;
    if (userId !== viewerId) {
      assertAdmin(group);
      if (userId === group.created_by) throw new Refusal(403, 'The creator of a group cannot be removed.');
    }
    database.transaction(() => {
      database.run(
        'DELETE FROM conversation_members WHERE conversation_id = ? AND user_id = ?',
        group.id,
        userId,
      );
      // A creator who leaves gives up that role. Otherwise nobody could manage them after they come back.
      if (userId === group.created_by) database.update('conversations', group.id, { created_by: null });
      const left = idsOf(group);
      if (left.length === 0) database.run('DELETE FROM conversations WHERE id = ?', group.id);
      else if (!left.some(({ is_admin }) => is_admin)) setAdmin(group, left[0]!.user_id, true);
    });
    return context.json({ success: true });
  });

  function setAdmin(group: Conversation, userId: number, isAdmin: boolean) {
    database.run(
      'UPDATE conversation_members SET is_admin = ? WHERE conversation_id = ? AND user_id = ?',
      isAdmin ? 1 : 0,
      group.id,
      userId,
    );
  }

  function changeGroup(group: Conversation, { name, image, targetUserId, isAdmin }: Fields) {
    if (targetUserId !== undefined) {
      if (Number(targetUserId) === group.created_by) {
        throw new Refusal(403, 'The creator of a group is always an admin.');
      }
      return setAdmin(group, Number(targetUserId), isAdmin === true);
    }
    if (image !== undefined) {
      if (!isStoredUpload(database, asText(image))) throw new Refusal(400, 'Choose a valid image.');
      return database.update('conversations', group.id, { image: asText(image) });
    }
    const newName = text(name, 80, 'Give the group a name of up to 80 characters.').trim();
    database.update('conversations', group.id, { name: newName });
  }

  app.patch('/api/mobile/messages/:id{[0-9]+}/group', requireUser, async (context) => {
    const viewerId = context.get('user').id;
    const body = await readBody(context);
    const group = groupOf(context.req.param('id'), viewerId);
    assertAdmin(group);
    changeGroup(group, body);
    return context.json({ groupImage: groupOf(context.req.param('id'), viewerId).image });
  });

  app.delete('/api/mobile/messages/:id{[0-9]+}/group', requireUser, (context) => {
    const group = groupOf(context.req.param('id'), context.get('user').id);
    assertAdmin(group);
    database.run('DELETE FROM conversations WHERE id = ?', group.id);
    return context.json({ success: true });
  });
}
