import { expect, it } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { createRequestQueue, fetchJsonAsUser, requestAsUser } from './asUser';
import { forgetAccount } from './onAccountChange';

it('never passes an answer on to the next account', async () => {
  await secureStore.set('api_token', 'ann');
  answerRequests(() => ({ likes: 3 }));
  expect(await fetchJsonAsUser('/feed')).toEqual({ likes: 3 });
  answerRequests(async () => {
    await secureStore.set('api_token', 'bert');
    return { likes: 3 };
  });
  await expect(fetchJsonAsUser('/feed')).rejects.toThrow('cancelled');
});

it('tells only the account itself that its session has expired', async () => {
  await secureStore.set('api_token', 'ann');
  answerRequests(async () => {
    await secureStore.remove('api_token');
    return 401;
  });
  await expect(fetchJsonAsUser('/feed')).rejects.toThrow('Your session has expired.');
  await secureStore.set('api_token', 'ann');
  answerRequests(async () => {
    await secureStore.set('api_token', 'bert');
    return 401;
  });
  await expect(fetchJsonAsUser('/feed')).rejects.toThrow('cancelled');
});

it('counts what the service no longer knows as deleted, and nothing else', async () => {
  await secureStore.set('api_token', 'ann');
  answerRequests(() => 404);
  expect(await fetchJsonAsUser('/walks/1', { method: 'DELETE' })).toBeNull();
  await requestAsUser('/walks/1/bin', { method: 'POST', deletes: true });
  await expect(requestAsUser('/walks/1', { method: 'PATCH' })).rejects.toThrow('could not be found');
  answerRequests(() => 403);
  await expect(requestAsUser('/walks/1', { method: 'DELETE' })).rejects.toThrow('permission');
});

it('cancels waiting requests when the account changes', async () => {
  await secureStore.set('api_token', 'ann');
  const { taken } = answerRequests(async () => {
    await secureStore.set('api_token', 'bert');
    forgetAccount();
  });
  const inOrder = createRequestQueue();
  const changes = ['/first', '/second'].map((path) =>
    inOrder(() => requestAsUser(path, { method: 'PATCH' })),
  );
  for (const change of await Promise.allSettled(changes)) {
    expect(change).toMatchObject({ reason: { kind: 'cancelled' } });
  }
  expect(taken()).toEqual(['PATCH /first']);
  await inOrder(() => requestAsUser('/third'));
});
