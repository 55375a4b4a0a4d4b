import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';

/** The service sends pictures as full addresses, as paths, or as files in its "public" folder. */
function cleanPath(path: string): string {
  const clean = path
    .replaceAll('\\', '/')
    .replace(/^public\//, '/')
    .replace(/^\/public\//, '/');
  return clean.startsWith('http') || clean.startsWith('/') ? clean : `/${clean}`;
}

export function guideImageUri(path: string | null | undefined): string | null {
  if (!path) return null;
  const clean = cleanPath(path);
  return clean.startsWith('http') ? clean : WEB_BASE_URL + clean;
}

/** Like `guideImageUri`, but returns null for an unsafe address. */
export const sanitizeImageUri = (path: string | null | undefined): string | null =>
  path ? normaliseSafeHttpsUrl(cleanPath(path), WEB_BASE_URL) : null;
