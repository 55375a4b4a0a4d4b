import { expect, test, vi } from 'vitest';
import { setTrack } from '../activities/store';
import { walk } from '../activities/testing';
import { createTestService } from '../testing';

vi.useFakeTimers({ toFake: ['Date'] });
// Returns a picture's input instead of drawing it, which is much faster and enough to compare.
vi.mock(import('../maps/pictures'), async (original) => ({
  ...(await original()),
  drawPicture: async (...drawn) => new TextEncoder().encode(JSON.stringify(drawn)),
}));

type Service = ReturnType<typeof createTestService>;
type Walker = Awaited<ReturnType<Service['signUp']>>;

/** No table has more rows than this in these tests. */
const MAX_IDS = 24;
const ASKED = 'w=240&h=120&q=Isla&type=following&includeCounts=1';

/** The service's replies to this viewer, for every GET address with every possible id. */
async function toldTo({ app }: Service, viewer: Walker | null) {
  const headers: HeadersInit = viewer ? { Authorization: `Bearer ${viewer.token}` } : {};
  const ids = Array.from({ length: MAX_IDS }, (_, at) => String(at + 1));
  // Map tiles, fonts and guides are the same for everybody, so they are left out.
  const addresses = app.routes
    .filter(({ method, path }) => method === 'GET' && path.startsWith('/api/') && !/:[zc]|fonts/.test(path))
    .flatMap(({ path }) => ids.map((id) => path.replace(/:id(\{.*?\})?/, id)));
  const told: Record<string, string> = {};
  for (const address of new Set(addresses)) {
    const reply = await app.request(`${address}?${ASKED}`, { headers });
    const text = Buffer.from(await reply.arrayBuffer()).toString('latin1');
    told[address] = `${reply.status} ${reply.headers.get('ETag')} ${text}`.replace(
      /\d{4}-\d\d-\d\dT[\d:.]+Z/g,
      (time) => (Date.parse(time) < Date.now() ? time : 'just now'),
    );
  }
  return told;
}

type Told = Awaited<ReturnType<typeof toldTo>>;

/** The addresses whose replies differ. */
const telling = (one: Told, other: Told) =>
  Object.keys(one).filter((address) => one[address] !== other[address]);

const START = Date.parse('2026-05-09T08:30:00Z');
const DAY_MS = 24 * 60 * 60_000;

/** A track that starts at the door, goes up the hill and back past the door, up again and home. */
const wayFrom = (door: object, { startMs = START, stepMs = 60_000, stepM = 10, east = 0 } = {}) =>
  Array.from({ length: 81 }, (_, at) => {
    const up = 20 - Math.abs((at % 40) - 20);
    const place = { lat: 54.6 + up * 0.0007, lng: -3.13 + east, ...(up === 0 && door) };
    return { ...place, ele: 100 + up * stepM, time: startMs + at * stepMs };
  });

/** A service with Isla's data. The two versions only differ in what she hides from others. */
async function world(secret: 1 | 2) {
  const service = createTestService();
  const { app, send, signUp } = service;
  const [isla, niamh] = [await signUp('Isla'), await signUp('Niamh')];
  const [follower, stranger] = [await signUp('Ewan'), await signUp('Sorcha')];
  const ask = async (method: string, path: string, body?: object, by = isla) =>
    (await send(method, path, { ...by, body })).body;
  const door = { lat: 54.6 + secret / 10_000, lng: -3.13 };
  const save = async (more: object, by = isla): Promise<number> => {
    const open = { ...walk, isPrivate: false, matchedFells: [], mapPoints: wayFrom(door) };
    return (await ask('POST', '/activity/save', { ...open, ...more }, by)).id;
  };
  const addPhoto = (id: number) => {
    const body = new FormData();
    body.append('file', new File([`RIFF----WEBP${secret}`], 'door.webp'));
    return ask('POST', `/activity/${id}/photos`, body);
  };

  await ask('POST', '/account/privacy-zones', { label: `${secret}`, ...door, radiusMetres: 100 });
  await ask('PATCH', '/account/settings', { weightKg: 70 + secret, gender: `${secret}` });
  await ask('PATCH', '/account/settings', { isPrivate: true }, niamh);
  await ask('POST', '/follow', { targetUserId: isla.user.id }, follower);
  await ask('POST', '/follow', { targetUserId: niamh.user.id }, stranger);
  const { conversationId } = await ask('POST', '/messages', { targetUserId: niamh.user.id });
  await ask('POST', `/messages/${conversationId}`, { content: `${secret}` });

  // These activities only stay in the first version. They are deleted in the second.
  const yesterday = wayFrom(door, { startMs: START - DAY_MS });
  const hills = ['Catbells', 'Skiddaw', 'High Spy'];
  const kept = [
    await save({ isPrivate: true, matchedFells: hills, distanceMetres: 99_000, mapPoints: yesterday }),
    await save({ isPrivate: true, matchedFells: hills }),
    await save({ matchedFells: hills }),
    await save({ matchedFells: hills }, niamh),
    (await ask('POST', '/journal', { body: 'Alone', date: '2026-05-01', taggedFells: [] })).route.id,
  ];
  await addPhoto(kept[0]!);
  await ask('DELETE', `/activity/${kept[2]}`);
  // The same hills are public in another way, so the private walks must make no difference.
  await ask('POST', '/fells/bag', { slug: 'catbells' });
  const together = await save({ matchedFells: ['Skiddaw'], mapPoints: wayFrom({}) }, follower);
  const { id } = await ask('POST', `/activity/${together}/participants`, { userId: isla.user.id }, follower);
  await ask('PATCH', `/activity/participant/${id}`, { action: 'accept' });

  // In each of these walks, one detail is hidden from others.
  const details = {
    distance: { distanceMetres: 6000 * secret },
    ascent: { ascentMetres: 400 * secret, mapPoints: wayFrom(door, { stepM: 10 * secret }) },
    duration: { durationSecs: 4800 * secret, mapPoints: wayFrom(door, { stepMs: 60_000 * secret }) },
    map: { mapPoints: wayFrom(door, { east: secret }) },
    heartRate: {},
    photos: {},
  };
  for (const [detail, more] of Object.entries(details)) {
    const hidden = await save(more);
    await ask('PATCH', `/activity/${hidden}`, { visibilitySettings: { [detail]: false } });
    const beats = wayFrom(door).map((point) => ({ ...point, hr: 100 + secret }));
    if (detail === 'heartRate') setTrack(app.database, hidden, beats);
    if (detail === 'photos') for (let count = 0; count < secret; count++) await addPhoto(hidden);
  }
  await save({ distanceMetres: 50_000, mapPoints: wayFrom(door, { startMs: START + DAY_MS }) });
  const plan = {
    name: 'Round',
    description: 'Up',
    activityType: 'Hiking',
    distance: 1,
    ascent: 1,
    descent: 1,
  };
  const line = wayFrom(door).map(({ lat, lng }) => [lng, lat]);
  for (const isPrivate of [false, true]) {
    const way = { ...plan, duration: 1, mapPoints: line, waypoints: [door, door] };
    const planned = (await ask('POST', '/api/route/save', way)).id;
    if (isPrivate) kept.push(planned);
    else await ask('PATCH', `/activity/${planned}`, { isPrivate });
  }
  if (secret === 2) {
    for (const each of kept) {
      for (const by of [isla, niamh]) {
        await ask('DELETE', `/activity/${each}`, undefined, by);
        await ask('POST', `/activity/${each}/permanent-delete`, undefined, by);
      }
    }
  }
  return { service, follower, stranger, visitor: null };
}

