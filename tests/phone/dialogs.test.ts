import { expect, test } from 'vitest';
import { testPhones } from './support/app';

const phones = testPhones();

test('every question waits for its answer, whatever opens over it and whenever the phone is locked', async () => {
  const app = phones.phone().open();
  await app.settled();
  const { dialog } = app.module('platform/dialog.ts');
  const ask = (title: string): Promise<string> => dialog.ask(title, '', [{ answer: title, text: 'Yes' }]);
  const answers = [ask('Asked in front'), ask('Asked over another')];
  app.setInFront(false);
  // The app hasn't heard yet that the display is off.
  answers.push(ask('Asked at the last moment'));
  await app.settled();
  answers.push(ask('Asked while locked'));
  app.setInFront(true);
  const titles = ['Asked while locked', 'Asked at the last moment', 'Asked over another', 'Asked in front'];
  for (const title of titles) await app.answer(title, 'Yes');
  expect(await Promise.all(answers)).toEqual(titles.toReversed());
  expect(app.dialog()).toBeNull();
});

test('a phone that is full for a moment again and again during a walk says so once', async () => {
  const app = phones.phone().open();
  await app.settled();
  const { alertStorageFailure } = app.module('tasks/recordingAlerts.ts');
  app.setInFront(false);
  await app.settled();
  for (let times = 0; times < 3; times++) alertStorageFailure();
  app.setInFront(true);
  await app.answer('Your phone can’t store this walk', 'OK');
  expect(app.dialog()).toBeNull();
});
