import { expect, test } from 'vitest';
import { getNotificationPresentation, notificationRoute } from './presentation';
import { normaliseNotifications } from './record';

const one = (entry: object) => normaliseNotifications([{ id: 1, ...entry }])[0]!;
const FAN = { actor: { id: 8, name: 'Fell Fan' } };

test.each([
  [{ type: 'import_complete' }, 'Import complete', 'Your activities are ready to review'],
  [
    { type: 'activity_complete', message: '3 activities from your Strava import are ready' },
    'Import complete',
    '3 activities from your Strava import are ready',
  ],
  [
    { type: 'activity_complete', message: '1 activity are ready to review' },
    'Activity ready',
    '1 activity is ready to review',
  ],
  [{ type: 'activity_complete', message: '1 activity imported' }, 'Activity ready', '1 activity imported'],
  [{ ...FAN, type: 'forum_reply', message: 'Fell Fan replied to you' }, 'Fell Fan', 'replied to you'],
  [
    { ...FAN, type: 'activity_comment', message: 'Great day out', activityName: 'Helvellyn loop' },
    'Fell Fan',
    'Great day out on “Helvellyn loop”',
  ],
  [{ ...FAN, type: 'activity_comment' }, 'Fell Fan', 'commented on your activity'],
  [{ type: 'activity_like' }, 'Someone', 'liked your activity'],
  [{ ...FAN, type: 'badge_awarded', message: 'badge_awarded' }, 'Fell Fan', 'badge_awarded'],
  [{ type: 'forum-reply' }, 'Someone', 'notification'],
])('%j reads: %s %s', (entry, name, action) => {
  expect(getNotificationPresentation(one(entry))).toMatchObject({ name, action });
});

test.each([
  ['a like', { type: 'activity_like', activityId: 9 }, '/activity/9'],
  [
    'a comment',
    { type: 'activity_comment', activityId: 9, commentId: 4 },
    '/activity/9?openComments=1&commentId=4',
  ],
  [
    'a forum reply with a link',
    { type: 'forum_reply', forum: { postId: 3, replyId: 5 }, link: '/activity/9' },
    '/forum-post/3?replyId=5',
  ],
  ['an open request', { ...FAN, type: 'follow_request', follow: { id: 2, status: 'pending' } }, null],
  [
    'an answered request',
    { ...FAN, type: 'follow_request', follow: { id: 2, status: 'accepted' } },
    '/profile/8',
  ],
  [
    'an open invitation',
    { type: 'participant_request', activityId: 9, participant: { id: 2, status: 'pending' } },
    null,
  ],
  [
    'an accepted invitation',
    { type: 'participant_request', activityId: 9, participant: { id: 2, status: 'accepted' } },
    '/activity/9',
  ],
  ['an import', { type: 'import_complete' }, '/(tabs)/account/imports?notificationId=1'],
  ['a link elsewhere', { type: 'news', link: 'https://elsewhere.example/activity/9' }, null],
])('%s leads to its place', (_, entry, route) => expect(notificationRoute(one(entry))).toBe(route));

test('entries without a usable id are left out, and odd members take their defaults', () => {
  const list = [{ id: '7', type: 'Activity_Like' }, { id: 0 }, { id: 1.5 }, 'x', { id: 'abc' }, {}];
  expect(normaliseNotifications(list)).toMatchObject([{ id: 7, type: 'activity_like' }]);
  expect(normaliseNotifications([{ id: 0 }, { id: 2 }], 1)).toEqual([]);
  const entry = {
    createdAt: 'soon',
    isRead: 'true',
    follow: { id: 1, status: 'PENDING' },
    forum: { replyId: 3 },
  };
  expect(one(entry)).toMatchObject({
    createdAt: '1970-01-01T00:00:00.000Z',
    isRead: false,
    follow: { id: 1, status: null },
    forum: null,
  });
});
