import { estimateOfflineBoundsAreaKm, squareIn } from '@/lib/geo';
import { OFFLINE_REGION_PRESETS, offlineRegion } from '@/lib/offline/areaPresets';
import { AreaRefusal, labelForSquare, startOfflineAreaDownload, styleRefusal } from '@/lib/offline/areaStart';
import { appendOfflineMapDebugLog } from '@/lib/offline/diagnostics';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { removeSavedArea, tellAreaTrouble } from '@/lib/offline/savedAreas';
import { offlineMapLowStorageNotice } from '@/lib/offline/storageNotice';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { confirm } from '@/lib/ui/useAction';
import { files } from '@/platform/files';
import { mapCamera, visibleRegion } from './mapCamera';
import { closeOver, mapScreen } from './mapScreen';
import { mapStyle } from './mapStyle';

const LARGEST_SIDE_KM = 45;
/** The tap that opened the panel mustn't start a download too. */
const AFTER_OPENING_MS = 1800;

/** The style to save areas in; null when there is none, which the walker is told. */
function downloadableStyle(): string | null {
  const { activeStyleId } = mapStyle.getState();
  const refusal = styleRefusal(activeStyleId);
  if (refusal) tellAreaTrouble(refusal);
  return refusal ? null : activeStyleId;
}

async function readOfflineMapStorageNotice(): Promise<string> {
  return offlineMapLowStorageNotice(await files.freeBytes().catch(() => Number.NaN));
}

const start = (plan: Parameters<typeof startOfflineAreaDownload>[0]) =>
  startOfflineAreaDownload(plan).catch((error) =>
    tellAreaTrouble(error instanceof AreaRefusal ? error.message : String(error)),
  );

export async function downloadOfflineRegion(id: string) {
  if (Date.now() - mapScreen.getState().offlineOpenedAt < AFTER_OPENING_MS) return;
  const styleId = downloadableStyle();
  const preset = OFFLINE_REGION_PRESETS.find((region) => region.id === id);
  const region = offlineRegion(id);
  if (!styleId || !preset || !region) return;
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

/** Lays a square over the map, which stays in the middle of the view while the walker moves the map under it. */
export function chooseCustomOfflineArea() {
  if (!downloadableStyle()) return;
  closeOver();
  mapScreen.setState({ square: squareIn(mapCamera.getState().viewport.bounds) });
}

export const cancelOfflineAreaSelection = () => mapScreen.setState({ square: null });

whenAccountChanges(cancelOfflineAreaSelection);

export async function downloadCustomOfflineArea() {
  const styleId = downloadableStyle();
  const region = await visibleRegion();
  const square = region ? squareIn(region.bounds) : mapScreen.getState().square;
  if (!styleId) return;
  if (!square)
    return tellAreaTrouble('Could not read the map area for download. Move the map and try again.');
  if (estimateOfflineBoundsAreaKm(square).maxSideKm > LARGEST_SIDE_KM) {
    return tellAreaTrouble('Custom downloads are limited to a 45 km square. Zoom in, then try again.');
  }
  const isWanted = await confirm({
    title: 'Download current map area?',
    message: `This selected square will be available offline from overview through on-trail zoom. Scarrowden will show download progress in your notifications.${await readOfflineMapStorageNotice()}`,
    yes: 'Download',
  });
  if (!isWanted) return;
  cancelOfflineAreaSelection();
  void appendOfflineMapDebugLog(`Starting custom area download for bounds: ${JSON.stringify(square)}`);
  await start({ label: labelForSquare(square), bounds: square, styleId });
}

/** Downloads an area anew that has failed, where and as it was meant to be. */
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
  if (isWanted) await removeSavedArea(name);
}
