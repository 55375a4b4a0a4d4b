import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { swipe } from './support/look';
import { colourAt, openMap, pixelOf, STICKLE_TARN, waitForMap } from './support/map';
import { button } from './support/screen';

const app = testApp();

const HIGH_RAISE = { lng: -3.1124, lat: 54.4735 };
/** Points on the screen where the map's first view shows nothing but land. */
const BARE = [
  { x: 120, y: 430 },
  { x: 250, y: 300 },
  { x: 300, y: 560 },
];

const waypoints = (page: Page) => page.getByRole('button', { name: /^(Route|Hill) waypoint: / });
const waypointsAre = (page: Page, count: number) => expect.poll(() => waypoints(page).count()).toBe(count);

async function tapOn(page: Page, place: typeof HIGH_RAISE) {
  const { x, y } = await pixelOf(page, place);
  await page.mouse.click(x, y);
}

test('a walk is planned with a few taps, taken back in steps, and is still there the next day', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Plan a route').click();
  for (const { x, y } of BARE.slice(0, 2)) {
    await page.mouse.click(x, y);
    // Two quick taps would count as one.
    await page.waitForTimeout(600);
  }
  await tapOn(page, HIGH_RAISE);
  await page.getByRole('button', { name: 'Hill waypoint: High Raise' }).waitFor();
  await waypointsAre(page, 3);
  await page.getByText(/km · /).waitFor();

  await button(page, 'Undo last route edit').click();
  await waypointsAre(page, 2);
  await button(page, 'Redo last route edit').click();
  await waypointsAre(page, 3);
  const figures = await page.getByText(/km · /).textContent();

  // The app saves the plan a moment after the last change.
  await page.waitForTimeout(1500);
  await openMap(page);
  await button(page, /^Resume route/).click();
  await waypointsAre(page, 3);
  expect(await page.getByText(/km · /).textContent()).toBe(figures);
});

test('a touch means one thing: the button, the hill or the map under the finger', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await tapOn(page, HIGH_RAISE);
  await page.getByRole('heading', { name: 'High Raise' }).waitFor();
  await button(page, 'Close fell details').last().tap();
  await page.getByRole('heading', { name: 'High Raise' }).waitFor({ state: 'detached' });

  await button(page, 'Plan a route').tap();
  await button(page, 'Zoom in').tap();
  await button(page, 'Zoom out').tap();
  await waitForMap(page);
  await page.waitForTimeout(600);
  await waypointsAre(page, 0);
  await page.touchscreen.tap(BARE[1]!.x, BARE[1]!.y);
  await waypointsAre(page, 1);
  await button(page, /^Edit route/).tap();
  await button(page, 'Close route planner').tap();
  await page.waitForTimeout(1000);
  await waypointsAre(page, 1);
});

test('a turned map shows where north is, and lifts a hill above its sheet', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  const box = (await page.getByLabel('Map of hills').boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  // Turns the map by half a turn, at 0.8° per pixel. The mouse rests before the button is released. Otherwise, the
  // map would go on turning by itself.
  await page.mouse.move(x - 112.5, y);
  await page.mouse.down({ button: 'right' });
  await page.mouse.move(x + 112.5, y, { steps: 10 });
  await page.waitForTimeout(200);
  await page.mouse.up({ button: 'right' });
  await waitForMap(page);
  const before = await pixelOf(page, HIGH_RAISE);
  const hill = { x: 2 * x - before.x, y: 2 * y - before.y };
  const title = page.getByRole('heading', { name: 'High Raise' });
  await page.mouse.click(hill.x, hill.y);
  await title.waitFor();
  await button(page, 'Close fell details').last().click();
  await title.waitFor({ state: 'detached' });
  // The touch that closed the sheet may go on for a moment. Until then, the map ignores presses.
  await page.waitForTimeout(1500);
  await page.mouse.click(hill.x, box.y + box.height * 0.42);
  await title.waitFor();
  await button(page, 'Turn the map north').click();
  await button(page, 'Turn the map north').waitFor({ state: 'hidden' });
});

test('a finger turns the pages of the guide', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Open map help').tap();
  await page.getByText('Step 1 of 11').waitFor();
  await swipe(page, { x: 300, y: 420 }, { x: 220, y: 430 });
  await page.getByText('Step 2 of 11').waitFor();
  await swipe(page, { x: 100, y: 420 }, { x: 180, y: 430 });
  await page.getByText('Step 1 of 11').waitFor();
  const next = (await button(page, 'Next').boundingBox())!;
  for (let taps = 0; taps < 4; taps++) {
    await page.touchscreen.tap(next.x + next.width / 2, next.y + next.height / 2);
    await page.waitForTimeout(200);
  }
  await page.getByText(/^Step [345] of 11/).waitFor();
});

test('the Escape key closes what lies over the map', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Search map').click();
  const search = page.getByRole('searchbox', { name: 'Search the map' });
  await search.press('Escape');
  await search.waitFor({ state: 'detached' });
});

