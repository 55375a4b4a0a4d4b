import { expect, test, vi } from 'vitest';
import { activityEdits } from '@/lib/changes/activityEdits';
import { forgetAccount } from '@/lib/session/accountForgotten';
import { secureStore } from '@/platform/secureStore';
import { createKeptCards } from './keptCards';

test('a walk that was thrown away isn’t back at the next start without signal', async () => {
  await secureStore.set('user_id', '7');
  const walks = [
    { id: 1, name: 'Up' },
    { id: 2, name: 'Down' },
  ];
  const cards = createKeptCards('cards', 30);
  const names = async () => {
    // Another start of the app knows nothing of what was removed before.
    forgetAccount();
    return (await cards.read())?.items.map(({ name }) => name);
  };
  cards.keep(walks);
  await vi.waitFor(async () => expect(await names()).toEqual(['Up', 'Down']));
  activityEdits.remove('1');
  // An answer from before comes late.
  cards.keep(walks);
  await vi.waitFor(async () => expect(await names()).toEqual(['Down']));
});
