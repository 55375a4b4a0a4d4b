import { expect, test } from 'vitest';
import { createTestService } from '../testing';

type Person = { token: string; user: { id: number } };

async function world() {
  const { app, send, signIn, signUp } = createTestService();
  const [isla, ewan, mairi] = [await signUp('Isla'), await signUp('Ewan'), await signUp('Mairi')];
  const ask = async (who: Person, method: string, path: string, body?: unknown, headers = {}) =>
    send(method, path, { token: who.token, body, headers });
  const inbox = async (who: Person) => (await ask(who, 'GET', '/messages?includeCounts=1')).body;
  const texts = async (who: Person, id: number, query = '') => {
    const { body } = await ask(who, 'GET', `/messages/${id}${query}`);
    return (body.messages as { content: string }[]).map(({ content }) => content);
  };
  const start = async (from: Person, to: Person): Promise<number> =>
    (await ask(from, 'POST', '/messages', { targetUserId: String(to.user.id) })).body.conversationId;
  return { app, signIn, isla, ewan, mairi, ask, inbox, texts, start };
}

test('a stranger asks first, and each side hears of what is new to it', async () => {
  const { app, isla, ewan, ask, inbox, texts, start } = await world();
  const id = await start(isla, ewan);
  expect((await inbox(ewan)).conversations).toEqual([]);
  // An empty conversation counts as started by the user who opened it last.
  expect(await start(ewan, isla)).toBe(id);
  expect((await inbox(ewan)).conversations).toMatchObject([{ id, isRequest: false }]);
  expect(await start(isla, ewan)).toBe(id);
  await ask(isla, 'POST', `/messages/${id}`, { content: 'Is the bridge open?' });
  expect(await inbox(ewan)).toMatchObject({
    unreadCountTotal: 1,
    conversations: [{ id, isRequest: true, otherParticipants: [{ name: 'Isla' }] }],
  });
  expect((await ask(ewan, 'POST', `/messages/${id}`, { content: 'Yes' })).status).toBe(403);
  await ask(ewan, 'PATCH', `/messages/${id}`, { action: 'accept' });
  await ask(ewan, 'POST', `/messages/${id}`, { content: 'Yes' });
  expect(await texts(ewan, id)).toEqual(['Is the bridge open?', 'Yes']);
  expect([(await inbox(ewan)).unreadCountTotal, (await inbox(isla)).unreadCountTotal]).toEqual([0, 1]);
  // Whoever closes their account takes the conversation along, so nothing in it may count as unread.
  app.database.update('users', ewan.user.id, { closed_at: 1 });
  expect(await inbox(isla)).toMatchObject({ unreadCountTotal: 0, conversations: [] });
  app.database.update('users', ewan.user.id, { closed_at: null });

  await ask(isla, 'POST', '/account/blocks', { targetUserId: ewan.user.id });
  expect([(await inbox(isla)).conversations, (await inbox(ewan)).conversations]).toEqual([[], []]);
  expect((await ask(ewan, 'GET', `/messages/${id}`)).status).toBe(404);
});

test('a message that is sent again with the same key stands there once', async () => {
  const { isla, ewan, ask, texts, start } = await world();
  const id = await start(isla, ewan);
  const send = (content: string, key: string) =>
    ask(isla, 'POST', `/messages/${id}`, { content }, { 'Idempotency-Key': key });
  await send('At nine?', 'a');
  await send('At nine?', 'a');
  await send('At ten?', 'b');
  expect(await texts(isla, id)).toEqual(['At nine?', 'At ten?']);
  const foreign = { mediaUrl: 'https://elsewhere.example/track.png', mediaType: 'image' };
  expect((await ask(isla, 'POST', `/messages/${id}`, foreign)).status).toBe(400);
});

test('history comes in pages that join, around a message too', async () => {
  const { isla, ewan, ask, texts, start } = await world();
  const id = await start(isla, ewan);
  for (let n = 1; n <= 120; n++) await ask(isla, 'POST', `/messages/${id}`, { content: String(n) });
  const { messages, pagination } = (await ask(isla, 'GET', `/messages/${id}`)).body;
  expect([messages[0].content, messages.at(-1).content, pagination.hasMoreBefore]).toEqual([
    '71',
    '120',
    true,
  ]);
  const older = await texts(isla, id, `?beforeMessageId=${pagination.nextBeforeMessageId}&limit=100`);
  expect([older[0], older.at(-1)]).toEqual(['1', '70']);
  const target = messages[0].id - 20;
  const around = await texts(isla, id, `?messageId=${target}`);
  expect([around[0], around[25], around.at(-1)]).toEqual(['26', '51', '75']);
  expect((await ask(isla, 'GET', `/messages/${id}?messageId=999999`)).status).toBe(404);
});

test('a group is its admins’ to change, and never without one', async () => {
  const { isla, ewan, mairi, ask, inbox } = await world();
  const memberIds = [ewan, mairi].map(({ user }) => String(user.id));
  const make = () =>
    ask(isla, 'POST', '/messages/groups', { name: 'Mournes', memberIds }, { 'Idempotency-Key': 'one' });
  const { conversationId: id } = (await make()).body;
  expect((await make()).body.conversationId).toBe(id);
  expect((await inbox(mairi)).conversations).toMatchObject([{ id, name: 'Mournes', lastMessage: null }]);
  expect((await ask(ewan, 'PATCH', `/messages/${id}/group`, { name: 'Mine' })).status).toBe(403);
  expect((await ask(ewan, 'DELETE', `/messages/${id}/members`, { userId: isla.user.id })).status).toBe(403);
  expect((await ask(isla, 'DELETE', `/messages/${id}/members`, { userId: mairi.user.id })).status).toBe(200);
  expect((await ask(mairi, 'GET', `/messages/${id}`)).status).toBe(404);
  await ask(isla, 'DELETE', `/messages/${id}/members`, {});
  expect((await ask(ewan, 'GET', `/messages/${id}/members`)).body).toMatchObject({
    members: [{ name: 'Ewan', isAdmin: true, isCreator: false }],
    currentUserIsAdmin: true,
  });
  await ask(ewan, 'POST', `/messages/${id}/members`, { userId: isla.user.id });
  const promotion = { targetUserId: isla.user.id, isAdmin: true };
  expect((await ask(ewan, 'PATCH', `/messages/${id}/group`, promotion)).status).toBe(200);
  expect((await ask(ewan, 'DELETE', `/messages/${id}/members`, { userId: isla.user.id })).status).toBe(200);
});

test('a private walk opens for whom its owner sent it to, and for nobody else', async () => {
  const { app, signIn, ewan, mairi, ask, start } = await world();
  const rowan = await signIn();
  const { id: activityId } = app.database.first<{ id: number }>(
    'SELECT id FROM activities WHERE is_private',
  )!;
  const id = await start(rowan, ewan);
  await ask(rowan, 'POST', `/messages/${id}`, { content: null, sharedRouteId: activityId });
  const [message] = (await ask(ewan, 'GET', `/messages/${id}`)).body.messages;
  expect(message.sharedRoute).toMatchObject({ id: activityId, completed: true });
  expect((await ask(ewan, 'GET', `/activity/${activityId}`)).status).toBe(200);
  expect((await ask(mairi, 'GET', `/activity/${activityId}`)).status).toBe(404);
  app.database.update('activities', activityId, { deleted_at: 'now' });
  expect((await ask(ewan, 'GET', `/messages/${id}`)).body.messages[0].sharedRouteUnavailable).toBe(true);
});
