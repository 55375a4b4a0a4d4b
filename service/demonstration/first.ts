import type { Database, Step } from '../core/database';
import { hashPasswordNow } from '../core/secrets';
import {
  CAT_BELLS,
  CONVERSATIONS,
  DEMONSTRATION_ACCOUNT,
  NOTIFICATIONS,
  WALKERS,
  WALKS,
  type Walker,
} from './content';
import { addWalk } from './walks';

/** The people and walks that every new service begins with. */
export const firstDemonstration: Step[] = [
  (database) => {
    const people = addPeople(database);
    const activityIds = new Map(WALKS.map((each) => [each, addWalk(database, each, people[each.by])]));
    addNotifications(database, people, activityIds.get(CAT_BELLS)!);
    addConversations(database, people);
  },
];

type People = Record<Walker, number>;

function addPeople(database: Database): People {
  const password = hashPasswordNow(DEMONSTRATION_ACCOUNT.password);
  const people = Object.entries(WALKERS).map(([key, { name, email, location, bio }]) => {
    const { lastInsertRowid } = database.run(
      'INSERT INTO users (name, email, location, bio, password, role, email_verified) VALUES (?, ?, ?, ?, ?, ?, ?)',
      name,
      email,
      location,
      bio,
      password,
      key === 'admin' ? 'admin' : 'user',
      key === 'unverified' ? 0 : 1,
    );
    return [key, lastInsertRowid];
  });
  return Object.fromEntries(people);
}

function addNotifications(database: Database, people: People, activityId: number) {
  for (const { from, type, message = '', isRead = false } of NOTIFICATIONS) {
    database.run(
      'INSERT INTO notifications (user_id, actor_id, type, message, activity_id, is_read) VALUES (?, ?, ?, ?, ?, ?)',
      people.rowan,
      people[from],
      type,
      message,
      type.startsWith('activity_') ? activityId : null,
      isRead ? 1 : 0,
    );
  }
}

function addConversations(database: Database, people: People) {
  for (const { group = '', unread, messages } of CONVERSATIONS) {
    const { lastInsertRowid: id } = database.run(
      'INSERT INTO conversations (name, is_group, created_by) VALUES (?, ?, ?)',
      group,
      group ? 1 : 0,
      people[messages[0]![0]],
    );
    const messageIds = messages.map(([from, content]) => {
      const sql = 'INSERT INTO messages (conversation_id, sender_id, content) VALUES (?, ?, ?)';
      return database.run(sql, id, people[from], content).lastInsertRowid;
    });
    for (const walker of new Set<Walker>(['rowan', ...messages.map(([from]) => from)])) {
      const readCount = messages.length - (walker === 'rowan' ? unread : 0);
      database.run(
        'INSERT INTO conversation_members (conversation_id, user_id, last_read_message_id) VALUES (?, ?, ?)',
        id,
        people[walker],
        messageIds[readCount - 1] ?? 0,
      );
    }
  }
}
