import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { enlargeText, findCutOffTexts } from './support/look';
import { createWalker } from './support/walker';

const app = testApp({ minVersion: '2.0.0' });

test('a version that the service no longer allows asks for the update, which can wait', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('heading', { name: 'Update Required' }).waitFor();
  await enlargeText(page);
  expect(await findCutOffTexts(page)).toEqual([]);

  await dialog.getByRole('button', { name: 'Update later' }).click();
  await dialog.waitFor({ state: 'detached' });
  await Promise.all([page.waitForResponse(/\/app-version/), page.reload()]);
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await page.waitForURL('/mytrails');
  expect(await dialog.count()).toBe(0);
});

test('an update waits for the end of a walk', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const walker = await createWalker(page, { latitude: 54.45, longitude: -3.21, altitude: 900 });
  await page.goto('/record');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Update later' }).click();
  await page.getByRole('radio', { name: 'Running', exact: true }).click();
  await page.getByRole('button', { name: 'Start recording Running', exact: true }).click();
  await page.getByText('RECORDING', { exact: true }).waitFor();
  await walker.go(10, { north: 3 });

  // Removes the deferral, as if its time were up.
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage)) if (/defer/i.test(key)) localStorage.removeItem(key);
  });
  await Promise.all([page.waitForResponse(/\/app-version/), page.reload()]);
  await page.getByText('RECORDING', { exact: true }).waitFor();
  expect(await dialog.count()).toBe(0);
  await page.getByRole('button', { name: 'Stop', exact: true }).click();
  await dialog.getByRole('heading', { name: 'Update Required' }).waitFor();
});