test('whatever a walker keeps to themselves, every address tells others the same', async () => {
  const [one, other] = [await world(1), await world(2)];
  for (const viewer of ['follower', 'stranger', 'visitor'] as const) {
    const told = await toldTo(one.service, one[viewer]);
    expect([viewer, ...telling(told, await toldTo(other.service, other[viewer]))]).toEqual([viewer]);
  }
});

/** What Bran sees of Cora's walk, post and group. Isla has been active there, or has taken it all back. */
async function toldWithBlock(isIslaThere: boolean, hasIslaBlocked: boolean) {
  const service = createTestService();
  const { app, send, signUp } = service;
  const [isla, bran, cora] = [await signUp('Isla'), await signUp('Bran'), await signUp('Cora')];
  const ask = async (by: Walker, method: string, path: string, body: object = {}) =>
    (await send(method, path, { ...by, body })).body;
  const path = `/activity/${(await ask(cora, 'POST', '/activity/save', { ...walk, isPrivate: false })).id}`;
  const post = `/forum/posts/${(await ask(cora, 'POST', '/forum/posts', { title: 'Gloves', bodyText: 'Which?' })).id}`;
  const memberIds = [isla.user.id, bran.user.id];
  const { conversationId } = await ask(cora, 'POST', '/messages/groups', { name: 'Us', memberIds });
  const remark = await ask(bran, 'POST', `${path}/comments`, { body: 'Well done' });

  const likes: [method: string, path: string, body?: object][] = [
    ['POST', `${path}/like`],
    ['PATCH', `${path}/comments`, { commentId: remark.id }],
    ['POST', `${post}/like`],
  ];
  for (const like of likes) await ask(isla, ...like);
  await ask(isla, 'POST', `${post}/helpful`, { helpful: true });
  await ask(isla, 'POST', '/follow', { targetUserId: cora.user.id });
  await ask(isla, 'POST', '/follow', { targetUserId: bran.user.id });
  const comment = await ask(isla, 'POST', `${path}/comments`, { body: 'Cold hands' });
  const reply = await ask(isla, 'POST', `${post}/replies`, { content: 'Mittens' });
  const message = await ask(isla, 'POST', `/messages/${conversationId}`, { content: 'Look!' });
  if (!isIslaThere) {
    for (const like of likes) await ask(isla, ...like);
    await ask(isla, 'POST', `${post}/helpful`, { helpful: false });
    await ask(isla, 'DELETE', '/follow', { targetUserId: cora.user.id });
    await ask(isla, 'DELETE', `${path}/comments?commentId=${comment.id}`);
    await ask(isla, 'DELETE', `/forum/replies/${reply.id}`);
    app.database.run('DELETE FROM messages WHERE id = ?', message.id);
  }
  const [blocker, blocked] = hasIslaBlocked ? [isla, bran] : [bran, isla];
  await ask(blocker, 'POST', '/account/blocks', { targetUserId: blocked.user.id });
  return toldTo(service, bran);
}

test.each([true, false])(
  'with a block between them, nobody can tell what the other does: %s',
  async (hasIslaBlocked) => {
    const told = await toldWithBlock(true, hasIslaBlocked);
    expect(telling(told, await toldWithBlock(false, hasIslaBlocked))).toEqual([]);
    expect(Object.keys(told).filter((address) => told[address]!.includes('"Isla"'))).toEqual(
      hasIslaBlocked ? [] : ['/api/mobile/account/blocks'],
    );
  },
);
