import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { secureStore } from '@/platform/secureStore';
import { getActivitiesPrivateByDefault } from './privacyDefault';

const fetched = vi.fn<typeof fetch>();
const answer = (body: unknown, status = 200) =>
  fetched.mockResolvedValueOnce(new Response(JSON.stringify(body), { status }));
const settings = (activitiesPrivateByDefault: unknown) => ({ visibility: { activitiesPrivateByDefault } });

beforeEach(() => vi.stubGlobal('fetch', fetched.mockReset()));
afterEach(() => vi.unstubAllGlobals());

test('without an answer the last one of this account counts, and private when there is none', async () => {
  await secureStore.set('user_id', '7');
  answer({}, 500);
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);

  answer(settings(false));
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);
  fetched.mockRejectedValueOnce(new TypeError('offline'));
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);

  await secureStore.set('user_id', '8');
  answer('a page in place of the settings');
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);
});

test('only a plain true makes activities private, and without a token nothing is asked', async () => {
  answer(settings('true'));
  expect(await getActivitiesPrivateByDefault('token')).toBe(false);
  answer(settings(true));
  expect(await getActivitiesPrivateByDefault('token')).toBe(true);
  expect(await getActivitiesPrivateByDefault(null)).toBe(false);
  expect(fetched).toHaveBeenCalledTimes(2);
});
