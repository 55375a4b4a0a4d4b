import { expect, test } from 'vitest';
import { createTestService } from '../testing';
import { mapPoints, walk } from './testing';

const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 0xe0, 1, 2, 3, 4, 5, 6, 7, 8]);

function photo(content: BlobPart, name = 'photo_1_0.jpg') {
  const form = new FormData();
  form.append('file', new File([content], name, { type: 'image/jpeg' }));
  return form;
}

test('a saved walk can be read back whole by its owner, and counts in their totals', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const { status, body } = await send('POST', '/activity/save', { ...owner, body: walk });
  expect(status).toBe(201);

  const activity = (await send('GET', `/activity/${body.id}`, owner)).body;
  expect(activity).toMatchObject({
    name: walk.name,
    description: walk.description,
    activityType: 'hiking',
    startTime: '2026-05-09T08:30:00.000Z',
    createdAt: '2026-05-09T08:30:00.000Z',
    durationSecs: 1800,
    distance: 1402,
    ascent: 321,
    descent: 0,
    isPrivate: true,
    isOwner: true,
    baggedFells: [{ name: 'Cat Bells' }],
    mapPoints: { line: mapPoints },
  });
  expect((await send('GET', '/account/summary', owner)).body.counters).toEqual({
    totalDistKm: 1.402,
    totalElevationM: 321,
    routesCount: 1,
    uniqueHillsCount: 1,
    followerCount: 0,
    followingCount: 0,
  });
});

test('a walk sent again is one activity, with what its walker decided last', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const headers = { 'Idempotency-Key': 'rec-lx1-abc' };
  const save = (change = {}) =>
    send('POST', '/activity/save', { ...owner, headers, body: { ...walk, isPrivate: false, ...change } });

  const [first, second] = await Promise.all([save(), save()]);
  expect(second.body).toEqual(first.body);
  expect((await save({ isPrivate: true })).body).toEqual(first.body);
  expect((await send('GET', '/account/summary', owner)).body.counters.routesCount).toBe(1);
  const activity = `/activity/${first.body.id}`;
  expect((await send('GET', activity, owner)).body.isPrivate).toBe(true);

  await send('PATCH', activity, { ...owner, body: { description: 'Windy on top.', isPrivate: false } });
  await save({ isPrivate: true, name: 'Long ridge' });
  const { body } = await send('GET', activity, owner);
  expect(body).toMatchObject({ description: 'Windy on top.', isPrivate: false, name: 'Long ridge' });
});

test('a walk that was thrown away since its answer was lost is there again once it is sent again', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const headers = { 'Idempotency-Key': 'rec-lx1-abc' };
  const save = async () =>
    (await send('POST', '/activity/save', { ...owner, headers, body: { ...walk, isPrivate: false } })).body
      .id;
  const lost = await save();
  await send('DELETE', `/activity/${lost}`, owner);
  const again = await save();
  expect((await send('GET', `/activity/${again}`, owner)).body.name).toBe(walk.name);
  expect(await save()).toBe(again);
});

const [first, second] = mapPoints;

test.each([
  ['one point', { mapPoints: [first] }, 422],
  ['a point off the globe', { mapPoints: [first, { ...second, lat: 91 }] }, 422],
  ['a point without a time', { mapPoints: [first, { ...second, time: null }] }, 422],
  ['times that go back', { mapPoints: [second, first] }, 422],
  ['no track', { mapPoints: 'track' }, 422],
  ['an unknown activity type', { activityType: 'constructor' }, 400],
  ['a negative distance', { distanceMetres: -1 }, 400],
  ['no word on who may see it', { isPrivate: undefined }, 400],
  ['a blank name', { name: '  ' }, 400],
])('a walk with %s is refused', async (_, change, status) => {
  const { send, signIn } = createTestService();
  const reply = await send('POST', '/activity/save', { ...(await signIn()), body: { ...walk, ...change } });
  expect(reply).toMatchObject({ status, body: { error: expect.any(String) } });
});

test.each([
  [[], 'Morning hike'],
  [['Cat Bells'], 'Cat Bells hike'],
  [['Cat Bells', 'Maiden Moor'], 'Cat Bells and Maiden Moor'],
  [['Cat Bells', 'Maiden Moor', 'High Spy', 'Dale Head'], 'Cat Bells, Maiden Moor and 2 more'],
])('a walk over %j is named %s', async (matchedFells, name) => {
  const { send, signIn } = createTestService();
  const body = { activityType: 'hiking', mapPoints, matchedFells };
  expect((await send('POST', '/activity/name', { ...(await signIn()), body })).body).toEqual({ name });
});

test('photos belong to their activity: its owner adds them, and who may see it may see them', async () => {
  const { app, send, signIn, signUp } = createTestService();
  const owner = await signUp('Isla');
  const other = await signIn();
  const save = async (isPrivate: boolean) =>
    (await send('POST', '/activity/save', { ...owner, body: { ...walk, isPrivate } })).body.id;

  for (const isPrivate of [true, false]) {
    const path = `/activity/${await save(isPrivate)}`;
    const added = await send('POST', `${path}/photos`, { ...owner, body: photo(JPEG) });
    expect(added).toMatchObject({ status: 201, body: { mediaType: 'image/jpeg' } });
    expect((await send('GET', `${path}/photos`, owner)).body.photos).toMatchObject([{ id: added.body.id }]);

    const content = (token?: string) =>
      app.request(added.body.url, { headers: token ? { Authorization: `Bearer ${token}` } : {} });
    expect(new Uint8Array(await (await content(owner.token)).arrayBuffer())).toEqual(JPEG);
    const part = await app.request(added.body.url, {
      headers: { Authorization: `Bearer ${owner.token}`, Range: 'bytes=1-2' },
    });
    expect(new Uint8Array(await part.arrayBuffer())).toEqual(JPEG.slice(1, 3));
    expect(part.headers.get('Content-Range')).toBe(`bytes 1-2/${JPEG.length}`);
    expect((await content()).status).toBe(isPrivate ? 404 : 200);
    expect((await content('not a token')).status).toBe(401);

    expect((await content(other.token)).status).toBe(isPrivate ? 404 : 200);
    expect((await send('GET', path, other)).status).toBe(isPrivate ? 404 : 200);
    expect((await send('POST', `${path}/photos`, { ...other, body: photo(JPEG) })).status).toBe(
      isPrivate ? 404 : 403,
    );
  }
});

test('only pictures of up to 20 MB are taken as photos', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const { id } = (await send('POST', '/activity/save', { ...owner, body: walk })).body;
  const add = async (body: FormData) =>
    (await send('POST', `/activity/${id}/photos`, { ...owner, body })).status;

  const largest = new Uint8Array(20_971_520);
  largest.set(JPEG);
  expect(await add(photo(largest))).toBe(201);
  expect(await add(photo(new Blob([largest, 'x'])))).toBe(413);
  expect(await add(photo('<script>alert(1)</script>'))).toBe(415);
  expect(await add(new FormData())).toBe(400);
});
