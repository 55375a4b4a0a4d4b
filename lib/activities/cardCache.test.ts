import { expect, test, vi } from 'vitest';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { secureStore } from '@/platform/secureStore';
import { createCardCache } from './cardCache';

test('a walk that was renamed or thrown away is so at the next start without signal, too', async () => {
  await secureStore.set('user_id', '7');
  const walks = [
    { id: 1, name: 'Up' },
    { id: 2, name: 'Down' },
  ];
  const cards = createCardCache('cards', 30);
  const names = async () => {
    // Like a restart of the app, this forgets which activities were removed.
    forgetAccount();
    return (await cards.read())?.items.map(({ name }) => name);
  };
  cards.keep(walks);
  await vi.waitFor(async () => expect(await names()).toEqual(['Up', 'Down']));
  activityEdits.update('2', { name: 'Down again' });
  activityChanged.emit('2');
  await vi.waitFor(async () => expect(await names()).toEqual(['Up', 'Down again']));
  activityEdits.remove('1');
  // An answer from before the removal arrives late.
  cards.keep(walks);
  await vi.waitFor(async () => expect(await names()).toEqual(['Down']));
});
