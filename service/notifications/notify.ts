import { type Settings, settingsOf } from '../accounts/settings';
import type { Database } from '../core/database';

export type NewsKind =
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

/** News that a walker can do without. A request to follow isn't one: it waits for an answer. */
const CHOICES = new Map<NewsKind, keyof Settings>([
  ['new_follower', 'pushFollowers'],
  ['activity_comment', 'pushComments'],
  ['activity_like', 'pushLikes'],
]);

interface News {
  to: number;
  /** Who did it; nobody for news of the service itself. */
  from?: number;
  type: NewsKind;
  /** What somebody wrote, or a sentence where the type says too little. */
  message?: string;
  activityId?: number;
  commentId?: number;
  followId?: number;
  participantId?: number;
  forumPostId?: number;
  forumReplyId?: number;
  link?: string;
  /** What news of its kind needs besides. */
  metadata?: object;
}

/** Whoever has answered a question has read it. */
export const markAnswered = (
  database: Database,
  to: number,
  about: 'follow_id' | 'participant_id',
  id: number,
) => database.run(`UPDATE notifications SET is_read = 1 WHERE user_id = ? AND ${about} = ?`, to, id);

/** Tells somebody what has happened, unless they did it themselves or don't want to hear of it. The same thing done again is told once. */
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
