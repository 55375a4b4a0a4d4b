import { expect, test } from 'vitest';
import { createTestService } from '../testing';
import { walk } from './testing';

test('two recordings become one walk with the companions, likes and hills of both', async () => {
  const { app, send, signUp } = createTestService();
  const [owner, ewan, freya] = [await signUp('Isla'), await signUp('Ewan'), await signUp('Freya')];
  app.database.update('users', owner.user.id, { role: 'admin' });
  const save = async (name: string, matchedFells: string[]): Promise<number> => {
    const body = { ...walk, name, matchedFells, isPrivate: false };
    const { id } = (await send('POST', '/activity/save', { ...owner, body })).body;
    await send('POST', `/activity/${id}/like`, ewan);
    await send('POST', `/activity/${id}/participants`, { ...owner, body: { userId: ewan.user.id } });
    return id;
  };
  const [up, down] = [await save('Up', ['Catbells']), await save('Down', ['Catbells', 'Maiden Moor'])];
  await send('POST', `/activity/${down}/like`, freya);
  await send('POST', `/activity/${down}/comments`, { ...freya, body: { body: 'What a day!' } });
  app.database.run("UPDATE activity_participants SET status = 'accepted' WHERE activity_id = ?", down);
  // On the way up, the walker passed this hill but didn't reach its top.
  app.database.insert('activity_fells', { activity_id: up, position: 1, name: 'Maiden Moor', is_tagged: 1 });

  const body = { routeIdA: up, routeIdB: down };
  const { id } = (await send('POST', '/api/admin/activity/stitch', { ...owner, body })).body;
  expect((await send('GET', `/activity/${id}`, owner)).body).toMatchObject({
    name: 'Up & Down',
    distance: 2804,
    likeCount: 2,
    commentCount: 1,
    participants: [{ name: 'Ewan' }],
    baggedFells: [{ name: 'Catbells' }, { name: 'Maiden Moor' }],
    taggedFells: [],
  });
});
