import { describe, expect, it } from 'vitest';
import { normaliseNativeNotificationDestination, normaliseScarrowdenDestination } from './destinations';

const HOST = 'https://scarrowden.example';

describe('tapped notifications', () => {
  it.each([
    [{}, null],
    [undefined, null],
    [{ type: 'IMPORT_COMPLETE', notificationId: 42 }, '/(tabs)/account/imports?notificationId=42'],
    [{ type: 'import_complete', notificationId: '9007199254740993' }, '/(tabs)/mytrails'],
    [{ importComplete: '1', notificationId: 0 }, '/(tabs)/mytrails'],
    [{ routeCount: '2', activityId: 5 }, '/(tabs)/mytrails'],
    [{ routeCount: 1, activityId: 5 }, '/activity/5'],
    [{ conversationId: 12, messageId: '7', activityId: 5 }, '/(tabs)/messages?conversationId=12&messageId=7'],
    [{ url: '/messages?c=12&m=7' }, '/(tabs)/messages?conversationId=12&messageId=7'],
    [{ conversationId: '', url: '/forum?c=12' }, '/forum'],
    [{ url: '/forum?abc=12' }, '/forum'],
    [{ messageId: 7, screen: '/(tabs)/messages' }, '/(tabs)/messages'],
    [{ activityId: 9, commentId: 4, url: '/forum' }, '/activity/9?openComments=1&commentId=4'],
    [{ activityId: 9, type: 'activity_comment' }, '/activity/9?openComments=1'],
    [{ activityId: '09', url: '/forum' }, '/forum'],
    [{ forum: { postId: 31, replyId: 2 } }, '/forum-post/31?replyId=2'],
    [{ screen: '/(tabs)/map', notificationType: 'offline_map_complete' }, '/(tabs)/map'],
    [{ screen: '/somewhere', url: '/activity/5' }, null],
    [{ url: `${HOST}/route/open?id=77&token=a%2Bb%20c` }, '/(tabs)/route/77?token=a%2Bb%20c'],
    [{ url: 'https://www.scarrowden.example/routes/map?id=77' }, '/(tabs)/route/77'],
    [{ url: '/route/open?id=77' }, '/(tabs)/route/77'],
    [{ url: `${HOST}:8443/route/open?id=77` }, null],
    [{ url: 'https://walker@scarrowden.example/route/open?id=77' }, null],
    [{ url: 'https://elsewhere.example/route/open?id=77' }, null],
    [{ url: `${HOST}/route/open?id=0` }, null],
  ])('%j: %s', (data, route) => expect(normaliseNativeNotificationDestination(data, null)).toBe(route));

  it('open the comments when the title speaks of them', () => {
    const data = { activityId: 9, type: 'activity_like' };
    expect(normaliseNativeNotificationDestination(data, 'Ann left a Reply')).toBe(
      '/activity/9?openComments=1',
    );
    expect(normaliseNativeNotificationDestination(data, 'Ann liked it')).toBe('/activity/9');
  });
});

describe('links on the web site', () => {
  it.each([
    [
      '/community?activity=12&comments=1&comment=5',
      '/(tabs)/?activityId=12&feedFilter=following&openComments=1&commentId=5&notificationTarget=12-5',
    ],
    ['?activity=12', '/(tabs)/?activityId=12&feedFilter=following&notificationTarget=12-activity'],
    [
      '/community?activity=12&comments=1',
      '/(tabs)/?activityId=12&feedFilter=following&openComments=1&notificationTarget=12-comments',
    ],
    ['/community', '/(tabs)/'],
    ['/(tabs)/', '/(tabs)/'],
    ['/(tabs)', null],
    ['/community/profile/walker_7', '/profile/walker_7'],
    ['/profile/a.b', null],
    ['/mountain-forum/ridge-walk-in-snow-123#forum-reply-9', '/forum-post/123?replyId=9'],
    ['/mountain-forum/general', '/forum'],
    ['/mountain-forum', null],
    ['/messages?c=4&m=8&conversationId=', '/(tabs)/messages?conversationId=4&messageId=8'],
    ['/messages?m=8', '/(tabs)/messages'],
    ['/(tabs)/activity/5?openComments=1&commentId=8', '/activity/5?openComments=1&commentId=8'],
    ['activity/5', '/activity/5'],
    ['/activity/5/', null],
    ['/routes/77', '/activity/77'],
    ['/account/imports?notificationId=abc&jobId=j1', '/(tabs)/mytrails'],
    ['/account/imports?jobId=job_1', '/(tabs)/account/imports?jobId=job_1'],
    ['/account/imports?jobId=a.b', '/(tabs)/account/imports'],
    ['/account/strava', '/(tabs)/mytrails'],
    ['constructor', null],
    ['#', null],
    ['', null],
    ['//elsewhere/activity/5', null],
    [`${HOST}/activity/5`, '/activity/5'],
    [`${HOST}//elsewhere/activity/5`, null],
    ['https://elsewhere.example/activity/5', null],
    ['http://scarrowden.example/activity/5', null],
    [5, null],
  ])('%s: %s', (link, route) => expect(normaliseScarrowdenDestination(link)).toBe(route));
});
