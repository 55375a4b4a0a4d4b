import { asText } from '@/lib/api/read';
import { type Bounds, isOnEarth, type LngLat } from '@/lib/geo';
import type { AccountStorageOwner } from '@/lib/storage/accountKeys';
import type { StoredOfflinePack } from '@/platform/offlinePacks.types';

/** A map area that is saved for offline use, or still being downloaded. */
export interface OfflineMapPack {
  /** The area's id in the phone's map store. Null until the store has created it. */
  id: string | null;
  name: string;
  label: string;
  /** Whole percent; 100 only when complete. */
  percentage: number;
  sizeBytes: number;
  complete: boolean;
  styleId: string | null;
  /** Contains the token with which the area's tiles were downloaded. */
  styleURL: string | null;
  bounds: Bounds | null;
  /** Why the download failed, as raw text. `offlineMapUserError` makes it readable for users. */
  error: string | null;
  /** Shown instead of the progress. */
  statusMessage: string | null;
}

export interface OfflineMapStartRequest {
  name: string;
  label: string;
  styleURL: string;
  /** North-east and south-west corner. */
  bounds: [LngLat, LngLat];
  minZoom: number;
  maxZoom: number;
  styleId: string;
}

/** The phone's map store saves this with each area and returns it unchanged. */
export type OfflineMapPackMetadata = Omit<OfflineMapStartRequest, 'minZoom' | 'maxZoom'> & {
  createdAt: number;
  ownerId: AccountStorageOwner;
};

export const isUnfinished = ({ complete, error }: OfflineMapPack): boolean => !complete && error === null;

const filledText = (value: unknown): string | null => (asText(value)?.trim() ? asText(value) : null);

/** The name that the app uses for an area in the phone's map store. */
export const toPackName = ({ id, metadata }: StoredOfflinePack): string =>
  filledText(metadata.name)?.trim() ?? `scarrowden-legacy-${id}`;

/** The phone's map store may also contain areas that the app doesn't manage. They are ignored. */
export const isTrackedPackName = (name: string): boolean => name.startsWith('scarrowden-');

/** The details of a stored area that are known without asking for its progress. */
export const describedPack = ({ id, metadata }: StoredOfflinePack) => ({
  id,
  label: filledText(metadata.label) ?? filledText(metadata.name) ?? 'Offline area',
  styleId: asText(metadata.styleId),
  styleURL: asText(metadata.scarrowdenStyleURL ?? metadata.styleURL),
});

const normal = (text: string | null) => text?.trim().toLowerCase() ?? '';

/** Whether two downloads save the same area in the same style. Upper and lower case don't matter. */
export const isSameArea = (a: Pick<OfflineMapPack, 'label' | 'styleId'>, b: typeof a): boolean =>
  normal(a.label) === normal(b.label) && normal(a.styleId) === normal(b.styleId);

/** A key that is equal for two requests to save the same area. */
export function makeOfflineDownloadStartRequestKey({
  styleId,
  label,
  minZoom,
  maxZoom,
  bounds,
}: Pick<OfflineMapStartRequest, 'styleId' | 'label' | 'minZoom' | 'maxZoom' | 'bounds'>): string {
  const corners = bounds.map(([lng, lat]) => `${lng.toFixed(6)},${lat.toFixed(6)}`).join('|');
  return [normal(styleId), normal(label), minZoom, maxZoom, corners].join('::');
}

export function isValidArea([northEast, southWest]: OfflineMapStartRequest['bounds']): boolean {
  const differ = (a: number, b: number) => Math.abs(a - b) >= Number.EPSILON;
  return (
    isOnEarth(northEast) &&
    isOnEarth(southWest) &&
    differ(northEast[0], southWest[0]) &&
    differ(northEast[1], southWest[1])
  );
}
