import { type Settings, settingsOf } from '../accounts/settings';
import type { Database } from '../core/database';

export type NotificationKind =
  | 'activity_like'
  | 'activity_comment'
  | 'activity_save'
  | 'follow_request'
  | 'follow_accepted'
  | 'new_follower'
  | 'participant_request'
  | 'participant_accepted'
  | 'forum_reply'
  | 'import_complete';

/** Notifications that users can turn off. Requests to follow always arrive, because they need an answer. */
const CHOICES = new Map<NotificationKind, keyof Settings>([
  ['new_follower', 'pushFollowers'],
  ['activity_comment', 'pushComments'],
  ['activity_like', 'pushLikes'],
]);

interface News {
  to: number;
  /** The user who did it. Left out for news from the service itself. */
  from?: number;
  type: NotificationKind;
  /** What the other user wrote, or a text for types that need one. */
  message?: string;
  activityId?: number;
  commentId?: number;
  followId?: number;
  participantId?: number;
  forumPostId?: number;
  forumReplyId?: number;
  link?: string;
  /** Further data that this type needs. */
  metadata?: object;
}

/** Marks the notification about a request as read, once the user has answered the request. */
export const markAnswered = (
  database: Database,
  to: number,
  about: 'follow_id' | 'participant_id',
  id: number,
) => database.run(`UPDATE notifications SET is_read = 1 WHERE user_id = ? AND ${about} = ?`, to, id);

/**
 * Notifies a user, unless they did it themselves or have turned such news off. When the same thing happens
 * again, the new notification replaces the old one.
 */
export function notify(database: Database, { to, from, type, message = '', ...about }: News) {
  const choice = CHOICES.get(type);
  if (to === from || (choice && !settingsOf(database, to)[choice])) return;
  const subject = {
    user_id: to,
    actor_id: from ?? null,
    type,
    activity_id: about.activityId ?? null,
    comment_id: about.commentId ?? null,
    follow_id: about.followId ?? null,
    participant_id: about.participantId ?? null,
    forum_post_id: about.forumPostId ?? null,
    forum_reply_id: about.forumReplyId ?? null,
    link: about.link ?? null,
    metadata: about.metadata ? JSON.stringify(about.metadata) : null,
  };
  const isSame = Object.keys(subject).map((column) => `${column} IS ?`);
  database.transaction(() => {
    database.run(`DELETE FROM notifications WHERE ${isSame.join(' AND ')}`, ...Object.values(subject));
    database.insert('notifications', { ...subject, message });
  });
}
