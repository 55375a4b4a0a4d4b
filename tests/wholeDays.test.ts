import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { openMap } from './support/map';
import { button } from './support/screen';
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
    // Two taps in one breath are one.
    await page.waitForTimeout(600);
  }
  await page.getByText(/km · /).waitFor();
  await button(page, /^Edit route/).click();
  const kept = page.waitForResponse('**/account/gpx');
  await button(page, /^Save route/).click();
  await button(page, 'OK').click();
  await (await kept).finished();
  // The phone writes it down in the moment after.
  await page.waitForTimeout(500);
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  const { plannedRoutes } = await app.ask<Library>(isla, '/account/gpx');
  const { lat, lng } = plannedRoutes[0]!.mapPoints[0]!;

  await page.context().setOffline(true);
  await page.goto('/mytrails');
  await button(page, 'Planned Trails').click();
  await page.getByText('Showing the routes already saved on this device.').waitFor();
  const walker = await createWalker(page, { latitude: lat, longitude: lng, altitude: 200 });
  await button(page, 'Record').click();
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
