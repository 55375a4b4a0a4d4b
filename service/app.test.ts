import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { startService } from './server';
import { createTestService } from './testing';

test('unread counts cover all pages, and a page says whether another follows', async () => {
  const { send, signIn, signUp } = createTestService();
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
    const { send, signIn } = createTestService();
    expect((await send('GET', `/notifications?${query}`, await signIn())).status).toBe(400);
  },
);

test.each([
  ['what is no JSON', '/api/mobile/login', { body: '<html>' }, 400],
  [
    'a form in pieces',
    '/reset-password',
    { body: 'x', headers: { 'Content-Type': 'multipart/form-data' } },
    400,
  ],
  ['more than any file', '/api/mobile/login', { body: new Uint8Array(2 ** 26) }, 413],
  ['an address of nothing', '/api/nothing', {}, 404],
])('%s is refused', async (_, path, request, status) => {
  const { app } = createTestService();
  expect((await app.request(path, { method: 'POST', ...request })).status).toBe(status);
});

test('contrived input is refused like any other', async () => {
  const { app, signIn } = createTestService();
  const body = '{"code":{"toString":1},"code_verifier":{"toString":1}}';
  const google = await app.request('/api/mobile/auth/google/exchange', { method: 'POST', body });
  expect(google.status).toBe(400);
  const { token } = await signIn();
  const reply = await app.request('/api/mobile/recording-diagnostics', {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: `{"action":"start","payload":{"a":${'['.repeat(100_000)}${']'.repeat(100_000)}}}`,
  });
  expect(reply.status).toBe(400);
});

test('an endpoint can be made to fail, and mended again', async () => {
  const { send } = createTestService();
  const path = '/api/mobile/auth/capabilities';
  const fault = (body: object) => send('POST', '/api/practice/faults', { body });
  await fault({ path: '/api/mobile/auth/*', status: 503 });
  expect((await send('GET', path)).status).toBe(503);
  await fault({ path: '/api/mobile/auth/*' });
  expect((await send('GET', path)).status).toBe(200);
});

test('an answer can be lost after the work was done, and no other page may ask for that', async () => {
  const { origin, database, close } = await startService({ port: 0, smallDemonstration: true });
  const post = (path: string, body: object, headers = {}) =>
    fetch(origin + path, { method: 'POST', body: JSON.stringify(body), headers });
  const lost = { path: '/api/mobile/register', lost: true };
  const isla = { name: 'Isla', email: 'isla@scarrowden.example', password: 'over the hills' };
  const known = () => database.all('SELECT id FROM users WHERE name = ?', isla.name).length;
  expect((await post('/api/practice/faults', lost, { Origin: 'http://elsewhere.example' })).status).toBe(403);
  expect((await post('/api/practice/faults', lost, { Origin: origin })).status).toBe(200);
  await expect(post('/api/mobile/register', isla)).rejects.toThrow();
  expect(known()).toBe(1);
  await close();
});

test('the built app is served, and no file beside its folder', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-pages-'));
  const webFolder = join(folder, 'web');
  mkdirSync(webFolder);
  writeFileSync(join(webFolder, 'index.html'), 'the app');
  writeFileSync(join(webFolder, 'data.json'), 'its data');
  writeFileSync(join(folder, 'secret.json'), 'a secret');
  const { app } = createTestService({ webFolder });
  const get = async (path: string) => (await app.request(path)).text();
  expect(await get('/data.json')).toBe('its data');
  const getPacked = async () => {
    const reply = await app.request('/data.json', { headers: { 'Accept-Encoding': 'gzip' } });
    return gunzipSync(await reply.arrayBuffer()).toString();
  };
  expect(await getPacked()).toBe('its data');
  writeFileSync(join(webFolder, 'data.json'), 'new data');
  expect(await getPacked()).toBe('new data');
  expect(await get('/fell/helvellyn')).toBe('the app');
  expect(await get('/..%2fsecret.json')).toBe('Not found');
  expect(await get('/fell%2f..%2f..%2fsecret.json')).toBe('Not found');
  rmSync(folder, { recursive: true });
});
