import { expect, test } from 'vitest';
import { DEMONSTRATION_ACCOUNT } from '../demonstration/content';
import { createTestService } from '../testing';

const { email, password } = DEMONSTRATION_ACCOUNT;
const NEW_PASSWORD = 'over the hills';

test('settings are changed one section at a time, and nothing else passes for one', async () => {
  const { send, signIn } = createTestService();
  const walker = await signIn();
  const settings = async () => (await send('GET', '/account/settings', walker)).body;
  const change = (body: object) => send('PATCH', '/account/settings', { ...walker, body });
  const units = async () => (await send('GET', '/account/gpx', walker)).body.units;
  const before = await settings();
  expect(await units()).toBe('metric');

  expect((await change({ name: ' Rowan ', distanceUnit: 'mi', weightKg: 72.5 })).status).toBe(200);
  const after = await settings();
  expect(after).toMatchObject({
    account: { name: 'Rowan', email },
    preferences: { distanceUnit: 'mi' },
    physical: { weightKg: 72.5 },
  });
  expect(after.notifications).toEqual(before.notifications);
  expect(await units()).toBe('imperial');

  for (const wrong of [{ role: 'admin' }, { isPrivate: 1 }, { weightKg: 29.9 }, { name: ' ' }]) {
    expect((await change(wrong)).status).toBe(400);
  }
  expect(await settings()).toEqual(after);
});

test('a wrong current password costs nothing; the right one signs everybody out and silences their phones', async () => {
  const { app, send, signIn } = createTestService();
  const [phone, lost] = [await signIn(), await signIn()];
  await send('POST', '/account/push-token', { ...lost, body: { token: 'lost-phone', device: 'android' } });
  const change = (currentPassword: string) =>
    send('PATCH', '/account/change-password', {
      ...phone,
      body: { currentPassword, newPassword: NEW_PASSWORD },
    });

  expect((await change('not the password')).status).toBe(403);
  expect((await send('GET', '/account/settings', phone)).status).toBe(200);

  expect((await change(password)).status).toBe(200);
  expect((await send('GET', '/account/settings', lost)).status).toBe(401);
  expect(app.database.all('SELECT * FROM push_tokens')).toEqual([]);
  expect((await send('POST', '/login', { body: { email, password } })).status).toBe(401);
  expect((await send('POST', '/login', { body: { email, password: NEW_PASSWORD } })).status).toBe(200);
});

test('a deleted account is gone for everybody, and back with the next sign-in', async () => {
  const { send, signIn, signUp } = createTestService();
  const walker = await signIn();
  const other = await signUp('Isla');
  const seen = async () => (await send('GET', '/users?q=rowan', other)).body.users.length;
  const followed = async () =>
    (await send('GET', '/account/summary', other)).body.counters.followingCount as number;
  const { body: walks } = await send('GET', '/account/feed', walker);
  const sent = walks.routes[0].id as number;
  const sees = async () => (await send('GET', `/activity/${sent}`, other)).status;
  await send('POST', '/follow', { ...other, body: { targetUserId: walker.user.id } });
  const chat = await send('POST', '/messages', { ...walker, body: { targetUserId: other.user.id } });
  await send('POST', `/messages/${chat.body.conversationId}`, { ...walker, body: { sharedRouteId: sent } });
  const remove = (given: string) =>
    send('DELETE', '/account/delete', { ...walker, body: { confirm: 'DELETE MY ACCOUNT', password: given } });
  expect(await seen()).toBe(1);

  expect((await remove('not the password')).status).toBe(403);
  expect(await seen()).toBe(1);

  expect([await followed(), await sees()]).toEqual([1, 200]);
  expect((await remove(password)).status).toBe(200);
  expect([await seen(), await followed(), await sees()]).toEqual([0, 0, 404]);
  expect((await send('GET', '/account/settings', walker)).status).toBe(401);

  await signIn();
  expect(await seen()).toBe(1);
});

test('a copy of the account holds its walks with their hills, and nothing that opens it', async () => {
  const { app, send, signIn } = createTestService();
  const walker = await signIn();
  const { body } = await send('GET', '/account/export', walker);
  const { password: hash } = app.database.first<{ password: string }>(
    'SELECT password FROM users WHERE id = ?',
    walker.user.id,
  )!;
  expect(body.account.email).toBe(email);
  expect(body.activities.length).toBeGreaterThan(0);
  expect(body.activity_tracks).toHaveLength(body.activities.length);
  expect(body.activity_fells.length).toBeGreaterThan(0);
  expect(JSON.stringify(body)).not.toContain(hash);
  expect(JSON.stringify(body)).not.toContain(walker.token);
});

test('others don’t see where a walk passes a privacy zone', async () => {
  const { send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const mapPoints = [0, 1, 2, 3, 4, 5, 6].map((step) => ({
    lat: 54.5 + step * 0.01,
    lng: -3.1,
    ele: 100,
    time: Date.parse('2026-05-09T08:30:00Z') + step * 300_000,
  }));
  const walk = {
    name: 'Past the door',
    generateName: false,
    matchedFells: [],
    activityType: 'hiking',
    durationSecs: 1800,
    distanceMetres: 2000,
    ascentMetres: 0,
    descentMetres: 0,
    isPrivate: false,
    description: '',
    mapPoints,
  };
  const { id } = (await send('POST', '/activity/save', { ...isla, body: walk })).body;
  const home = { label: 'Home', lat: mapPoints[3]!.lat, lng: -3.1, radiusMetres: 200 };
  expect((await send('POST', '/account/privacy-zones', { ...isla, body: home })).body.zone).toMatchObject(
    home,
  );

  const seenBy = async (viewer: typeof isla) => (await send('GET', `/activity/${id}`, viewer)).body;
  expect((await seenBy(isla)).mapPoints).toHaveLength(7);
  const seen = await seenBy(ewan);
  expect(seen.mapPoints.line.map(({ lat }: { lat: number }) => lat)).toEqual(
    [1, 2, 4, 5].map((step) => mapPoints[step]!.lat),
  );
  expect(seen.mapPoints.segments).toHaveLength(2);
  expect(seen.traceSegments).toHaveLength(2);
});
