import type { ApiRequestOptions } from '@/lib/api/client';
import type { RequestKeys } from '@/lib/api/requestKey';
import { requestAsUser } from '@/lib/session/asUser';
import { appendFile } from '@/platform/formFile';
import type { FormFile } from '@/platform/formFile.types';

/**
 * Sends one file in a form, as the part "file". Its keys are kept with it, so that another try adds no second one. Gives
 * the decoded answer, or null when it is none: the status alone says that the file has arrived.
 */
export async function uploadFile(
  path: string,
  file: FormFile,
  keys: RequestKeys,
  timeoutMs: number,
  options: Pick<ApiRequestOptions, 'redirectOnUnauthorized'> = {},
): Promise<unknown> {
  const body = new FormData();
  await appendFile(body, 'file', file);
  const reply = await requestAsUser(path, await keys.add({ ...options, method: 'POST', body, timeoutMs }));
  return reply.json().catch(() => null);
}
