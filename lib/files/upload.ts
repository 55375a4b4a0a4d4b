import { type ApiRequestOptions, apiRequest } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { withSessionToken } from '@/lib/session/asUser';
import { appendFile } from '@/platform/formFile';
import type { FormFile } from '@/platform/formFile.types';

/**
 * Uploads one file as the form field "file". The caller keeps `keys` for retries, so that the file isn't
 * added twice. Resolves to the decoded reply, or to null if it has none: the status alone tells success.
 */
export async function uploadFile(
  path: string,
  file: FormFile,
  keys: IdempotencyKeys,
  timeoutMs: number,
  options: Pick<ApiRequestOptions, 'redirectOnUnauthorized'> = {},
): Promise<unknown> {
  // Reading a large file takes a moment. The user who is signed in before that is the one who sends it.
  const reply = await withSessionToken(async (token) => {
    const body = new FormData();
    await appendFile(body, 'file', file);
    return apiRequest(path, await keys.add({ ...options, method: 'POST', body, timeoutMs, token }));
  });
  return reply.json().catch(() => null);
}
