import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { cutOffTexts, enlargeText } from './support/look';

const app = testApp({ minVersion: '2.0.0' });

test('a version that the service no longer allows asks for the update, which can wait', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('heading', { name: 'Update Required' }).waitFor();
  await enlargeText(page);
  expect(await cutOffTexts(page)).toEqual([]);

  await dialog.getByRole('button', { name: 'Update later' }).click();
  await dialog.waitFor({ state: 'detached' });
  await Promise.all([page.waitForResponse(/\/app-version/), page.reload()]);
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await page.waitForURL('/mytrails');
  expect(await dialog.count()).toBe(0);
});
