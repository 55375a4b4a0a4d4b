import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addPlan } from '../../service/routes/planned';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { openMap, pixelOf, waitForMap } from './support/map';
import { button } from './support/screen';
import { createWalker } from './support/walker';

const app = testApp();

/**
 * Open ground in Langdale, away from hills, lakes and car parks. The question whether to make the route a loop has a
 * button above the first place.
 */
const PLACES = [
  { lng: -3.0635, lat: 54.4505 },
  { lng: -3.075, lat: 54.478 },
  { lng: -3.05, lat: 54.49 },
];

const waypoints = (page: Page) => page.getByLabel(/^(Route|Hill) waypoint: /);

/** Adds the next point by a tap on the map. */
async function plan(page: Page, number: number) {
  const { x, y } = await pixelOf(page, PLACES[number]!);
  await page.touchscreen.tap(x, y);
  await waypoints(page).nth(number).waitFor();
}

test('a plan outlives the app, is saved once its way is known, and can be opened and walked from the list', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await openMap(page);
  await button(page, 'Plan a route').click();
  await plan(page, 0);
  await plan(page, 1);
  await page.getByText(/\d km · \d/).waitFor();

  // The service doesn't answer for the third point, and the app is closed in the meantime.
  await page.route('**/route-directions', () => {});
  await plan(page, 2);
  await page.getByText('Calculating route').waitFor();
  await button(page, /^Edit route/).click();
  await page.getByText('Calculating route…').last().waitFor();
  expect(await button(page, /^Save route/).isDisabled()).toBe(true);
  await page.waitForTimeout(800);
  await page.unroute('**/route-directions');
  await page.reload();
  await waitForMap(page);
  await button(page, /^Resume route/).click();
  await waypoints(page).nth(2).waitFor();

  await button(page, /^Edit route/).click();
  await page.getByText('ELEVATION PROFILE').waitFor();
  await button(page, /^Save route/).click();
  await page.getByText('Route saved to your library.').waitFor();
  await button(page, 'OK').click();
  expect(await button(page, /^Route saved/).isDisabled()).toBe(true);
  await button(page, /^Load a route/).click();
  await button(page, /^Planned routes/).click();
  // The second tap lands on the planner below the closed library.
  await button(page, /^Load My Route/).dblclick();
  await page.waitForTimeout(600);
  expect(await page.getByRole('heading', { name: 'Load route' }).count()).toBe(0);

  await page.goto('/account/planned');
  await button(page, /^Show .* on the map$/).click();
  await waitForMap(page);
  await waypoints(page).nth(2).waitFor();
  await page.goto('/account/planned');
  await button(page, /^Delete My Route/).click();
  await button(page, 'Delete').click();
  await page.getByText('No planned trails yet').waitFor();
});

test('a closed plan can still become a loop, and its dialogs disappear and come back with the map', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/mytrails');
  await page.getByRole('tab', { name: 'Map tab' }).click();
  await waitForMap(page);
  await button(page, 'Plan a route').click();
  await plan(page, 0);
  await plan(page, 1);
  await page.getByText(/\d km · \d/).waitFor();
  await button(page, 'Close route planning').click();
  const start = await pixelOf(page, PLACES[0]!);
  for (const _ of ['opens the question', 'is accidental']) await page.touchscreen.tap(start.x, start.y);
  await button(page, 'Loop back to start').click();
  await page.getByText('S/F').waitFor();

  await button(page, /^Edit route/).click();
  await button(page, 'Generate a route automatically').click();
  const window = page.getByRole('heading', { name: 'Generate Route' });
  await window.waitFor();
  await page.goBack();
  await window.waitFor({ state: 'detached' });
  await page.goForward();
  await window.waitFor();
  await button(page, 'Choose start on map').dblclick();
  await page.getByRole('heading', { name: 'Choose start' }).waitFor();
  await page.waitForTimeout(600);
  expect(await window.count()).toBe(0);
});

/** A line due north from Ennerdale, with a point every hundred metres. */
const north = (km: number) =>
  Array.from({ length: km * 10 + 1 }, (_, at): [number, number] => [-3.3, 54.5 + at / 1111.95]);

function gpxFile(line: ReturnType<typeof north>) {
  const points = line.map(([lng, lat]) => `<trkpt lat="${lat}" lon="${lng}"/>`).join('');
  const buffer = Buffer.from(`<gpx><trk><trkseg>${points}</trkseg></trk></gpx>`);
  return { name: 'Correction.gpx', mimeType: 'application/gpx+xml', buffer };
}

/** Whether one of the phone's copies of activities contains this text. */
const hasSaved = (page: Page, { id }: Account, text: string): Promise<boolean> =>
  page.evaluate(
    async ([name, wanted]) => {
      const documents = await (await navigator.storage.getDirectory()).getDirectoryHandle('documents');
      const copies = await documents.getDirectoryHandle(name);
      for await (const copy of copies.values()) {
        if (copy.kind === 'file' && (await (await copy.getFile()).text()).includes(wanted)) return true;
      }
      return false;
    },
    [`scarrowden-activity-cache-v1-${id}`, text] as const,
  );

test('the page of a plan shows a line from another device, and without signal leads along the newest', async () => {
  const isla = await app.register();
  const waypoints = [{ name: 'Car park' }, { name: 'Summit' }];
  const figures = { distanceM: 1000, ascentM: 10, descentM: 0, durationSecs: 900, isShortest: false };
  const texts = { name: 'Up north', description: '', activityType: 'hiking' };
  const id = addPlan(app.database, [], Number(isla.id), { ...texts, ...figures, waypoints, line: north(1) });
  const page = await app.phone({ signedInAs: isla });
  await page.goto(`/activity/${id}`);
  await page.getByText('1.0 km').waitFor();
  await page.request.post(`/api/mobile/activity/${id}/attach-gpx`, {
    headers: { Authorization: `Bearer ${isla.token}` },
    multipart: { gpxFile: gpxFile(north(3)) },
  });
  // The user returns to the app, which has stayed open.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByText('3.0 km').waitFor();
  await page.getByRole('link', { name: /^Edit/ }).first().click();
  // A part of the page fails to load again. The old line must not stay for that.
  const path = `/api/mobile/activity/${id}/gpx-stats`;
  await page.request.post('/api/practice/faults', { data: { path, status: 503 } });
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Replace GPX').click();
  await (await choosing).setFiles(gpxFile(north(8)));
  await button(page, 'Replace GPX').last().click();
  await page.getByText('Route data updated.').waitFor();
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  const end = String(north(8).at(-1)![1]).slice(0, 7);
  await expect.poll(() => hasSaved(page, isla, end), { timeout: 15_000 }).toBe(true);

  await page.context().setOffline(true);
  await page.goto(`/activity/${id}`);
  const walker = await createWalker(page, { latitude: 54.5, longitude: -3.3, altitude: 200 });
  await button(page, 'Record this Route').click();
  await page.getByText('RECORDING', { exact: true }).waitFor();
  await walker.go(4, { north: 3 });
  await page.getByText(/km to Red Pike/).waitFor();
});
