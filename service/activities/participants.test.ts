import { expect, test } from 'vitest';
import { createTestService } from '../testing';
import { walk } from './testing';

/** Isla and Ewan walk on the same day. Isla's walk has one more hill. Freya looks at Isla's walk. */
async function world() {
  const { send, signUp } = createTestService();
  const [isla, ewan, freya] = [await signUp('Isla'), await signUp('Ewan'), await signUp('Freya')];
  const save = async (walker: typeof isla, matchedFells: string[]) =>
    (await send('POST', '/activity/save', { ...walker, body: { ...walk, matchedFells, isPrivate: false } }))
      .body.id;
  const path = `/activity/${await save(isla, ['Catbells', 'High Spy'])}`;
  await save(ewan, ['Catbells']);
  const newsOf = async (walker: typeof isla) =>
    (await send('GET', '/notifications', walker)).body.notifications;
  const answer = async (walker: typeof isla, action: string) => {
    const [{ participant }] = await newsOf(walker);
    const asked = `/activity/participant/${participant.id}`;
    return (await send('PATCH', asked, { ...walker, body: { action } })).status;
  };
  const join = (walker: typeof isla) => answer(walker, 'accept');
  return { send, isla, ewan, freya, path, newsOf, answer, join };
}

test('a suggested companion gets the hills once they join, but not the name of a walk that becomes private', async () => {
  const { send, isla, ewan, path, newsOf, join } = await world();
  const suggestions = async () => (await send('GET', `${path}/context`, isla)).body.companionSuggestions;
  const [{ id }] = await suggestions();
  expect(id).toBe(String(ewan.user.id));
  await send('POST', `${path}/companion-suggestions`, {
    ...isla,
    body: { action: 'accept', suggestionId: id },
  });
  expect(await suggestions()).toEqual([]);

  const hillPage = async () => (await send('GET', '/fells/high-spy', ewan)).body.personalAscents;
  expect(await newsOf(ewan)).toMatchObject([{ type: 'participant_request', activityName: walk.name }]);
  expect(await hillPage()).toEqual([]);
  await join(ewan);
  expect(await hillPage()).toMatchObject([{ route: { name: walk.name } }]);

  await send('PATCH', path, { ...isla, body: { isPrivate: true, name: 'To the clinic' } });
  expect(await newsOf(ewan)).toMatchObject([{ activityName: null }]);
  expect(await hillPage()).toMatchObject([{ isManual: false, route: null }]);
});

test('others see who joined, but neither who hasn’t answered nor who blocked them', async () => {
  const { send, isla, ewan, freya, path, join } = await world();
  const seenBy = async (viewer: typeof isla) => {
    const { participants } = (await send('GET', `${path}/participants`, viewer)).body;
    const onPage = (await send('GET', path, viewer)).body.participants;
    return [participants, onPage].map((people: { name: string }[]) => people.map(({ name }) => name));
  };
  await send('POST', `${path}/participants`, { ...isla, body: { userId: ewan.user.id } });
  expect(await seenBy(freya)).toEqual([[], []]);
  expect(await seenBy(isla)).toEqual([['Ewan'], []]);
  await join(ewan);
  expect(await seenBy(freya)).toEqual([['Ewan'], ['Ewan']]);
  await send('POST', '/account/blocks', { ...ewan, body: { targetUserId: freya.user.id } });
  expect(await seenBy(freya)).toEqual([[], []]);
});

test('who declines stays on the owner’s list, is asked no more and sees no more than others', async () => {
  const { send, isla, ewan, freya, path, answer } = await world();
  await send('PATCH', '/account/settings', { ...isla, body: { isPrivate: true } });
  const body = { userId: ewan.user.id };
  await send('POST', `${path}/participants`, { ...isla, body });
  expect((await send('GET', path, ewan)).status).toBe(200);
  // The second answer repeats the first, as if its reply had been lost.
  expect([await answer(ewan, 'decline'), await answer(ewan, 'decline')]).toEqual([200, 200]);
  expect(await answer(ewan, 'accept')).toBe(409);

  const { participants } = (await send('GET', `${path}/participants`, isla)).body;
  expect(participants).toMatchObject([{ name: 'Ewan', status: 'declined' }]);
  expect((await send('POST', `${path}/participants`, { ...isla, body })).status).toBe(409);
  expect((await send('GET', `${path}/context`, isla)).body.companionSuggestions).toEqual([]);
  for (const viewer of [ewan, freya]) expect((await send('GET', path, viewer)).status).toBe(404);
});
