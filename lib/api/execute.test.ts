import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { executeApiRequest } from './execute';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const TOO_LONG = 'This is taking longer than expected. Please try again.';

/** A server whose replies never arrive, or whose bodies never end, unless the request is aborted. */
const silent = (init: RequestInit | undefined) =>
  new Promise<never>((_, reject) =>
    init?.signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError'))),
  );

const replying = (status: number, body: string) => async () => new Response(body, { status });

it.each([
  ['POST', 4000],
  [undefined, 16_000],
])('gives up on a reply whose body never ends, to %s after %i ms', async (method, limit) => {
  const fetchImpl = async (_: unknown, init?: RequestInit) =>
    ({ ok: true, status: 200, text: () => silent(init) }) as unknown as Response;
  const fail = vi.fn();
  void executeApiRequest('https://a.example/', { method, timeoutMs: 4000 }, { fetchImpl }).catch(fail);
  await vi.advanceTimersByTimeAsync(limit - 1);
  expect(fail).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(fail.mock.lastCall).toMatchObject([{ name: 'ApiError', message: TOO_LONG, status: undefined }]);
});

it('rejects a reply that was cut off half-way', async () => {
  // On the phone, text() doesn't reject when the request is aborted. It returns what has arrived so far.
  const fetchImpl = async (_: unknown, init?: RequestInit) =>
    ({ ok: true, status: 200, text: () => silent(init).catch(() => '{"walks":[') }) as unknown as Response;
  const request = executeApiRequest('https://a.example/', { timeoutMs: 4000 }, { fetchImpl });
  const failure = expect(request).rejects.toMatchObject({ kind: 'timed out', message: TOO_LONG });
  await vi.advanceTimersByTimeAsync(16_000);
  await failure;
});

it.each([
  ['<!DOCTYPE html>\n<h1>Welcome</h1>', false],
  ['\n<!-- Guests --><HTML>', false],
  ['OK', true],
  ['', true],
])('counts the login page of a public Wi-Fi as no reply, but no other text: %j', async (body, isAnswer) => {
  const fetchImpl = async () => new Response(body, { headers: { 'Content-Type': 'text/html' } });
  const answer = executeApiRequest('https://a.example/', {}, { fetchImpl });
  await (isAnswer
    ? expect(answer).resolves.toMatchObject({ ok: true })
    : expect(answer).rejects.toMatchObject({ kind: 'no reply' }));
});

it('tells a cancelled request from a lost connection', async () => {
  const cancelled = AbortSignal.abort();
  const fetchImpl = async (_: unknown, init?: RequestInit) => {
    if (init?.signal?.aborted) throw new DOMException('Aborted', 'AbortError');
    throw new TypeError('Failed to fetch');
  };
  await expect(executeApiRequest('https://a.example/', { signal: cancelled }, { fetchImpl })).rejects.toThrow(
    'The request was cancelled.',
  );
  await expect(executeApiRequest('https://a.example/', {}, { fetchImpl })).rejects.toThrow(
    'Could not connect to Scarrowden. Check your connection and try again.',
  );
});

it.each([
  [{ token: 'abc' }, 1],
  [{}, 0],
  [{ token: 'abc', redirectOnUnauthorized: false }, 0],
])('ends the session after a 401 only when a signed-in request asks for it: %o', async (options, calls) => {
  const onUnauthorized = vi.fn(async () => {});
  const request = executeApiRequest('https://a.example/', options, {
    fetchImpl: replying(401, ''),
    onUnauthorized,
  });
  await expect(request).rejects.toMatchObject({ status: 401 });
  expect(onUnauthorized).toHaveBeenCalledTimes(calls);
});

it('passes on the service’s error message and code', async () => {
  const fetchImpl = replying(409, '{"error":"Changed meanwhile","code":"OUTDATED"}');
  await expect(executeApiRequest('https://a.example/', {}, { fetchImpl })).rejects.toMatchObject({
    message: 'Changed meanwhile',
    kind: 'refused',
    code: 'OUTDATED',
  });
});

it('hands back an error reply when asked to', async () => {
  const fetchImpl = replying(500, '{"code":"x"}');
  const reply = await executeApiRequest('https://a.example/', { throwOnHttpError: false }, { fetchImpl });
  expect([reply.ok, reply.status, await reply.json()]).toEqual([false, 500, { code: 'x' }]);
});
