import { expect, test } from 'vitest';
import { createTestService } from '../testing';

const START = Date.parse('2026-05-09T08:30:00Z');

async function savedWalk(isPrivate = false) {
  const service = createTestService();
  // The demonstration account has a verified email address. Without one, nobody else sees a user's walks.
  const [owner, friend] = [await service.signIn(), await service.signUp('Ewan')];
  const mapPoints = [0, 1, 2].map((at) => ({
    lat: 54.5 + at / 50,
    lng: -3.1,
    ele: 200,
    time: START + at * 6e5,
  }));
  const body = {
    name: 'Ridge',
    generateName: false,
    matchedFells: [],
    activityType: 'hiking',
    durationSecs: 1200,
    distanceMetres: 4400,
    ascentMetres: 0,
    descentMetres: 0,
    isPrivate,
    mapPoints,
  };
  const { id } = (await service.send('POST', '/activity/save', { ...owner, body })).body;
  return { ...service, owner, friend, path: `/activity/${id}` };
}

test('a like turns around each time, and only the viewer’s own', async () => {
  const { send, owner, friend, path } = await savedWalk();
  await send('POST', `${path}/like`, owner);
  await send('POST', `${path}/like`, friend);
  expect((await send('GET', path, friend)).body).toMatchObject({ isLiked: true, likeCount: 2 });
  await send('POST', `${path}/like`, friend);
  expect((await send('GET', path, friend)).body).toMatchObject({ isLiked: false, likeCount: 1 });
});

test('a private walk can be neither liked, commented nor changed by others', async () => {
  const { send, friend, path } = await savedWalk(true);
  for (const [method, rest, body] of [
    ['POST', '/like', {}],
    ['GET', '/likers', undefined],
    ['GET', '/comments', undefined],
    ['POST', '/comments', { body: 'Hello' }],
    ['PATCH', '', { name: 'Mine' }],
    ['DELETE', '', undefined],
  ] as const) {
    expect([method, rest, (await send(method, path + rest, { ...friend, body })).status]).toEqual([
      method,
      rest,
      404,
    ]);
  }
});

test('a comment whose text arrives late is refused if the walk has become private meanwhile', async () => {
  const { app, send, owner, friend, path } = await savedWalk();
  const words = JSON.stringify({ body: 'Hello' });
  const line = new TransformStream<Uint8Array, Uint8Array>();
  const answer = app.request(`/api/mobile${path}/comments`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${friend.token}`, 'Content-Length': String(words.length) },
    body: line.readable,
    ...{ duplex: 'half' },
  });
  await send('PATCH', path, { ...owner, body: { isPrivate: true } });
  await new Response(words).body!.pipeTo(line.writable);
  expect((await answer).status).toBe(404);
});

test('a comment sent twice is one, an answer to an answer stands beside it, and only its author removes it', async () => {
  const { send, owner, friend, path } = await savedWalk();
  const comments = `${path}/comments`;
  const headers = { 'Idempotency-Key': 'c1' };
  const first = await send('POST', comments, { ...owner, headers, body: { body: ' Windy up there ' } });
  const again = await send('POST', comments, { ...owner, headers, body: { body: 'Windy up there' } });
  expect(again.body).toEqual(first.body);
  const reply = await send('POST', comments, {
    ...owner,
    body: { body: 'And cold', parentId: first.body.id },
  });
  await send('POST', comments, { ...owner, body: { body: 'Very', parentId: reply.body.id } });
  await send('PATCH', comments, { ...friend, body: { commentId: reply.body.id } });
  const { body } = await send('GET', comments, friend);
  expect(body.comments).toMatchObject([
    {
      body: 'Windy up there',
      replies: [{ body: 'And cold', likeCount: 1, isLiked: true }, { body: 'Very' }],
    },
  ]);
  expect((await send('DELETE', `${comments}?commentId=${first.body.id}`, friend)).status).toBe(403);
  await send('DELETE', `${comments}?commentId=${first.body.id}`, owner);
  expect((await send('GET', comments, friend)).body.comments).toEqual([]);
});

test('a change of an older version is refused, a change of the newest counts', async () => {
  const { send, owner, friend, path } = await savedWalk();
  const { updatedAt } = (await send('GET', path, owner)).body;
  const change = (expectedUpdatedAt: string, name: string) =>
    send('PATCH', path, { ...owner, body: { name, expectedUpdatedAt } });
  const { body } = await change(updatedAt, 'Long ridge');
  expect(await change(updatedAt, 'Short ridge')).toMatchObject({ status: 409 });
  expect((await change(body.updatedAt, 'Sharp ridge')).status).toBe(200);
  expect((await send('GET', path, friend)).body.name).toBe('Sharp ridge');
  expect((await send('PATCH', path, { ...friend, body: { name: 'Mine' } })).status).toBe(403);
  await send('DELETE', path, owner);
  expect((await send('GET', path, owner)).status).toBe(404);
});

test('whom the owner has blocked is gone from the walk for everybody; an answer to them stands alone', async () => {
  const { send, signUp, owner, friend, path } = await savedWalk();
  const other = await signUp('Sorcha');
  const say = async (who: typeof owner, body: object) =>
    (await send('POST', `${path}/comments`, { ...who, body })).body.id;
  const parentId = await say(friend, { body: 'You again' });
  await say(other, { body: 'Be kind', parentId });
  await send('POST', `${path}/like`, friend);
  await send('POST', '/account/blocks', { ...owner, body: { targetUserId: friend.user.id } });
  for (const viewer of [owner, other, {}]) {
    expect((await send('GET', `${path}/likers`, viewer)).body.likers).toEqual([]);
    const { comments } = (await send('GET', `${path}/comments`, viewer)).body;
    expect(comments).toMatchObject([{ body: 'Be kind', replies: [] }]);
    expect((await send('GET', path, viewer)).body.commentCount).toBe(1);
  }
});
