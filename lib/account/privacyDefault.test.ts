import { beforeEach, expect, test, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { getActivitiesPrivateByDefault, rememberPrivateByDefault } from './privacyDefault';

let answer: unknown;
let requests: ReturnType<typeof answerRequests>;
const settings = (activitiesPrivateByDefault: unknown) => ({ visibility: { activitiesPrivateByDefault } });

beforeEach(() => {
  requests = answerRequests(() => answer ?? noConnection());
});

test('without an answer the last one of this account counts, and private when there is none', async () => {
  await secureStore.set('user_id', '7');
  answer = 500;
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);

  answer = settings(false);
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);
  answer = null;
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);

  await secureStore.set('user_id', '8');
  answer = 'a page in place of the settings';
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);
});

test('an answer from before a choice was saved doesn’t undo it', async () => {
  await secureStore.set('user_id', '9');
  let arrive = (_: unknown) => {};
  answer = new Promise((resolve) => {
    arrive = resolve;
  });
  const late = getActivitiesPrivateByDefault('token');
  await vi.waitFor(() => expect(requests.sent).toHaveLength(1));
  await rememberPrivateByDefault(true);
  arrive(settings(false));
  expect(await late).toBe(true);
  answer = null;
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);
});

test('only a plain true makes activities private; without a token they are private, and nothing is asked', async () => {
  answer = settings('true');
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);
  answer = settings(true);
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);
  expect(await getActivitiesPrivateByDefault(null)).toBe(true);
  expect(requests.sent).toHaveLength(2);
});
