import { beforeEach, expect, it } from 'vitest';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { createAccountFiles } from './accountFiles';

const MAX = 3;
const kept = createAccountFiles({
  folder: 'walks',
  version: 1,
  maxBytes: 1000,
  pruned: { names: /^walk-/, max: MAX, maxBytes: 2000 },
});
const folder = (owner: string) => `${files.documents}walks-${owner}/`;

beforeEach(async () => {
  for (const owner of ['ann', 'ben']) await files.remove(folder(owner));
  await secureStore.set('user_id', 'ann');
});

it("reads only the signed-in account's own records, and writes none under another's name", async () => {
  await kept.write('all.json', { walks: 3 });
  expect(await kept.read('all.json')).toMatchObject({ walks: 3, savedAt: expect.any(Number) });
  // The account changes while the write waits for its turn.
  const late = kept.write('all.json', { walks: 4 });
  await secureStore.set('user_id', 'ben');
  await late;
  expect(await kept.read('all.json')).toBeNull();
  await files.makeFolder(folder('ben'));
  await files.write(`${folder('ben')}all.json`, await files.read(`${folder('ann')}all.json`));
  expect(await kept.read('all.json')).toBeNull();
});

it('builds on what is stored, in the order of the calls, and a removal is final', async () => {
  const add = (id: string) =>
    kept.update('list.json', (stored) => ({ ids: [...((stored?.ids as string[]) ?? []), id] }));
  await Promise.all(['a', 'b', 'c'].map(add));
  expect(await kept.read('list.json')).toMatchObject({ ids: ['a', 'b', 'c'] });
  await Promise.all([add('d'), kept.remove('list.json')]);
  expect(await kept.read('list.json')).toBeNull();
});

it('keeps the newest files within the limits, and never clears away others', async () => {
  await kept.write('all.json', { walks: 3 });
  for (let n = 0; n < 5; n++) await kept.write(`walk-${n}`, { n });
  expect((await files.list(folder('ann'))).sort()).toEqual(['all.json', 'walk-2', 'walk-3', 'walk-4']);
  await kept.write('walk-5', { text: 'x'.repeat(2000) });
  expect(await kept.read('walk-5')).toBeNull();
});

it.each(['', '{"version":2,"ownerUserId":"ann"}', 'no json', '[]'])(
  'takes %j for no record',
  async (text) => {
    await files.makeFolder(folder('ann'));
    await files.write(`${folder('ann')}all.json`, text);
    expect(await kept.read('all.json')).toBeNull();
  },
);
