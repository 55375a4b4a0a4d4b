import { resolveUrl } from '@/lib/api/address';
import { assertSafeAuthenticatedDestination } from '@/lib/api/client';
import { withSessionToken } from '@/lib/session/asUser';
import { files } from '@/platform/files';
import type { DownloadOptions } from '@/platform/files.types';

const DEFAULT_LIMIT_MS = 30_000;

export class FileDownloadTimeoutError extends Error {
  override readonly name = 'FileDownloadTimeoutError';

  constructor() {
    super('This download is taking longer than expected. Please try again.');
  }
}

/**
 * Downloads to a file that the caller must delete, even after a failure. An error status does not reject:
 * only 200 means that the file has arrived.
 */
export async function downloadFileWithTimeout(
  from: string,
  to: string,
  options: Omit<DownloadOptions, 'signal'> = {},
  limitMs = DEFAULT_LIMIT_MS,
) {
  const controller = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeOut = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new FileDownloadTimeoutError());
      controller.abort();
    }, limitMs);
  });
  const download = files.download(from, to, { ...options, signal: controller.signal });
  // After a timeout, nothing else handles this promise's rejection.
  download.catch(() => {});
  try {
    return { ...(await Promise.race([download, timeOut])), uri: to };
  } finally {
    clearTimeout(timer);
  }
}

/** Like `downloadFileWithTimeout`, but as the signed-in user. Paths are relative to the mobile API. */
export function downloadAsUser(path: string, to: string, limitMs?: number) {
  return withSessionToken((token) => {
    const address = resolveUrl(path);
    assertSafeAuthenticatedDestination(address);
    return downloadFileWithTimeout(address, to, { headers: { Authorization: `Bearer ${token}` } }, limitMs);
  });
}

const SHORTEST_GPX = 80;

/** Whether a download is a GPX document with a track or a route, and not an error message. */
export const isUsableGpxText = (text: unknown): boolean =>
  typeof text === 'string' && text.trim().length >= SHORTEST_GPX && /<(?:trkpt|rtept)(?!\w)/i.test(text);
