import type { Database } from '../core/database';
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

/** Adds the people and walks that every new database starts with, also in tests. */
export function addBasics(database: Database) {
  const people = addPeople(database);
  const activityIds = new Map(WALKS.map((each) => [each, addWalk(database, each, people[each.by])]));
  addNotifications(database, people, activityIds.get(CAT_BELLS)!);
  addConversations(database, people);
}

type People = Record<Walker, number>;

function addPeople(database: Database): People {
  const password = hashPasswordNow(DEMONSTRATION_ACCOUNT.password);
  const people = Object.entries(WALKERS).map(([key, { name, email, location, bio }]) => {
    const id = database.insert('users', {
      name,
      email,
      location,
      bio,
      password,
      role: key === 'admin' ? 'admin' : 'user',
      email_verified: key !== 'unverified',
    });
    return [key, id];
  });
  return Object.fromEntries(people);
}

function addNotifications(database: Database, people: People, activityId: number) {
  for (const { from, type, message = '', isRead = false } of NOTIFICATIONS) {
    const reaction = { activity_id: activityId, user_id: people[from] };
    if (type === 'activity_like') database.insert('activity_likes', reaction);
    database.insert('notifications', {
      user_id: people.rowan,
      actor_id: people[from],
      type,
      message,
      activity_id: type.startsWith('activity_') ? activityId : null,
      comment_id:
        type === 'activity_comment'
          ? database.insert('activity_comments', { ...reaction, body: message })
          : null,
      is_read: isRead,
    });
  }
}

function addConversations(database: Database, people: People) {
  for (const { group = '', unread, messages } of CONVERSATIONS) {
    const id = database.insert('conversations', {
      name: group,
      is_group: group !== '',
      created_by: people[messages[0]![0]],
    });
    const messageIds = messages.map(([from, content]) =>
      database.insert('messages', { conversation_id: id, sender_id: people[from], content }),
    );
    for (const walker of new Set<Walker>(['rowan', ...messages.map(([from]) => from)])) {
      const readCount = messages.length - (walker === 'rowan' ? unread : 0);
      database.insert('conversation_members', {
        conversation_id: id,
        user_id: people[walker],
        last_read_message_id: messageIds[readCount - 1] ?? 0,
      });
    }
  }
}
