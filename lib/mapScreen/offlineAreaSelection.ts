import { type Bounds, placeOnMap } from '@/lib/geo';
import { canSaveStyle, saveRegion, saveSquare } from '@/lib/offline/savedAreas';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { type Box, findFreeSquare } from './freeSquare';
import { mapCamera, resetRotation, visibleRegion } from './mapCamera';
import { closeOverlay, mapScreen } from './mapScreen';
import { mapStyle } from './mapStyle';

/**
 * Taps on a region are ignored for this long after the panel opens. Otherwise the tap that opened it could also start a
 * download.
 */
const AFTER_OPENING_MS = 1800;

export async function downloadOfflineRegion(id: string) {
  if (Date.now() - mapScreen.getState().offlineOpenedAt < AFTER_OPENING_MS) return;
  await saveRegion(id, mapStyle.getState().activeStyleId);
}

/** The map without the part behind the status bar. The map screen measures it when it opens. */
let screen: Box = { left: 0, top: 0, right: 360, bottom: 640 };
const controls = new Map<string, Box>();
/** While the user confirms the download, the square stays on its area, even if the map is still gliding. */
let isConfirming = false;

const isSelecting = () => mapScreen.getState().square !== null && !isConfirming;

function showSquare(view: Bounds) {
  const { left, top, right, bottom } = findFreeSquare(screen, controls.values());
  const [west, north] = placeOnMap(view, left / screen.right, top / screen.bottom);
  const [east, south] = placeOnMap(view, right / screen.right, bottom / screen.bottom);
  mapScreen.setState({ square: [west, south, east, north] });
}

/** Keeps the square in its place on the screen while the map moves under it. */
export function moveSquareWithMap(view: Bounds) {
  if (isSelecting()) showSquare(view);
}

/** Places the square again after the room for it has changed. */
async function placeSquareAgain() {
  if (!isSelecting()) return;
  const region = await visibleRegion();
  if (region) moveSquareWithMap(region.bounds);
}

/** `box` is the map without the part behind the status bar. */
export function setScreenBox(box: Box) {
  screen = box;
  void placeSquareAgain();
}

/** Registers which part of the map a control covers, or null when the control is removed. */
export function setControlBox(name: string, box: Box | null) {
  if (box) controls.set(name, box);
  else controls.delete(name);
  void placeSquareAgain();
}

/** Shows a square on the map. Its place on the screen stays the same while the user moves the map under it. */
export function chooseCustomOfflineArea() {
  if (!canSaveStyle(mapStyle.getState().activeStyleId)) return;
  closeOverlay();
  // Turn north up, because saved areas are aligned with north. On a turned map, their corners would be out of view.
  resetRotation();
  showSquare(mapCamera.getState().viewport.bounds);
}

export const cancelOfflineAreaSelection = () => mapScreen.setState({ square: null });

onAccountChange(cancelOfflineAreaSelection);

export async function downloadCustomOfflineArea() {
  isConfirming = true;
  const { square } = mapScreen.getState();
  const isStarted = await saveSquare(square, mapStyle.getState().activeStyleId).finally(() => {
    isConfirming = false;
  });
  if (isStarted) cancelOfflineAreaSelection();
  else await placeSquareAgain();
}
