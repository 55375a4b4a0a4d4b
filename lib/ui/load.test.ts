import { expect, test } from 'vitest';
import { setOnline } from '@/platform/network.node';
import { createLoad } from './load';

const turn = () => new Promise((resolve) => setTimeout(resolve));

test('what is added while a load is on its way isn’t undone by its answer', async () => {
  const onService = ['first'];
  const answers: (() => void)[] = [];
  const list = createLoad<string[]>({
    load: () => {
      // An answer contains what the service knew when it was asked, however late the answer arrives.
      const known = [...onService];
      return new Promise((resolve) => answers.push(() => resolve(known)));
    },
  });
  void list.run('quiet');
  await turn();
  onService.push('mine');
  list.change((all) => [...all, 'mine']);
  await turn();
  for (const answer of answers) answer();
  await turn();
  expect(list.store.getState()).toMatchObject({ value: ['first', 'mine'], running: null });
});

test('a request that lost its signal is repeated when the signal returns', async () => {
  let hasSignal = false;
  const load = createLoad({
    load: () => (hasSignal ? Promise.resolve('fresh') : new Promise<string>(() => {})),
  });
  const hide = load.focus();
  await turn();
  hasSignal = true;
  setOnline(true);
  await turn();
  hide();
  expect(load.store.getState()).toMatchObject({ value: 'fresh', running: null });
});
