import { expect, test } from 'vitest';
import { testApp } from './support/app';
import {
  colourAt,
  openMap,
  openOfflineMaps,
  pixelOf,
  STICKLE_TARN,
  saveThisArea,
  waitForMap,
} from './support/map';
import { button } from './support/screen';

const app = testApp();

test('an area is saved with its hill pages and their photos, and all are there without signal', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await openMap(page);
  const water = await colourAt(page, STICKLE_TARN);
  await saveThisArea(page);
  await openOfflineMaps(page);
  await page.getByText(/^Map saved · /).waitFor();
  await page.getByText(/^Hill pages: ([1-9]\d*) of \1 /).waitFor();
  await page.getByRole('switch', { name: 'Save hill photos too' }).click();
  await button(page, /^Save available photos/).click();
  await page.getByText(/[1-9]\d* photos saved\./).waitFor({ timeout: 40_000 });
  await button(page, 'Close offline maps').last().click();

  await button(page, 'Map layers').click();
  await page.getByRole('radio', { name: 'Satellite map style' }).click();
  await waitForMap(page);
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  // All requests fail, but the browser still says that it is online, like a phone with too weak a signal.
  await page.context().route('**', (route) => route.abort());
  await page.reload();
  await waitForMap(page);
  // Only the saved tiles show the tarn. Without them, the map shows bare land.
  await expect.poll(() => colourAt(page, STICKLE_TARN), { timeout: 10_000 }).toBe(water);

  // On a hill, the connection comes and goes. The map must not disappear each time.
  const answered = page.waitForResponse((reply) => reply.ok() && reply.url().includes('/api/mobile/'));
  await page.context().unrouteAll();
  await answered;
  await page.waitForTimeout(2500);
  expect(await colourAt(page, STICKLE_TARN)).toBe(water);
  await page.context().setOffline(true);

  const hills = await (await fetch(`${app.origin}/fells.geojson`)).json();
  const highRaise = hills.features.find(
    (hill: { properties: { name: string } }) => hill.properties.name === 'High Raise',
  );
  const [lng, lat] = highRaise.geometry.coordinates;
  const { x, y } = await pixelOf(page, { lng, lat });
  await page.mouse.click(x, y);
  await button(page, 'View Full Page').click();
  await page.getByText(/^Saved hill page/).waitFor();
  await page.getByText('Borrowdale volcanic rocks').waitFor();
  await page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[alt="High Raise"]')?.naturalWidth,
  );
  // The land and the names of the parks are part of the app, so it never requests them.
  expect(asked.filter((address) => /national-parks-labels|land-fallback/.test(address))).toEqual([]);
});

test('on a small phone, the whole square is in sight, and exactly this area is saved', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.setViewportSize({ width: 360, height: 640 });
  await openMap(page);
  await saveThisArea(page);
  await openOfflineMaps(page);
  await page.getByText(/^Map saved · /).waitFor();
  const [west, south, east, north] = await page.evaluate(async () => {
    const [area] = (await caches.keys()).filter((name) => name.startsWith('scarrowden-map-area-'));
    const record = await (await caches.open(area!)).match('/map-area-record');
    return (await record!.json()).bounds;
  });

  // The map hasn't moved, so this shows the same square again.
  await button(page, /Choose a custom area/).click();
  await button(page, 'Download area').waitFor();
  const green = [134, 239, 172];
  async function showsOutline(lng: number, lat: number) {
    const colour = (await colourAt(page, { lng, lat })).split(',').map(Number);
    return green.every((part, at) => Math.abs(part - colour[at]!) < 30);
  }
  for (const lng of [west, east]) {
    for (const lat of [south, north]) await expect.poll(() => showsOutline(lng, lat)).toBe(true);
  }
});

test('the map that is open takes further tiles from an area as soon as it is saved', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await saveThisArea(page);
  await openOfflineMaps(page);
  await page.getByText(/^Map saved · /).waitFor();
  await button(page, 'Close offline maps').last().click();

  async function zoomIn() {
    await button(page, 'Zoom in').click();
    await page.waitForSelector('[aria-label="Map of hills"] [aria-busy=true]');
    await waitForMap(page);
  }
  // At first, the view is larger than the saved area.
  await zoomIn();
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await zoomIn();
  expect(asked.filter((address) => address.includes('-tiles/'))).toEqual([]);
});

test('a download that was cut off half-way goes on where it stopped when the app starts again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const areaTile = /-tiles\/.*offlineToken=/;
  const kept = new Set<string>();
  page.on('requestfinished', (request) => areaTile.test(request.url()) && kept.add(request.url()));
  await page.route(areaTile, (route) =>
    kept.size < 12 ? route.continue() : route.abort('internetdisconnected'),
  );
  await openMap(page);
  await saveThisArea(page);
  await openOfflineMaps(page);
  await page.getByText(/Connection interrupted/).waitFor();

  const keptBefore = new Set(kept);
  const askedAgain: string[] = [];
  page.on('request', (request) => {
    if (keptBefore.has(request.url())) askedAgain.push(request.url());
  });
  await page.unrouteAll();
  await page.reload();
  await waitForMap(page);
  await openOfflineMaps(page);
  await page.getByText(/^Map saved · /).waitFor();
  expect(keptBefore.size).toBeGreaterThanOrEqual(12);
  expect(kept.size).toBeGreaterThan(keptBefore.size);
  expect(askedAgain).toEqual([]);
});
