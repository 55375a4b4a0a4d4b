import { expect, test } from 'vitest';
import { changeSettings } from '../accounts/settings';
import { createTestService } from '../testing';

async function isla() {
  const service = createTestService();
  const [walker, fan] = [await service.signUp('Isla'), await service.signUp('Ewan')];
  const as = (who: typeof walker) => (method: string, path: string, body?: object) =>
    service.send(method, path, { ...who, body });
  return { ...service, walker, fan, asIsla: as(walker), asEwan: as(fan) };
}

test('whoever keeps a private profile is asked first, and shows nothing until they have said yes', async () => {
  const { app, walker, asIsla, asEwan } = await isla();
  // Isla has turned off news about followers, but a request to follow still reaches her.
  changeSettings(app.database, walker.user.id, { isPrivate: true, pushFollowers: false });
  const path = `/users/${walker.user.id}`;
  const follow = { targetUserId: String(walker.user.id) };

  expect((await asEwan('POST', '/follow', follow)).body).toEqual({ status: 'pending', followerCount: 0 });
  expect((await asEwan('GET', path)).body).toMatchObject({ followStatus: 'pending', canViewContent: false });

  const [request] = (await asIsla('GET', '/notifications')).body.notifications;
  expect(request).toMatchObject({ type: 'follow_request', follow: { status: 'pending' } });
  const answer = { followId: request.follow.id, action: 'accept' };
  // Only the user who got the request can answer it.
  expect((await asEwan('PATCH', '/account/follow-action', answer)).status).toBe(404);
  expect((await asIsla('PATCH', '/account/follow-action', answer)).status).toBe(200);

  expect((await asIsla('GET', '/notifications')).body.notifications[0].follow.status).toBe('accepted');
  expect((await asEwan('GET', '/notifications')).body.notifications[0].type).toBe('follow_accepted');
  expect((await asEwan('GET', path)).body).toMatchObject({ followStatus: 'accepted', canViewContent: true });
  expect((await asEwan('DELETE', '/follow', follow)).body).toEqual({ status: null, followerCount: 0 });
});

test('the feed has the walks of those whom one follows, and loses them with a block', async () => {
  const { signIn, send, app, walker, asIsla } = await isla();
  const demo = await signIn();
  const feed = async () => (await asIsla('GET', '/feed/following')).body.posts.length;
  expect(await feed()).toBe(0);
  await asIsla('POST', '/follow', { targetUserId: demo.user.id });
  expect(await feed()).toBe(1);
  expect((await send('GET', '/notifications', demo)).body.notifications[0]).toMatchObject({
    type: 'new_follower',
    actor: { name: 'Isla' },
  });
  const [{ id }] = (await asIsla('GET', '/feed/following')).body.posts;
  for (let turn = 0; turn < 3; turn++) await asIsla('POST', `/activity/${id}/like`);
  const news = (await send('GET', '/notifications', demo)).body.notifications;
  expect(news.map(({ type }: { type: string }) => type).slice(0, 2)).toEqual([
    'activity_like',
    'new_follower',
  ]);
  changeSettings(app.database, demo.user.id, { pushLikes: false });
  for (let turn = 0; turn < 2; turn++) await asIsla('POST', `/activity/${id}/like`);
  expect((await send('GET', '/notifications', demo)).body.notifications).toEqual(news);

  await send('POST', '/account/blocks', { ...demo, body: { targetUserId: String(walker.user.id) } });
  expect(await feed()).toBe(0);
  expect((await asIsla('GET', `/users/${demo.user.id}`)).status).toBe(404);
  expect(app.database.all('SELECT * FROM follows')).toEqual([]);
});