test('the map stays as its walker has set it', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Map layers').click();
  await page.getByRole('switch', { name: 'Car Parks' }).click();
  await page.getByRole('radio', { name: 'Satellite map style' }).click();
  await waitForMap(page);

  await openMap(page);
  await button(page, 'Map layers').click();
  await page.getByRole('radio', { name: 'Satellite map style', checked: true }).waitFor();
  await page.getByRole('switch', { name: 'Car Parks', checked: false }).waitFor();
});

test('a map stays until the one in another style has been drawn', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  const water = await colourAt(page, STICKLE_TARN);
  let deliver = () => {};
  const isDelivered = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  await page.route('**/World_Imagery/**', async (route) => {
    await isDelivered;
    await route.continue();
  });
  await button(page, 'Map layers').click();
  const asked = page.waitForRequest('**/World_Imagery/**');
  await page.getByRole('radio', { name: 'Satellite map style' }).click();
  await asked;
  // Long enough for the panel to slide away.
  await page.waitForTimeout(1000);
  expect(await colourAt(page, STICKLE_TARN)).toBe(water);
  deliver();
  await waitForMap(page);
  expect(await colourAt(page, STICKLE_TARN)).not.toBe(water);
});

test('a hill is found by its name and marked as climbed', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Explore fells').click();
  await button(page, 'Open Wainwrights').click();
  await button(page, /^Explore my Wainwrights progress/).click();
  await button(page, 'Search map').click();
  await page.getByRole('searchbox', { name: 'Search the map' }).fill('Catbells ');
  await button(page, /^Catbells, /).click();
  await page.waitForSelector('[aria-label="Map of hills"] [aria-busy=true]');
  await waitForMap(page);
  // The touch that closed the panel may go on for a moment. Until then, the map ignores presses.
  await page.waitForTimeout(1500);
  const box = (await page.getByLabel('Map of hills').boundingBox())!;
  await page.mouse.click(box.x + box.width / 2, box.y + box.height / 2);
  await button(page, 'Mark Catbells as climbed').click();
  await button(page, 'Mark as climbed').click();
  await button(page, 'Already climbed').waitFor();
});

test('a town that was typed without signal is found when the signal is back, and the map is whole again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await page.context().setOffline(true);
  await button(page, 'Zoom out').click();
  await button(page, 'Search map').click();
  await page.getByRole('searchbox', { name: 'Search the map' }).fill('Keswick');
  await page.getByText('Nothing found yet').waitFor();
  const isAskedAgain = page.waitForRequest(/-tiles\//);
  await page.context().setOffline(false);
  await isAskedAgain;
  await button(page, /^Keswick, /)
    .first()
    .waitFor();
});

test('a map without its data says so, and is whole as soon as the service answers', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const isOfMap = /\/api\/mobile\/map-(config|fells)/;
  await page.route(isOfMap, (route) => route.abort());
  await openMap(page);
  await page.getByText('Live map data unavailable').waitFor();
  await page.unroute(isOfMap);
  await page.getByText('Live map data unavailable').waitFor({ state: 'detached' });
  await waitForMap(page);
  await tapOn(page, HIGH_RAISE);
  await page.getByRole('heading', { name: 'High Raise' }).waitFor();
});

test('parts of the map that failed to load are loaded again without a touch', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.route(/maplibre-gl-worker/, (route) => route.abort(), { times: 1 });
  await openMap(page);
  const isOfGround = /-tiles\//;
  await page.route(isOfGround, (route) => route.abort());
  const lost = page.waitForEvent('requestfailed', (request) => isOfGround.test(request.url()));
  await button(page, 'Zoom out').click();
  const address = (await lost).url();
  await page.unroute(isOfGround);
  await page.waitForResponse(address);

  await button(page, 'Map layers').click();
  await page.getByRole('radio', { name: 'Satellite map style' }).click();
  await waitForMap(page);
  await page.keyboard.press('Escape');
  const isOfSatellite = /World_Imagery/;
  await page.route(isOfSatellite, (route) => route.abort());
  const lostAgain = page.waitForEvent('requestfailed', (request) => isOfSatellite.test(request.url()));
  await button(page, 'Zoom out').click();
  await lostAgain;
  await waitForMap(page);
  // The next try gets no answer. Meanwhile the map is still drawn: an uncaught error would fail this test.
  await page.route(isOfSatellite, () => {});
  const asked = page.waitForRequest(isOfSatellite);
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await asked;
  await button(page, 'Zoom in').click();
  await page.waitForTimeout(500);
});

test('layers stay on the map when the service stops answering', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Zoom in').click();
  await waitForMap(page);
  await button(page, 'Map layers').click();
  const stops = page.getByText(/^[1-9]\d* visible$/);
  await stops.waitFor();
  await page.route('**/api/**', (route) => route.abort());
  await page.getByRole('switch', { name: 'Privacy Zones' }).click();
  await page.getByText('Could not load privacy zones').waitFor();
  await page.waitForTimeout(500);
  expect(await stops.count()).toBe(1);
});
