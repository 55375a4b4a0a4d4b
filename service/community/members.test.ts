import { expect, test } from 'vitest';
import { changeSettings } from '../accounts/settings';
import { createTestService } from '../testing';

test('people are found by name, and a block hides both from each other', async () => {
  const { send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const find = async (text: string, { token }: typeof isla) => {
    const { body } = await send('GET', `/users?q=${encodeURIComponent(text)}`, { token });
    return (body.users as { id: string; name: string }[]).map(({ name }) => name);
  };
  expect(await find('ewa', isla)).toEqual(['Ewan']);
  expect(await find('isla', isla)).toEqual([]);
  expect(await find('%%', isla)).toEqual([]);
  expect((await send('GET', '/users?suggested=true', isla)).body.users.length).toBeGreaterThan(1);

  expect(
    (await send('POST', '/account/blocks', { ...isla, body: { targetUserId: String(ewan.user.id) } })).status,
  ).toBe(200);
  expect([await find('ewan', isla), await find('isla', ewan)]).toEqual([[], []]);
  const { blockedMembers } = (await send('GET', '/account/blocks', isla)).body;
  expect(blockedMembers).toMatchObject([{ name: 'Ewan' }]);
  await send('DELETE', '/account/blocks', { ...isla, body: { targetUserId: ewan.user.id } });
  expect(await find('ewan', isla)).toEqual(['Ewan']);
});

test.each([
  ['showSummitLog', 'hills'],
  ['showGpxLibrary', 'gpx'],
  ['showJournals', 'memories'],
] as const)('without %s, a walker’s %s stay closed to others', async (setting, page) => {
  const { app, send, signUp } = createTestService();
  const [isla, ewan] = [await signUp('Isla'), await signUp('Ewan')];
  const isLocked = async (viewer: typeof isla) =>
    (await send('GET', `/users/${isla.user.id}/${page}`, viewer)).body.locked;
  expect(await isLocked(ewan)).toBe(false);
  changeSettings(app.database, isla.user.id, { [setting]: false });
  expect([await isLocked(ewan), await isLocked(isla)]).toEqual([true, false]);
});
