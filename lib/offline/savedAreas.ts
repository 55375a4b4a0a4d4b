import { confirm } from '@/lib/confirm';
import { type Bounds, estimateOfflineBoundsAreaKm } from '@/lib/geo';
import { SATELLITE } from '@/lib/maps/builtInStyles';
import { files } from '@/platform/files';
import { reportAreaError, savedAreas } from './areaList';
import { OFFLINE_REGION_PRESETS, offlineRegion } from './areaPresets';
import { AreaRefusal, labelForSquare, startOfflineAreaDownload } from './areaStart';
import { appendOfflineMapDebugLog, logOfflineFailure } from './diagnostics';
import type { OfflineMapPack } from './mapPack';
import { deleteOfflineHills } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';
import { offlineMapLowStorageNotice } from './storageNotice';

/**
 * The public interface to offline map areas: the list of them, how a map uses them, and what users can do with them.
 * Screens and components import only this file, and `savedHill` for a hill's page.
 */
export { savedAreas, useSavedAreas, watchSavedAreas } from './areaList';
export { OFFLINE_REGION_PRESETS, type OfflineRegionPreset } from './areaPresets';
export { saveOfflineHillPages } from './areaStart';
export { logOfflineFailure } from './diagnostics';
export { offlineMapUserError } from './downloadErrors';
export type { OfflineMapPack } from './mapPack';
export { type OfflineHillPackSummary, pauseOfflineHills } from './offlineHills';
export { useOfflineMapStyle } from './offlineMapStyle';

const LARGEST_SIDE_KM = 45;

/** Whether areas can be saved in this style. If not, this tells the user why. */
export function canSaveStyle(styleId: string | null): styleId is string {
  const isSatellite = styleId === SATELLITE;
  if (styleId && !isSatellite) return true;
  reportAreaError(
    isSatellite
      ? 'Satellite imagery cannot be saved for offline use. Switch to a Scarrowden map style first.'
      : 'The map style is still loading. Try again in a moment.',
  );
  return false;
}

async function readOfflineMapStorageNotice(): Promise<string> {
  return offlineMapLowStorageNotice(await files.freeBytes().catch(() => Number.NaN));
}

const start = (plan: Parameters<typeof startOfflineAreaDownload>[0]) =>
  startOfflineAreaDownload(plan).catch((error) =>
    reportAreaError(error instanceof AreaRefusal ? error.message : String(error)),
  );

/** Downloads one of the preset regions, if the user confirms. */
export async function saveRegion(id: string, styleId: string | null) {
  const preset = OFFLINE_REGION_PRESETS.find((region) => region.id === id);
  const region = offlineRegion(id);
  if (!canSaveStyle(styleId) || !preset || !region) return;
  const note = region.isLarge
    ? '\n\nLarge regions are downloaded at a lower offline zoom for reliability.'
    : '';
  const isWanted = await confirm({
    title: `Download ${preset.label}?`,
    message: `This includes an 8 km buffer around the region for car parks and route approaches. It saves reliable regional walking detail; very close inspection continues to use the ambient map cache. Scarrowden will show download progress in your notifications.${note}${await readOfflineMapStorageNotice()}`,
    yes: 'Download',
  });
  if (isWanted) await start({ label: preset.label, bounds: region.bounds, styleId });
}

/**
 * Downloads a square that the user has selected on the map. Resolves to false if it can't be saved or the user cancels.
 */
export async function saveSquare(square: Bounds | null, styleId: string | null): Promise<boolean> {
  if (!canSaveStyle(styleId)) return false;
  const refuse = (reason: string) => {
    reportAreaError(reason);
    return false;
  };
  if (!square) return refuse('Could not read the map area for download. Move the map and try again.');
  if (estimateOfflineBoundsAreaKm(square).maxSideKm > LARGEST_SIDE_KM) {
    return refuse('Custom downloads are limited to a 45 km square. Zoom in, then try again.');
  }
  const isWanted = await confirm({
    title: 'Download current map area?',
    message: `This selected square will be available offline from overview through on-trail zoom. Scarrowden will show download progress in your notifications.${await readOfflineMapStorageNotice()}`,
    yes: 'Download',
  });
  if (!isWanted) return false;
  void appendOfflineMapDebugLog(`Starting custom area download for bounds: ${JSON.stringify(square)}`);
  void start({ label: labelForSquare(), bounds: square, styleId });
  return true;
}

/** Resumes a failed download, or starts it again if it can't be resumed. */
export async function retryOfflineArea({ label, bounds, styleId }: OfflineMapPack) {
  if (bounds && styleId) await start({ label, bounds, styleId });
}

export async function removeOfflineArea(name: string) {
  const isWanted = await confirm({
    title: 'Remove offline area?',
    message: 'This will remove its downloaded map, hill pages and saved hill photos from this device.',
    yes: 'Remove',
    isDestructive: true,
  });
  if (!isWanted) return;
  try {
    // Delete the hill pages first: once the area is gone from the list, the user has no way to remove them. Delete them
    // again afterwards, in case a download of pages has started meanwhile.
    await deleteOfflineHills(name);
    await offlineMapDownloads.delete(name);
    await deleteOfflineHills(name);
    savedAreas.setState({ error: null });
    await offlineMapDownloads.hydrate();
  } catch (error) {
    void logOfflineFailure('Could not remove offline area', error);
    reportAreaError('Could not remove this offline area.');
  }
}
