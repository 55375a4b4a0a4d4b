import { beforeEach, expect, it, vi } from 'vitest';
import { secureStore } from '@/platform/secureStore';
import { currentSession, refreshSession, sessionStore } from './currentSession';
import { onAccountChange } from './onAccountChange';

const store = (values: Record<string, string>) =>
  Promise.all(Object.entries(values).map(([key, value]) => secureStore.set(key, value)));

beforeEach(() => sessionStore.setState({ session: undefined, endedBy: null }));

it('doesn’t take an unreadable key store for a signed-out user', async () => {
  await store({ api_token: 'ann', user_id: '7', user_name: 'Ann', user_role: 'admin' });
  const get = vi.spyOn(secureStore, 'get').mockRejectedValue(new Error('Locked'));
  expect(await currentSession()).toBeUndefined();
  get.mockRestore();
  expect(await currentSession()).toEqual({
    token: 'ann',
    userId: '7',
    name: 'Ann',
    image: null,
    role: 'admin',
  });
  await secureStore.remove('api_token');
  expect(await refreshSession()).toBeNull();
});

it('tells the stores to forget an account when another one signs in', async () => {
  await store({ api_token: 'ann', user_id: '7' });
  await refreshSession();
  const forget = vi.fn();
  onAccountChange(forget);
  await store({ api_token: 'ann', user_image: 'https://scarrowden.example/a.jpg' });
  await refreshSession();
  expect(forget).not.toHaveBeenCalled();
  await store({ api_token: 'ben', user_id: '8' });
  await refreshSession();
  expect(forget).toHaveBeenCalledOnce();
});
