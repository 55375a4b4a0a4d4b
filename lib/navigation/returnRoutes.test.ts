import { describe, expect, it } from 'vitest';
import {
  activityAuthReturnRoute,
  normaliseAuthReturnRoute,
  normaliseScarrowdenAppUrl,
  signInRoute,
  tabAuthReturnRoute,
} from './returnRoutes';

const SAME = 'the same route';
const TOKEN = 'transfer_token-16';

describe('routes that a sign-in may lead back to', () => {
  it.each([
    ['/(tabs)/explore', SAME],
    ['  (tabs)/explore ', '/(tabs)/explore'],
    ['https://scarrowden.example/(tabs)/explore', '/(tabs)/explore'],
    ['https://elsewhere.example/(tabs)/explore', null],
    ['//elsewhere.example/forum', null],
    ['//scarrowden.example/forum', null],
    ['/(tabs)/explore?view=list', null],
    ['/(tabs)/explore#top', null],
    ['/(tabs)/fell/../explore', null],
    ['/(tabs)/%2E%2e/(tabs)/explore', null],
    ['/(tabs)/fell/%', null],
    ['/(tabs)\\explore', null],
    ['', null],
    [undefined, null],
    [['/forum', '/(tabs)/explore'], '/forum'],

    ['/(tabs)/record', SAME],
    ['/(tabs)/record?autoStart=1', null],
    ['/record?autoStart=1', null],

    ['/activity/ab_1/edit', SAME],
    ['/activity/ab_1/photos', null],
    ['/activity/12', SAME],
    ['/activity/012', null],
    ['/activity/12?commentId=4&openComments=1', '/activity/12?openComments=1&commentId=4'],
    ['/activity/12?openComments=', null],
    ['/(tabs)/', null],
    ['/(tabs)/?activityId=5&feedFilter=following&commentId=', '/(tabs)/?activityId=5&feedFilter=following'],
    ['/(tabs)/?activityId=5&feedFilter=following&openComments=', null],
    [
      '/(tabs)/?activityId=5&activityId=6&feedFilter=following&notificationTarget=5:x',
      '/(tabs)/?activityId=5&feedFilter=following&notificationTarget=5%3Ax',
    ],

    ['/(tabs)/map', SAME],
    ['/(tabs)/map?loadActivityId=12', SAME],
    ['/(tabs)/map?pendingMapRoute=1700000000000', SAME],
    ['/(tabs)/map?region=lake-district', SAME],
    ['/(tabs)/map?region=', null],

    ['/(tabs)/account/imports?notificationId=9007199254740991', SAME],
    ['/(tabs)/account/imports?notificationId=9007199254740993', null],
    ['/(tabs)/account/imports?jobId=job_1&notificationId=', '/(tabs)/account/imports?jobId=job_1'],
    ['/(tabs)/account/imports?jobId=job_1&notificationId=2', null],

    ['/(tabs)/challenges', SAME],
    ['/(tabs)/challenges?name=Ann', null],
    ['/(tabs)/challenges?userId=7&name=Ann%20Hill', '/(tabs)/challenges?userId=7&name=Ann+Hill'],
    [`/(tabs)/challenges?userId=7&name=${'a'.repeat(101)}`, null],
    ['/(tabs)/challenges?userId=7&name=a%00b', null],

    ['/(tabs)/guides/saved', SAME],
    ['/(tabs)/guides/routes', null],
    ['/(tabs)/guides/routes/helvellyn', SAME],
    ['/(tabs)/guides/routes-in-snow', SAME],
    ['/(tabs)/guides/article?categorySlug=kit&pageSlug=boots', SAME],
    ['/(tabs)/guides/article?categorySlug=kit', null],
    ['/(tabs)/region/lakes/tarns', SAME],
    ['/(tabs)/region/lakes/tarns/deep', null],
    ['/(tabs)/classification/munro/collection', SAME],
    [`/(tabs)/fell/${'a'.repeat(129)}`, null],

    ['/(tabs)/messages', SAME],
    ['/(tabs)/messages?messageId=8', null],
    ['/(tabs)/messages?conversationId=4&messageId=8', SAME],
    ['/forum', SAME],
    ['/(tabs)/forum', null],
    ['/(tabs)/forum-post/31?replyId=2', '/forum-post/31?replyId=2'],
    ['/(tabs)/profile/walker_7', '/profile/walker_7'],
    ['/(tabs)/profile/walker_7?tab=hills', null],
    [`/(tabs)/route/77?token=${TOKEN}`, SAME],
    ['/(tabs)/route/77?token=short', null],
  ])('%j: %s', (route, expected) => {
    expect(normaliseAuthReturnRoute(route)).toBe(expected === SAME ? route : expected);
  });
});

