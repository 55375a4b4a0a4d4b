import { expect, it } from 'vitest';
import { ApiError, requestCancelled } from './errors';
import { line, listen } from './line';

it('takes a line for silent only while nothing at all comes through', async () => {
  const lost = new ApiError('No connection');
  const hear = async (...requests: Promise<unknown>[]) => {
    requests.forEach(listen);
    await Promise.allSettled(requests);
    return line.getState().isSilent;
  };
  const slow = new Promise((_, reject) => setTimeout(reject, 10, lost));
  expect(await hear(slow, Promise.resolve())).toBe(false);
  expect(await hear(Promise.reject(lost))).toBe(true);
  expect(await hear(Promise.reject(requestCancelled()))).toBe(true);
  expect(await hear(Promise.reject(new ApiError('Busy', 503)))).toBe(false);
});
