import type { ApiRequestOptions } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { requestAsUser } from '@/lib/session/asUser';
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
  const body = new FormData();
  await appendFile(body, 'file', file);
  const reply = await requestAsUser(path, await keys.add({ ...options, method: 'POST', body, timeoutMs }));
  return reply.json().catch(() => null);
}
