import { squareIn } from '@/lib/geo';
import { canSaveStyle, saveRegion, saveSquare } from '@/lib/offline/savedAreas';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { lieFlat, mapCamera, visibleRegion } from './mapCamera';
import { closeOver, mapScreen } from './mapScreen';
import { mapStyle } from './mapStyle';

/** The tap that opened the panel mustn't start a download too. */
const AFTER_OPENING_MS = 1800;

export async function downloadOfflineRegion(id: string) {
  if (Date.now() - mapScreen.getState().offlineOpenedAt < AFTER_OPENING_MS) return;
  await saveRegion(id, mapStyle.getState().activeStyleId);
}

/** Lays a square over the map, which stays in the middle of the view while the walker moves the map under it. */
export function chooseCustomOfflineArea() {
  if (!canSaveStyle(mapStyle.getState().activeStyleId)) return;
  closeOver();
  // A saved area's sides lead north and east: on a turned map they would end out of sight.
  lieFlat();
  mapScreen.setState({ square: squareIn(mapCamera.getState().viewport.bounds) });
}

export const cancelOfflineAreaSelection = () => mapScreen.setState({ square: null });

whenAccountChanges(cancelOfflineAreaSelection);

export async function downloadCustomOfflineArea() {
  const region = await visibleRegion();
  const square = region ? squareIn(region.bounds) : mapScreen.getState().square;
  if (await saveSquare(square, mapStyle.getState().activeStyleId)) cancelOfflineAreaSelection();
}
