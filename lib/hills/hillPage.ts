import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';
import { network } from '@/platform/network';
import { type FellDetail, normaliseFellDetail } from './fellDetail';

/**
 * Loads a hill's page from the service. Offline, it fails at once, so that the user doesn't wait for a request that
 * can't succeed.
 */
export async function loadFell(
  slug: string,
  signal: AbortSignal,
  read = normaliseFellDetail,
): Promise<FellDetail> {
  if (!slug) throw new Error('Fell not found');
  if (!network.isOnline()) {
    throw new Error(
      'This hill page is not saved offline. Add hill pages to your saved area in Map → Layers → Offline maps when connected.',
    );
  }
  const hill = read(await fetchJsonAsVisitor(`/fells/${encodeURIComponent(slug)}`, { signal }));
  if (!hill) throw new Error('Invalid fell response');
  return hill;
}

/** The URL of the hill's photo, or "". Some pages have a "no photo yet" picture, which doesn't count. */
export function hillPhoto({ imageUrl, offlineSavedAt, offlinePhotoUri }: FellDetail): string {
  if (offlineSavedAt) return offlinePhotoUri ?? '';
  if (!imageUrl || /placeholder|coming_soon/.test(imageUrl)) return '';
  return normaliseSafeHttpsUrl(imageUrl, WEB_BASE_URL) ?? '';
}
