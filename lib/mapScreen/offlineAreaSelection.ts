import { squareIn } from '@/lib/geo';
import { canSaveStyle, saveRegion, saveSquare } from '@/lib/offline/savedAreas';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { mapCamera, resetRotation, visibleRegion } from './mapCamera';
import { closeOverlay, mapScreen } from './mapScreen';
import { mapStyle } from './mapStyle';

/**
 * Taps on a region are ignored for this long after the panel opens. Otherwise the tap that opened it could also start a
 * download.
 */
const AFTER_OPENING_MS = 1800;

export async function downloadOfflineRegion(id: string) {
  if (performance.now() - mapScreen.getState().offlineOpenedAt < AFTER_OPENING_MS) return;
  await saveRegion(id, mapStyle.getState().activeStyleId);
}

/** Shows a square in the middle of the map. It stays there while the user moves the map under it. */
export function chooseCustomOfflineArea() {
  if (!canSaveStyle(mapStyle.getState().activeStyleId)) return;
  closeOverlay();
  // Turn north up, because saved areas are aligned with north. On a turned map, their corners would be out of view.
  resetRotation();
  mapScreen.setState({ square: squareIn(mapCamera.getState().viewport.bounds) });
}

export const cancelOfflineAreaSelection = () => mapScreen.setState({ square: null });

onAccountChange(cancelOfflineAreaSelection);

export async function downloadCustomOfflineArea() {
  const region = await visibleRegion();
  const square = region ? squareIn(region.bounds) : mapScreen.getState().square;
  if (await saveSquare(square, mapStyle.getState().activeStyleId)) cancelOfflineAreaSelection();
}
