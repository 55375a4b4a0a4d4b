import { asText } from '@/lib/api/read';
import { type Bounds, isOnEarth, type LngLat } from '@/lib/geo';
import type { AccountStorageOwner } from '@/lib/storage/accountKeys';
import type { StoredOfflinePack } from '@/platform/offlinePacks.types';

/** A map area kept for use without signal. */
export interface OfflineMapPack {
  /** The store's id; null until the store has created the area. */
  id: string | null;
  name: string;
  label: string;
  /** Whole percent; 100 only when complete. */
  percentage: number;
  sizeBytes: number;
  complete: boolean;
  styleId: string | null;
  /** Carries the token by which the area's tiles were saved. */
  styleURL: string | null;
  bounds: Bounds | null;
  /** Why the download ended; a text for engineers, see `offlineMapUserError`. */
  error: string | null;
  /** Shown in place of the progress figures. */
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

/** What the store keeps with an area, and gives back as it was. */
export type OfflineMapPackMetadata = Omit<OfflineMapStartRequest, 'minZoom' | 'maxZoom'> & {
  createdAt: number;
  ownerId: AccountStorageOwner;
};

export const isUnfinished = ({ complete, error }: OfflineMapPack): boolean => !complete && error === null;

const filledText = (value: unknown): string | null => (asText(value)?.trim() ? asText(value) : null);

/** The name under which a stored pack is known here. */
export const toPackName = ({ id, metadata }: StoredOfflinePack): string =>
  filledText(metadata.name)?.trim() ?? `scarrowden-legacy-${id}`;

/** The store may hold packs of others; they are none of our business. */
export const isTrackedPackName = (name: string): boolean => name.startsWith('scarrowden-');

/** What a stored pack says of itself, without asking for its progress. */
export const describedPack = ({ id, metadata }: StoredOfflinePack) => ({
  id,
  label: filledText(metadata.label) ?? filledText(metadata.name) ?? 'Offline area',
  styleId: asText(metadata.styleId),
  styleURL: asText(metadata.scarrowdenStyleURL ?? metadata.styleURL),
});

const normal = (text: string | null) => text?.trim().toLowerCase() ?? '';

/** Whether two downloads would save the same thing, whatever the case of their names. */
export const isSameArea = (a: Pick<OfflineMapPack, 'label' | 'styleId'>, b: typeof a): boolean =>
  normal(a.label) === normal(b.label) && normal(a.styleId) === normal(b.styleId);

/** The same for two requests to save the same thing. */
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
