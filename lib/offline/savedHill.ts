import { type FellDetail, normaliseFellDetail } from '@/lib/hills/fellDetail';
import { readOfflineHill } from './offlineHills';

/** The phone's own copy, or null. */
export const readSavedHill = async (slug: string): Promise<FellDetail | null> =>
  normaliseFellDetail(await readOfflineHill(slug));
