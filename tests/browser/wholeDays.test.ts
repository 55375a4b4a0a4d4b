import { strToU8, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { openMap } from './support/map';
import { button, field } from './support/screen';
import { createWalker } from './support/walker';

const app = testApp();

interface Library {
  plannedRoutes: { name: string; mapPoints: { lat: number; lng: number }[] }[];
  completedRoutes: { id: number; distance: number }[];
}

test('a route planned at home is found, walked and saved on a day that begins without signal', async () => {
  const isla = await app.register();
  const page = await app.phone({ signedInAs: isla });
  await openMap(page);
  await button(page, 'Plan a route').click();
  for (const [x, y] of [
    [120, 430],
    [250, 300],
  ] as const) {
    await page.mouse.click(x, y);
    // Two quick taps would count as one.
    await page.waitForTimeout(600);
  }
  await page.getByText(/km · /).waitFor();
  await button(page, /^Edit route/).click();
  const kept = page.waitForResponse('**/account/gpx');
  await button(page, /^Save route/).click();
  await button(page, 'OK').click();
  await (await kept).finished();
  // The phone saves the reply a moment later.
  await page.waitForTimeout(500);
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  const { plannedRoutes } = await app.ask<Library>(isla, '/account/gpx');
  const { lat, lng } = plannedRoutes[0]!.mapPoints[0]!;

  await page.context().setOffline(true);
  await page.goto('/mytrails');
  await button(page, 'Planned Trails').click();
  await page.getByText('Showing the routes already saved on this device.').waitFor();
  const walker = await createWalker(page, { latitude: lat, longitude: lng, altitude: 200 });
  await button(page, /^Record along /).click();
  await page.getByText('RECORDING', { exact: true }).waitFor();
  await page.getByText('To finish').waitFor();
  await walker.go(4, { north: 3 });
  await page.reload();
  await page.getByText('To finish').waitFor();
  await walker.go(4, { north: 3 });
  await button(page, 'Stop').click();
  await button(page, 'Review & Save').click();
  await button(page, 'Post activity').click();
  await page.getByText('Could not connect to Scarrowden.').waitFor();
  await button(page, 'OK').click();

  await page.context().setOffline(false);
  await button(page, 'Post activity').click();
  await page.waitForURL('/mytrails');
  expect((await app.ask<Library>(isla, '/account/gpx')).completedRoutes).toHaveLength(1);
});

/** A GPX file of a walk due north, with the given length. Each kilometre takes a quarter of an hour. */
function gpx(name: string, day: string, km: number) {
  const points = Array.from({ length: km * 10 + 1 }, (_, at) => {
    const time = new Date(Date.parse(`${day}T09:00:00Z`) + at * 90_000).toISOString();
    return `<trkpt lat="${54.5 + at / 1111.95}" lon="-3.3"><ele>${200 + at}</ele><time>${time}</time></trkpt>`;
  });
  return strToU8(`<gpx><trk><name>${name}</name><trkseg>${points.join('')}</trkseg></trk></gpx>`);
}

test('walks of years ago agree in lists and statistics, also once one of them is put right', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/account/gpx');
  await button(page, 'Add activity').click();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Upload activity files').click(),
  ]);
  const walks = { 'a.gpx': gpx('Ennerdale', '2018-05-12', 4), 'b.gpx': gpx('Wasdale', '2021-08-21', 7) };
  const buffer = Buffer.from(zipSync(walks));
  await chooser.setFiles({ name: 'walks.zip', mimeType: 'application/zip', buffer });
  await button(page, 'OK').click();

  await button(page, /^Ennerdale, 12 May 2018, 4\.00 km/).click();
  await button(page, 'Edit Activity').click();
  await field(page, 'Activity date in year month day format').fill('2017-06-01');
  await button(page, 'Save Changes').click();
  await button(page, 'OK').click();
  await button(page, 'Go back').click();
  await button(page, /^Ennerdale, 1 Jun 2017, 4\.00 km/).click();
  await button(page, 'Go back').click();

  await button(page, 'Back').click();
  await page.getByText('11', { exact: true }).waitFor();
  await button(page, 'Stats').click();
  await button(page, /^Total Distance, 11\.0 km/).click();
  await page.getByText('1 Jun 2017', { exact: true }).waitFor();
});
