import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { testApp } from './support/app';

const app = testApp();

const START = { lng: -3.088, lat: 54.46, zoom: 11 };
const STICKLE_TARN = { lng: -3.101, lat: 54.4592 };

async function openMap(page: Page) {
  await page.goto('/map');
  await drawn(page);
}

const drawn = (page: Page) => page.waitForSelector('[aria-label="Map of hills"] [aria-busy=false]');

/** Where a place lies on the screen while the map hasn't been moved. */
async function pixelOf(page: Page, { lng, lat }: { lng: number; lat: number }) {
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

async function colourAt(page: Page, place: typeof STICKLE_TARN) {
  const { x, y } = await pixelOf(page, place);
  const picture = await page.screenshot({ clip: { x, y, width: 1, height: 1 } });
  return page.evaluate(async (data) => {
    const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
    const canvas = new OffscreenCanvas(1, 1).getContext('2d')!;
    canvas.drawImage(image, 0, 0);
    return [...canvas.getImageData(0, 0, 1, 1).data].join();
  }, picture.toString('base64'));
}

test('an area is saved with its hill pages, and both are there without signal', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await openMap(page);
  const water = await colourAt(page, STICKLE_TARN);
  await page.getByLabel('Maps without signal').click();
  await page.getByText('Save this area').click();
  await page.getByText('Map ready without signal').waitFor();
  await page.getByText(/^([1-9]\d*) of \1 hill pages/).waitFor();

  // The map that is open takes further tiles from the saved area at once.
  const askedBefore = asked.length;
  const tarn = await pixelOf(page, STICKLE_TARN);
  await page.mouse.dblclick(tarn.x, tarn.y);
  await page.waitForSelector('[aria-label="Map of hills"] [aria-busy=true]');
  await drawn(page);
  expect(asked.slice(askedBefore).filter((address) => address.includes('-tiles/'))).toEqual([]);

  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await page.context().setOffline(true);
  await page.reload();
  await drawn(page);
  // Only the saved tiles know of the tarn: without them there is bare land.
  expect(await colourAt(page, STICKLE_TARN)).toBe(water);

  const hills = await (await fetch(`${app.origin}/fells.geojson`)).json();
  const highRaise = hills.features.find(
    (hill: { properties: { name: string } }) => hill.properties.name === 'High Raise',
  );
  const [lng, lat] = highRaise.geometry.coordinates;
  const { x, y } = await pixelOf(page, { lng, lat });
  await page.mouse.click(x, y);
  await page.getByText('Open hill page').click();
  await page.getByText('Saved hill page').waitFor();
  await page.getByText('Borrowdale volcanic rocks').waitFor();
  // The app carries its land and park names itself.
  expect(asked.filter((address) => address.includes('.geojson'))).toEqual([]);
});

test('a download that was cut off half-way goes on where it stopped when the app starts again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const areaTile = /-tiles\/.*offlineToken=/;
  const kept = new Set<string>();
  page.on('requestfinished', (request) => areaTile.test(request.url()) && kept.add(request.url()));
  await page.route(areaTile, (route) =>
    kept.size < 50 ? route.continue() : route.abort('internetdisconnected'),
  );
  await openMap(page);
  await page.getByLabel('Maps without signal').click();
  await page.getByText('Save this area').click();
  await page.getByText('Connection interrupted').waitFor();

  const keptBefore = new Set(kept);
  const askedAgain: string[] = [];
  page.on('request', (request) => {
    if (keptBefore.has(request.url())) askedAgain.push(request.url());
  });
  await page.unrouteAll();
  await page.reload();
  await drawn(page);
  await page.getByLabel('Maps without signal').click();
  await page.getByText('Map ready without signal').waitFor();
  expect(keptBefore.size).toBeGreaterThanOrEqual(50);
  expect(kept.size).toBeGreaterThan(keptBefore.size);
  expect(askedAgain).toEqual([]);
});
