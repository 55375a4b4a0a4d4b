import { WEB_BASE_URL } from '@/lib/api/address';
import { apiRequest } from '@/lib/api/client';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { files } from '@/platform/files';
import { fitsOfflinePhotoBudget } from './areaHills';

const PHOTO_TYPES = new Set(['image/jpeg', 'image/png', 'image/webp']);
/** Photos are only saved while this much space stays free on the phone. */
const STORAGE_RESERVE_BYTES = 52_428_800;
const DOWNLOAD_LIMIT_MS = 20_000;

/** The photo's size according to the server. Null if its type or size isn't accepted. */
async function announcedBytes(address: string, areaBytes: number, signal: AbortSignal) {
  const options = { method: 'HEAD', signal, timeoutMs: 10_000, redirectOnUnauthorized: false };
  const reply = await apiRequest(address, options);
  const [type = ''] = reply.header('content-type')?.split(';') ?? [];
  const bytes = Number(reply.header('content-length'));
  const isWanted = PHOTO_TYPES.has(type.trim().toLowerCase()) && fitsOfflinePhotoBudget(bytes, areaBytes);
  return isWanted ? bytes : null;
}

/** Returns the number of bytes saved. Photos are optional, so this returns 0 on any failure instead of rejecting. */
export async function savePhoto(
  imageUrl: unknown,
  path: string,
  areaBytes: number,
  signal: AbortSignal,
): Promise<number> {
  const address = normaliseSafeHttpsUrl(imageUrl, WEB_BASE_URL);
  if (!address || /placeholder|coming_soon/.test(address)) return 0;
  const pending = `${path}.pending`;
  try {
    const announced = await announcedBytes(address, areaBytes, signal);
    if (!announced || (await files.freeBytes()) < announced + STORAGE_RESERVE_BYTES) return 0;
    const tooLarge = new AbortController();
    const { status, size } = await files.download(address, pending, {
      signal: AbortSignal.any([signal, tooLarge.signal, AbortSignal.timeout(DOWNLOAD_LIMIT_MS)]),
      onProgress(received) {
        if (received > 0 && !fitsOfflinePhotoBudget(received, areaBytes)) tooLarge.abort();
      },
    });
    if (signal.aborted || status !== 200 || !fitsOfflinePhotoBudget(size, areaBytes)) return 0;
    await files.move(pending, path);
    return size;
  } catch {
    return 0;
  } finally {
    await files.remove(pending).catch(() => {});
  }
}