describe("links of the app's own scheme", () => {
  it.each([
    ['scarrowdenapp://fell/ben-nevis', '/(tabs)/fell/ben-nevis'],
    ['scarrowdenapp:///fell/ben-nevis', '/(tabs)/fell/ben-nevis'],
    ['scarrowdenapp://forum', '/forum'],
    ['scarrowdenapp://activity/12', '/activity/12'],
    [`scarrowdenapp://route/77?token=${TOKEN}`, `/(tabs)/route/77?token=${TOKEN}`],
    // The address parser would turn this into an ordinary link to the forum.
    ['scarrowdenapp:///fell/../forum', null],
    ['scarrowdenapp:///fell/%2e%2e/forum', null],
    ['scarrowdenapp://record?autoStart=1', null],
    ['scarrowdenapp://forum#top', null],
    ['scarrowdenapp://forum:80', null],
    ['scarrowdenapp://walker@forum', null],
    ['scarrowdenapp://walker:secret@forum', null],
    ['scarrowdenapp://auth/google?code=abc', null],
    ['scarrowdenapp://', null],
    ['https://scarrowden.example/forum', null],
    ['  ', null],
    [null, null],
  ])('%s: %s', (link, route) => expect(normaliseScarrowdenAppUrl(link)).toBe(route));
});

describe('the way back to the open tab screen', () => {
  it.each([
    ['/', {}, null],
    [
      '/',
      { activityId: '5', feedFilter: 'following', scroll: '3' },
      '/(tabs)/?activityId=5&feedFilter=following',
    ],
    ['/notifications', {}, '/(tabs)/notifications'],
    ['/settings', { section: 'privacy' }, '/(tabs)/settings'],
    ['/fell/ben-nevis', { slug: 'ben-nevis' }, '/(tabs)/fell/ben-nevis'],
    ['/nowhere', {}, null],
    ['/map', {}, '/(tabs)/map'],
    ['/map', { loadActivityId: ['12', '13'], region: 'lakes' }, '/(tabs)/map?loadActivityId=12'],
    ['/map', { loadActivityId: 'no slug', region: 'lakes' }, null],
    ['/map', { transferRouteId: '77', transferToken: TOKEN }, `/(tabs)/route/77?token=${TOKEN}`],
    ['/map', { region: ' lakes ' }, '/(tabs)/map?region=lakes'],
    ['/forum-post/31', { id: '31', replyId: '2' }, '/forum-post/31?replyId=2'],
    ['/profile/walker_7', { id: 'walker_7' }, '/profile/walker_7'],
    ['/challenges', { name: 'Ann' }, '/(tabs)/challenges'],
    ['/challenges', { userId: '7', name: 'Ann Hill' }, '/(tabs)/challenges?userId=7&name=Ann+Hill'],
  ])('%s with %o: %s', (path, params, route) => expect(tabAuthReturnRoute(path, params)).toBe(route));
});

it('leads back to the editor of an activity with a plain id only', () => {
  expect(activityAuthReturnRoute(' 12 ', 'edit')).toBe('/activity/12/edit');
  expect(activityAuthReturnRoute('12/../3', 'edit')).toBeNull();
});

it('keeps a return route whole inside the address of the sign-in screen', () => {
  const route = '/activity/12?openComments=1&commentId=4';
  expect(new URL(signInRoute(route), 'https://a.example').searchParams.get('returnTo')).toBe(route);
  expect(signInRoute(null)).toBe('/login');
});
