import { afterEach, expect, it, vi } from 'vitest';
import { secureStore } from '@/platform/secureStore';
import { askAsUser } from './asUser';

afterEach(() => void vi.unstubAllGlobals());

it('gives no answer to whoever has signed in meanwhile', async () => {
  await secureStore.set('api_token', 'ann');
  vi.stubGlobal('fetch', async () => Response.json({ likes: 3 }));
  expect(await askAsUser('/feed')).toEqual({ likes: 3 });
  vi.stubGlobal('fetch', async () => {
    await secureStore.set('api_token', 'bert');
    return Response.json({ likes: 3 });
  });
  await expect(askAsUser('/feed')).rejects.toThrow('cancelled');
});
