import { expect, test } from 'vitest';
import { personOf } from '../accounts/people';
import { changeSettings } from '../accounts/settings';
import { mapPoints, walk } from '../activities/testing';
import { createTestService } from '../testing';

type World = Awaited<ReturnType<typeof world>>;

/** Ewan looks at Isla's walk. Each test decides whether he may see it. */
async function world() {
  const { app, send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const { id } = (await send('POST', '/activity/save', { ...isla, body: { ...walk, isPrivate: false } }))
    .body;
  const follow = (status: string) =>
    app.database.insert('follows', { follower_id: ewan.user.id, followed_id: isla.user.id, status });
  return { database: app.database, send, isla, ewan, id: id as number, follow };
}

function hideProfile({ database, isla, follow }: World, status?: string) {
  changeSettings(database, isla.user.id, { isPrivate: true });
  if (status) follow(status);
}

test.each<[string, (world: World) => void, seesWalk: boolean, seesPerson: boolean]>([
  ['with an open profile', () => {}, true, true],
  [
    'with a private walk',
    ({ database, id }) => database.update('activities', id, { is_private: true }),
    false,
    true,
  ],
  [
    'with the walk in the bin',
    ({ database, id }) => database.update('activities', id, { deleted_at: 'now' }),
    false,
    true,
  ],
  ['with a private profile', (it) => hideProfile(it), false, true],
  ['who asked to follow a private profile', (it) => hideProfile(it, 'pending'), false, true],
  ['who follows a private profile', (it) => hideProfile(it, 'accepted'), true, true],
  [
    'whom a private walker took along',
    (it) => {
      hideProfile(it);
      it.database.insert('activity_participants', { activity_id: it.id, user_id: it.ewan.user.id });
    },
    true,
    true,
  ],
  [
    'who is invited to a private plan',
    ({ database, id, ewan }) => {
      database.update('activities', id, { is_private: true, completed: false });
      database.insert('activity_participants', { activity_id: id, user_id: ewan.user.id });
    },
    true,
    true,
  ],
  [
    'who has declined to come along on a private plan',
    ({ database, id, ewan }) => {
      database.update('activities', id, { is_private: true, completed: false });
      const answer = { user_id: ewan.user.id, status: 'declined' };
      database.insert('activity_participants', { activity_id: id, ...answer });
    },
    false,
    true,
  ],
  [
    'whom the walker blocked',
    (it) => {
      it.follow('accepted');
      it.database.insert('blocks', { blocker_id: it.isla.user.id, blocked_id: it.ewan.user.id });
    },
    false,
    false,
  ],
])('somebody %s', async (_, prepare, seesWalk, seesPerson) => {
  const it = await world();
  prepare(it);
  const { status } = await it.send('GET', `/activity/${it.id}`, it.ewan);
  expect(status).toBe(seesWalk ? 200 : 404);
  expect(personOf(it.database, it.isla.user.id, it.ewan.user.id)?.name).toBe(seesPerson ? 'Isla' : undefined);
});

test('others see neither where a walk began nor what its owner keeps to themselves', async () => {
  const { database, send, isla, ewan, id } = await world();
  const asked = async (viewer: typeof isla) => (await send('GET', `/activity/${id}`, viewer)).body;
  expect((await asked(isla)).mapPoints.line).toHaveLength(3);
  expect((await asked(ewan)).mapPoints).toEqual([mapPoints[1]]);
  database.update('activities', id, { visibility_settings: '{"map":false,"distance":false}' });
  expect(await asked(ewan)).toMatchObject({ mapPoints: [], tracePoints: [], distance: 0, ascent: 321 });
  expect(await asked(isla)).toMatchObject({ distance: 1402 });
});
