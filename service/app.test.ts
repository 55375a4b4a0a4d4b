import { expect, test } from 'vitest';
import { client } from './testing';

test('unread counts cover all pages, and a page says whether another follows', async () => {
  const { send, signIn, signUp } = client();
  const walker = await signIn();
  const notifications = (await send('GET', '/notifications?limit=1', walker)).body;
  expect(notifications).toMatchObject({
    notifications: [{ type: 'activity_like', isRead: false, actor: { name: 'Moira Strachan' } }],
    unreadCount: 2,
    pagination: { hasMore: true, nextPage: 2 },
  });
  const last = (await send('GET', '/notifications?limit=1&page=3', walker)).body;
  expect(last.pagination).toEqual({ page: 3, hasMore: false, nextPage: null });

  const messages = (await send('GET', '/messages?limit=2&includeCounts=1', walker)).body;
  expect(messages.unreadCountTotal).toBe(3);
  expect(messages.conversations.map((each: { unreadCount: number }) => each.unreadCount)).toEqual([2, 1]);
  expect(messages.conversations[0].otherParticipants).toMatchObject([{ name: 'Moira Strachan' }]);

  const newcomer = await signUp('Isla');
  expect((await send('GET', '/notifications', newcomer)).body).toMatchObject({
    notifications: [],
    unreadCount: 0,
  });
  expect((await send('GET', '/messages?includeCounts=1', newcomer)).body.unreadCountTotal).toBe(0);
});

test.each(['page=0', 'page=x', 'limit=-1', 'limit=101', 'limit=2.5'])(
  'a list refuses "%s"',
  async (query) => {
    const { send, signIn } = client();
    expect((await send('GET', `/notifications?${query}`, await signIn())).status).toBe(400);
  },
);

test('a test can make the service fail, and leave the rest as it is', async () => {
  const { send, signIn } = client({
    intercept: (request) =>
      request.url.includes('/notifications') ? new Response('{"error":"No."}', { status: 500 }) : undefined,
  });
  const walker = await signIn();
  expect((await send('GET', '/notifications', walker)).status).toBe(500);
  expect((await send('GET', '/messages', walker)).status).toBe(200);
});

test('what cannot be read is refused, and what does not exist is not found', async () => {
  const { app, send } = client();
  expect((await app.request('/api/mobile/login', { method: 'POST', body: '<html>' })).status).toBe(400);
  expect((await send('GET', '/api/nothing')).status).toBe(404);
});
