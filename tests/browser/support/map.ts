import type { Page } from 'playwright-core';
import { button } from './screen';

/** What the map shows when it is first opened. */
const START = { lng: -3.088, lat: 54.46, zoom: 11 };
export const STICKLE_TARN = { lng: -3.101, lat: 54.4592 };

export async function openMap(page: Page) {
  await page.goto('/map');
  await waitForMap(page);
}

/**
 * Waits until the map is completely drawn and the loading notice is gone. Behind that notice, the map first
 * draws an empty version of itself.
 */
export async function waitForMap(page: Page) {
  await page.waitForSelector(
    ':root:not(:has([aria-label="Loading map data"])) [aria-label="Map of hills"] [aria-busy=false]',
    // Without a graphics card, this can take long on a busy machine.
    { timeout: 45_000 },
  );
  // For a moment after it has stopped moving, the map ignores presses.
  await page.waitForTimeout(300);
}

/** The position of a place on the screen. Correct only while the map hasn't been moved. */
export async function pixelOf(page: Page, { lng, lat }: { lng: number; lat: number }) {
  const worldPx = 512 * 2 ** START.zoom;
  const x = (degrees: number) => (degrees / 360) * worldPx;
  const y = (degrees: number) =>
    (-Math.log(Math.tan(Math.PI / 4 + (degrees * Math.PI) / 360)) / (2 * Math.PI)) * worldPx;
  const box = (await page.getByLabel('Map of hills').boundingBox())!;
  return {
    x: box.x + box.width / 2 + x(lng) - x(START.lng),
    y: box.y + box.height / 2 + y(lat) - y(START.lat),
  };
}

/** The map's colour at a place. Correct only while the map hasn't been moved. */
export async function colourAt(page: Page, place: typeof STICKLE_TARN) {
  const { x, y } = await pixelOf(page, place);
  const picture = await page.screenshot({ clip: { x, y, width: 1, height: 1 } });
  return page.evaluate(async (data) => {
    const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
    const canvas = new OffscreenCanvas(1, 1).getContext('2d')!;
    canvas.drawImage(image, 0, 0);
    return [...canvas.getImageData(0, 0, 1, 1).data].join();
  }, picture.toString('base64'));
}

/** Opens the panel with the map areas that are saved for offline use. */
export async function openOfflineMaps(page: Page) {
  await button(page, 'Map layers').click();
  await button(page, 'Offline maps').click();
}

/** Puts the selection square on the current view and saves the area inside it. */
export async function saveThisArea(page: Page) {
  await openOfflineMaps(page);
  await button(page, /Choose a custom area/).click();
  await button(page, 'Download area').click();
  await button(page, 'Download').click();
}
