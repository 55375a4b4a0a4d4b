import { askAsUser } from '@/lib/session/asUser';
import { appendFile } from '@/platform/formFile';
import type { FormFile } from '@/platform/formFile.types';

/** Sends one file in a form, as the part "file", and gives the decoded answer. */
export async function uploadFile(path: string, file: FormFile, timeoutMs: number): Promise<unknown> {
  const body = new FormData();
  await appendFile(body, 'file', file);
  return askAsUser(path, { method: 'POST', body, timeoutMs });
}
