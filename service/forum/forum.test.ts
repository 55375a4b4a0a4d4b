import { expect, test } from 'vitest';
import { createTestService } from '../testing';

type Person = { token: string; user: { id: number } };

async function world() {
  const { send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const ask = (who: Person | null, method: string, path: string, body?: unknown, headers = {}) =>
    send(method, path, { token: who?.token, body, headers });
  const write = async (who: Person, more: object = {}, headers = {}) =>
    (
      await ask(
        who,
        'POST',
        '/forum/posts',
        { title: 'Sharp Edge in June', bodyText: 'Dry?', ...more },
        headers,
      )
    ).body.id;
  const reply = async (who: Person, postId: number, content: string, parentId?: number) =>
    (await ask(who, 'POST', `/forum/posts/${postId}/replies`, { content, parentId })).body.id;
  const titles = async (who: Person | null, query: string) => {
    const { posts } = (await ask(who, 'GET', `/forum/posts?${query}`)).body;
    return (posts as { title: string }[]).map(({ title }) => title);
  };
  return { isla, ewan, ask, write, reply, titles };
}

test('posts are found by topic, word, author and bookmark, and a post sent again is one', async () => {
  const { isla, ewan, ask, write, titles } = await world();
  const key = { 'Idempotency-Key': 'a' };
  const id = await write(isla, { topics: ['safety', 'nonsense'] }, key);
  expect(await write(isla, { topics: ['safety'] }, key)).toBe(id);
  await write(isla, { title: 'Lost glove, Blencathra' });
  expect(await titles(isla, 'myPosts=1')).toEqual(['Lost glove, Blencathra', 'Sharp Edge in June']);
  expect(await titles(isla, 'myPosts=1&topic=safety')).toEqual(['Sharp Edge in June']);
  expect(await titles(null, 'search=blencathra+')).toEqual(['Lost glove, Blencathra']);
  expect((await ask(ewan, 'POST', `/forum/posts/${id}/bookmark`, { bookmarked: true })).body).toEqual({
    bookmarked: true,
  });
  expect((await ask(ewan, 'POST', `/forum/posts/${id}/like`)).body).toEqual({ liked: true, likeCount: 1 });
  expect((await ask(ewan, 'GET', '/forum/posts?bookmarked=1')).body.posts).toMatchObject([
    {
      id,
      likeCount: 1,
      isLiked: true,
      isBookmarked: true,
      isHelpful: false,
      tags: [{ tag: { name: 'Safety' } }],
    },
  ]);
});

test('an answered comment keeps its place when it goes, or when a block hides it', async () => {
  const { isla, ewan, ask, write, reply } = await world();
  const id = await write(isla);
  const first = await reply(ewan, id, 'It was last week.');
  await reply(isla, id, 'Thank you!', first);
  const alone = await reply(ewan, id, 'Take a rope.');
  const tree = async (who: Person | null) => {
    const { replies } = (await ask(who, 'GET', `/forum/posts/${id}`)).body.post;
    return (replies as { body: string; children: { body: string }[] }[]).map(({ body, children }) => [
      body,
      ...children.map((child) => child.body),
    ]);
  };
  expect(await tree(null)).toEqual([['It was last week.', 'Thank you!'], ['Take a rope.']]);
  const { notifications } = (await ask(isla, 'GET', '/notifications')).body;
  expect(notifications).toHaveLength(2);
  expect(notifications).toContainEqual(expect.objectContaining({ forum: { postId: id, replyId: alone } }));

  expect((await ask(isla, 'DELETE', `/forum/replies/${first}`)).status).toBe(403);
  await ask(ewan, 'DELETE', `/forum/replies/${alone}`);
  await ask(isla, 'POST', '/account/blocks', { targetUserId: ewan.user.id });
  expect(await tree(isla)).toEqual([['This comment is no longer here.', 'Thank you!']]);
  expect((await ask(ewan, 'GET', `/forum/posts/${id}`)).status).toBe(404);
  // A closed account shows without a name, but not to those whom a block separates from it.
  const [password, confirm] = ['over the hills', 'DELETE MY ACCOUNT'];
  await ask(isla, 'DELETE', '/account/delete', { password, confirm });
  expect((await ask(null, 'GET', `/forum/posts/${id}`)).body.post.user.name).toBe('Former member');
  expect((await ask(ewan, 'GET', `/forum/posts/${id}`)).status).toBe(404);
  expect((await ask(ewan, 'GET', '/forum/posts')).body.posts).toEqual([]);
});

test('a text has the same limits when it is edited', async () => {
  const { isla, ask, write, reply } = await world();
  const id = await write(isla);
  const comment = await reply(isla, id, 'Bring a rope.');
  const edit = async (path: string, body: object) => (await ask(isla, 'PATCH', path, body)).status;
  expect(await edit(`/forum/posts/${id}`, { title: 'x'.repeat(161), body: 'Dry?' })).toBe(400);
  expect(await edit(`/forum/replies/${comment}`, { body: ' ' })).toBe(400);
  await edit(`/forum/replies/${comment}`, { body: 'x'.repeat(20_000) });
  const [{ body }] = (await ask(isla, 'GET', `/forum/posts/${id}`)).body.post.replies;
  expect(body).toHaveLength(10_000);
});

test('a member who leaves takes neither their words along nor the answers of others, only their name', async () => {
  const { isla, ewan, ask, write, reply } = await world();
  const id = await write(isla);
  await reply(ewan, id, 'It was last week.');
  await reply(isla, id, 'Thank you!');
  const told = async () => {
    const [post] = (await ask(ewan, 'GET', '/forum/posts')).body.posts;
    const { user, replies } = (await ask(ewan, 'GET', `/forum/posts/${id}`)).body.post;
    return [
      post.replyCount,
      user.name,
      ...replies.map((each: typeof post) => `${each.user.name}: ${each.body}`),
    ];
  };
  const before = await told();
  expect(before).toEqual([2, 'Isla', 'Ewan: It was last week.', 'Isla: Thank you!']);
  const [password, confirm] = ['over the hills', 'DELETE MY ACCOUNT'];
  await ask(isla, 'DELETE', '/account/delete', { password, confirm });
  expect(await told()).toEqual([2, 'Former member', 'Ewan: It was last week.', 'Former member: Thank you!']);
  await ask(null, 'POST', '/login', { email: 'isla@scarrowden.example', password });
  expect(await told()).toEqual(before);
});

test('only files that the service keeps can be attached', async () => {
  const { isla, ask } = await world();
  const attachments = [{ url: 'https://elsewhere.example/sign-in', type: 'gpx', name: 'route.gpx' }];
  const body = { title: 'A route', bodyText: 'Here', attachments };
  expect((await ask(isla, 'POST', '/forum/posts', body)).status).toBe(400);
  const form = new FormData();
  form.append('file', new File(['<?xml version="1.0"?><gpx version="1.1"></gpx>'], 'Kentmere%20round.gpx'));
  const { attachment } = (await ask(isla, 'POST', '/api/forum/upload', form)).body;
  expect(attachment).toMatchObject({ type: 'gpx', name: 'Kentmere round.gpx' });
  const longer = { ...attachment, url: `${attachment.url}?${'x'.repeat(1000)}` };
  expect((await ask(isla, 'POST', '/forum/posts', { ...body, attachments: [longer] })).status).toBe(400);
  expect((await ask(isla, 'POST', '/forum/posts', { ...body, attachments: [attachment] })).status).toBe(201);
});
