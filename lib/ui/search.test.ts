import { expect, test, vi } from 'vitest';
import { createSearch } from './search';

test('asks after a pause, counts the pause as searching, and only the newest text is answered', async () => {
  vi.useFakeTimers();
  const asked: string[] = [];
  const answers = new Map<string, (found: string) => void>();
  const search = createSearch({
    ask: (text) => new Promise<string>((resolve) => void answers.set(asked[asked.push(text) - 1]!, resolve)),
  });
  const hide = search.focus();
  const state = () => search.store.getState();

  search.setText('B');
  await vi.advanceTimersByTimeAsync(1000);
  expect(state().isSearching).toBe(false);
  search.setText('Be');
  expect(state().isSearching).toBe(true);
  await vi.advanceTimersByTimeAsync(299);
  search.setText('Ben');
  await vi.advanceTimersByTimeAsync(300);
  search.setText('Ben ');
  search.setText('Ben N');
  await vi.advanceTimersByTimeAsync(300);
  expect(asked).toEqual(['Ben', 'Ben N']);
  answers.get('Ben N')!('Ben Nevis');
  answers.get('Ben')!('Benbecula');
  await vi.advanceTimersByTimeAsync(0);
  expect(state()).toMatchObject({ found: 'Ben Nevis', isSearching: false });

  // The user has picked one of the results. The others stay for the next choice.
  search.clearText();
  expect(state()).toMatchObject({ text: '', found: 'Ben Nevis' });

  // The user leaves the screen during a search. It must start again on return, or the spinner would stay.
  search.setText('Catbells');
  await vi.advanceTimersByTimeAsync(300);
  hide();
  search.focus();
  expect(asked.slice(2)).toEqual(['Catbells', 'Catbells']);
  search.setText(' ');
  expect(state()).toMatchObject({ found: undefined, isSearching: false });
});

test('a failure leaves nothing of an earlier search, and can be tried again', async () => {
  vi.useFakeTimers();
  let isOnline = true;
  const search = createSearch({
    async ask(text) {
      if (!isOnline) throw new Error('No connection');
      return text;
    },
  });
  search.setText('Skiddaw');
  await vi.advanceTimersByTimeAsync(300);
  isOnline = false;
  search.setText('Scafell');
  await vi.advanceTimersByTimeAsync(300);
  expect(search.store.getState()).toMatchObject({ found: undefined, error: new Error('No connection') });
  isOnline = true;
  search.retry();
  await vi.advanceTimersByTimeAsync(0);
  expect(search.store.getState()).toMatchObject({ found: 'Scafell', error: undefined });
});

test('a search with a button waits for it, and new letters remove what it found', async () => {
  const search = createSearch({ ask: async (text) => text, waitMs: null });
  const results = () => search.store.getState();
  search.setText('Ben');
  expect(results()).toMatchObject({ found: undefined, isSearching: false });
  search.retry();
  await vi.waitFor(() => expect(results()).toMatchObject({ found: 'Ben', isSearching: false }));
  search.setText('Ben N');
  expect(results()).toMatchObject({ found: undefined, isSearching: false });
});
