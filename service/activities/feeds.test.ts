import { expect, test } from 'vitest';
import { changeSettings } from '../accounts/settings';
import { createTestService } from '../testing';

const at = (hour: number) => Date.parse(`2026-05-09T${String(hour).padStart(2, '0')}:00:00Z`);
const walk = (name: string, matchedFells: string[], hour: number) => ({
  name,
  generateName: false,
  matchedFells,
  activityType: 'hiking',
  durationSecs: 3600,
  distanceMetres: 5000,
  ascentMetres: 400,
  descentMetres: 400,
  isPrivate: false,
  description: '',
  mapPoints: [
    { lat: 54.58, lng: -3.16, ele: 130, time: at(hour) },
    { lat: 54.57, lng: -3.17, ele: 338, time: at(hour) + 3_600_000 },
  ],
});

async function world() {
  const { app, send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const add = async (...details: Parameters<typeof walk>) =>
    (await send('POST', '/activity/save', { ...isla, body: walk(...details) })).body.id as number;
  const ids = [await add('First', ['Catbells', 'Maiden Moor'], 8), await add('Second', ['Catbells'], 12)];
  const names = async (path: string) =>
    (await send('GET', path, isla)).body.routes.map(({ name }: { name: string }) => name);
  return { database: app.database, send, signUp, isla, ewan, ids, names };
}

test('each feed holds its own activities, the newest first, page by page', async () => {
  const { database, send, isla, ids, names } = await world();
  database.update('activities', ids[0]!, { source_id: 'journal', highlighted: true });
  expect(await names('/account/feed')).toEqual(['Second', 'First']);
  expect(await names('/account/feed?kind=activities&page=1')).toEqual(['Second']);
  expect(await names('/account/feed?kind=journals&page=1')).toEqual(['First']);
  expect(await names('/account/highlights?page=1')).toEqual(['First']);
  expect(await names('/account/group-activities?page=1')).toEqual([]);
  const page = (await send('GET', '/account/feed?kind=all&page=2&limit=1', isla)).body;
  expect(page).toMatchObject({ routes: [{ name: 'First' }], pagination: { hasMore: false } });
  // The whole list includes planned routes, so that they can be shared. The pages only have finished walks.
  database.update('activities', ids[1]!, { completed: false });
  expect(await names('/account/feed')).toEqual(['Second', 'First']);
  expect(await names('/account/feed?kind=all&page=1')).toEqual(['First']);
});

test('what lies in the bin counts nowhere, and comes back whole or goes for good', async () => {
  const { send, isla, ewan, ids, names, database } = await world();
  const bin = async () => (await send('GET', '/account/gpx', isla)).body.binRoutes;
  const totals = async () => (await send('GET', '/account/summary', isla)).body.counters;
  const post = async (what: string, as = isla) =>
    (await send('POST', `/activity/${ids[0]}/${what}`, as)).status;
  database.update('activities', ids[0]!, { deleted_at: new Date().toISOString() });

  expect(await names('/account/feed')).toEqual(['Second']);
  expect(await totals()).toMatchObject({ routesCount: 1, uniqueHillsCount: 1 });
  expect(await bin()).toMatchObject([{ name: 'First', deletedAt: expect.any(String) }]);
  expect(await post('restore', ewan)).toBe(404);
  expect(await post('restore')).toBe(200);
  // The app repeats the request when the answer was lost.
  expect(await post('restore')).toBe(200);
  expect(await totals()).toMatchObject({ routesCount: 2, uniqueHillsCount: 2 });
  expect(await post('permanent-delete')).toBe(409);

  database.update('activities', ids[0]!, { deleted_at: new Date(Date.now() - 8 * 86_400_000).toISOString() });
  expect(await bin()).toEqual([]);
  expect(await post('restore')).toBe(404);
});

test('a summit log counts hills once, and is shown to whom its owner shows it', async () => {
  const { database, send, isla, ewan } = await world();
  const log = (await send('GET', '/account/hills?page=1&limit=1', isla)).body;
  expect(log).toMatchObject({
    uniqueCount: 2,
    repeatCount: 1,
    highestFell: { name: 'Maiden Moor', metres: 575 },
    fells: [{ name: 'Catbells', isWainwright: true }],
    pagination: { total: 2, hasMore: true, nextPage: 2 },
  });
  expect(log.classProgress).toContainEqual(expect.objectContaining({ key: 'isWainwright', count: 2 }));
  const asked = async () => (await send('GET', `/users/${isla.user.id}/hills`, ewan)).body;
  expect(await asked()).toMatchObject({ name: 'Isla', locked: false, uniqueCount: 2 });
  changeSettings(database, isla.user.id, { showSummitLog: false });
  expect(await asked()).toEqual({ name: 'Isla', locked: true, fells: [], classProgress: [] });
});

test('two who walk together stand on a hill once each, and a private walk tells nobody its hills', async () => {
  const { database, send, signUp, isla, ewan, ids } = await world();
  const log = async (who: typeof isla, path = '/account/hills') => (await send('GET', path, who)).body;
  const besides = (
    await send('POST', '/activity/save', { ...ewan, body: walk('Beside her', ['Catbells'], 8) })
  ).body.id;
  await send('POST', '/fells/bag', { ...ewan, body: { slug: 'catbells' } });
  database.insert('activity_participants', {
    activity_id: ids[0]!,
    user_id: ewan.user.id,
    status: 'accepted',
  });
  expect(await log(ewan)).toMatchObject({ uniqueCount: 2, repeatCount: 0 });
  // Both walkers have added Freya as a companion.
  const freya = await signUp('Freya');
  for (const activity_id of [ids[0]!, besides])
    database.insert('activity_participants', { activity_id, user_id: freya.user.id, status: 'accepted' });
  expect(await log(freya)).toMatchObject({ uniqueCount: 2, repeatCount: 0 });

  const stranger = await signUp('Una');
  const seen = () => log(stranger, `/users/${isla.user.id}/hills`);
  expect(await seen()).toMatchObject({ uniqueCount: 2 });
  database.update('activities', ids[0]!, { is_private: true });
  expect(await seen()).toMatchObject({ uniqueCount: 1, fells: [{ name: 'Catbells' }] });
  // A summit that was marked by hand isn't secret, so it shows in spite of the private walk.
  await send('POST', '/fells/bag', { ...isla, body: { slug: 'maiden-moor' } });
  expect(await seen()).toMatchObject({ uniqueCount: 2 });
});
