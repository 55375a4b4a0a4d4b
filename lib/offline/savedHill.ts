import { type FellDetail, normaliseFellDetail } from '@/lib/hills/fellDetail';
import { readOfflineHill } from './offlineHills';

/** The hill's page as saved on the phone, or null. */
export const readSavedHill = async (slug: string): Promise<FellDetail | null> =>
  normaliseFellDetail(await readOfflineHill(slug));
