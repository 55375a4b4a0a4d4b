import { expect, test } from 'vitest';
import { addImportJob } from '../../service/imports/store';
import { walksToImport } from '../../service/imports/testing';
import { testApp } from './support/app';
import { enlargeText, findCutOffTexts } from './support/look';

const app = testApp();

test('a running import shows above every screen until it is done and dismissed', async () => {
  const walker = await app.register();
  addImportJob(app.database, Number(walker.id), 'strava', walksToImport(Number(walker.id), 12));
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/');
  await page.getByText('Importing from Strava… 5 / 12').waitFor();
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await page.getByText('Importing from Strava… 10 / 12').waitFor();
  const bar = page.getByRole('progressbar', { name: 'Strava import progress' });
  expect(await bar.getAttribute('aria-valuetext')).toBe('10 of 12');

  await page.getByText('Import complete — 12 Strava activities added').waitFor();
  await enlargeText(page);
  expect(await findCutOffTexts(page, '[aria-live]:has([role=progressbar])')).toEqual([]);
  await page.getByRole('button', { name: 'Review 12 imported Strava activities' }).click();
  await page.waitForURL('/account/imports?jobId=1');

  await page.getByRole('button', { name: 'Dismiss Strava import status' }).click();
  await bar.waitFor({ state: 'detached' });
  await page.reload({ waitUntil: 'commit' });
  // Starts to wait only now, because the old page also sends this request after an import is dismissed.
  const listed = page.waitForResponse('**/api/import-jobs');
  expect(await (await listed).json()).toEqual({ jobs: [] });
  expect(await bar.count()).toBe(0);
});
