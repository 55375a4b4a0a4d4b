import {
  activityDetailDestination,
  forumPostDestination,
  importBatchDestination,
  normaliseScarrowdenDestination,
} from './destinations';
import { isBatchImportNotification } from './presentation';
import type { AppNotification } from './record';

const ABOUT_FOLLOWING = new Set(['follow_request', 'follow_accepted', 'new_follower']);

/** The route that a notification in the list opens, or null for one that only tells something. */
export function notificationRoute(notification: AppNotification): string | null {
  const { id, type, actor, forum, follow, participant, commentId, link, url, screen } = notification;
  const activityId = notification.routeId ?? notification.activityId;
  // Others see a shared activity once they have joined it.
  if (type === 'participant_request' && (participant?.status !== 'accepted' || !activityId)) return null;
  if (isBatchImportNotification(notification)) return importBatchDestination(id);
  if (type.startsWith('forum_') && forum) return forumPostDestination(forum.postId, forum.replyId);
  if (activityId) {
    const isComment = type === 'activity_comment';
    return activityDetailDestination(activityId, isComment ? { openComments: true, commentId } : {});
  }
  const isWaiting = type === 'follow_request' && follow?.status === 'pending';
  if (ABOUT_FOLLOWING.has(type) && actor?.id && !isWaiting) return `/profile/${actor.id}`;
  return normaliseScarrowdenDestination(link || url || screen);
}
