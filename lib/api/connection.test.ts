import { expect, it, onTestFinished, vi } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setOnline } from '@/platform/network.node';
import { apiRequest, pollWhileUnreachable } from './client';
import { connection, trackResponse } from './connection';
import { ApiError, requestCancelled } from './errors';

it('counts the connection as unresponsive only while no request at all is answered', async () => {
  const lost = new ApiError('No connection');
  const hear = async (...requests: Promise<unknown>[]) => {
    for (const request of requests) trackResponse(request);
    await Promise.allSettled(requests);
    return connection.getState().isUnresponsive;
  };
  const slow = new Promise((_, reject) => setTimeout(reject, 10, lost));
  expect(await hear(slow, Promise.resolve())).toBe(false);
  expect(await hear(Promise.reject(lost))).toBe(true);
  expect(await hear(Promise.reject(requestCancelled()))).toBe(true);
  expect(await hear(Promise.reject(new ApiError('Busy', 503)))).toBe(false);
});

it('doesn’t count the connection as unresponsive because of a single unanswered request', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const isSilentAfter = async (answer: (request: { path: string }) => unknown) => {
    answerRequests(answer);
    apiRequest('/slow').catch(() => {});
    await vi.advanceTimersByTimeAsync(25_000);
    return connection.getState().isUnresponsive;
  };
  const never = new Promise(() => {});
  expect(await isSilentAfter(({ path }) => path === '/slow' && never)).toBe(false);
  expect(await isSilentAfter(() => never)).toBe(true);
});

it.each([
  ['within a minute', () => vi.advanceTimersByTimeAsync(60_000)],
  [
    'at once when the phone is back online',
    async () => {
      setOnline(false);
      setOnline(true);
      await vi.advanceTimersByTimeAsync(100);
    },
  ],
])('notices %s that the service answers again, even without other requests', async (_, pass) => {
  vi.useFakeTimers();
  const stop = pollWhileUnreachable();
  onTestFinished(() => {
    stop();
    vi.useRealTimers();
  });
  answerRequests(noConnection);
  await apiRequest('/feed').catch(() => {});
  const { sent } = answerRequests(() => ({}));
  await pass();
  expect(connection.getState().isUnresponsive).toBe(false);
  expect(sent.length).toBe(1);
});
