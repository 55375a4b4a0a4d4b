import { roundHalfUp } from '@/lib/ui/format';

const MEBIBYTE = 1024 ** 2;
const GIBIBYTE = 1024 ** 3;

const OFFLINE_MAP_LOW_STORAGE_WARNING_BYTES = GIBIBYTE;

const isKnown = (bytes: number) => Number.isFinite(bytes) && bytes >= 0;

/** For example "512 MB", "1.5 GB" or "12 GB". Empty if the free space is unknown. */
function formatOfflineMapFreeStorage(bytes: number): string {
  if (!isKnown(bytes)) return '';
  const gibibytes = bytes / GIBIBYTE;
  if (gibibytes < 1) return `${roundHalfUp(bytes / MEBIBYTE)} MB`;
  return gibibytes < 10
    ? `${(roundHalfUp(gibibytes * 10) / 10).toFixed(1)} GB`
    : `${roundHalfUp(gibibytes)} GB`;
}

/** A warning for the question before a download. Empty unless the phone is low on storage. */
export function offlineMapLowStorageNotice(bytes: number): string {
  if (!isKnown(bytes) || bytes >= OFFLINE_MAP_LOW_STORAGE_WARNING_BYTES) return '';
  return `\n\nLow device storage: ${formatOfflineMapFreeStorage(bytes)} free. Offline areas can use several hundred MB or more. Free space first for a more reliable download.`;
}
