import { expect, test } from 'vitest';
import { changeSettings } from '../../service/accounts/settings';
import { addActivity } from '../../service/activities/store';
import { addImportJob } from '../../service/imports/store';
import { walksToImport } from '../../service/imports/testing';
import { testApp } from './support/app';
import { enlargeText, findCutOffTexts } from './support/look';
import { button, field } from './support/screen';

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

const DAY_MS = 86_400_000;

/** A walker with twelve walks on Strava. The first one was also recorded with this app. */
async function withStrava() {
  const walker = await app.register();
  const userId = Number(walker.id);
  changeSettings(app.database, userId, { stravaConnected: true });
  const walks = walksToImport(userId, 12);
  walks.forEach(({ name, track }, at) => {
    app.database.insert('strava_activities', {
      user_id: userId,
      name,
      sport_type: 'Hike',
      start_time: new Date(Date.now() - at * DAY_MS).toISOString(),
      points: JSON.stringify(track),
    });
  });
  addActivity(app.database, { ...walks[0]!, name: 'Recorded here' });
  return walker;
}

interface Library {
  completedRoutes: { name: string }[];
  binRoutes: { name: string }[];
}

test('walks come over from Strava one by one, and a recorded one is replaced only after a question', async () => {
  const walker = await withStrava();
  const page = await app.phone({ signedInAs: walker });
  const review = page.getByRole('dialog', { name: 'Review your activity' });
  const library = () => app.ask<Library>(walker, '/account/gpx');
  await page.goto('/strava-import');
  await button(page, 'Select all new (12)').click();
  await button(page, 'Import 12 selected').click();
  await review.getByText('1 of 11').waitFor();
  await button(page, 'Accept all imported activities').click();
  expect(await library()).toMatchObject({ completedRoutes: { length: 12 }, binRoutes: [] });

  await button(page, 'Import Walk 1 anyway').click();
  await button(page, 'Replace & import').click();
  await review.waitFor();
  expect(await library()).toMatchObject({
    completedRoutes: { length: 12 },
    binRoutes: [{ name: 'Recorded here' }],
  });
});

test('walks are picked on Strava over a half-written journal', async () => {
  const page = await app.phone({ signedInAs: await withStrava() });
  await page.goto('/journal-entry');
  const journal = field(page, 'Journal entry description');
  await journal.fill('Wind from the west.');
  await button(page, 'Choose from Strava').click();
  const settings = button(page, 'Strava import settings');
  const sync = page.getByRole('switch', { name: 'Auto-sync' });
  await settings.click();
  await sync.click();
  await settings.click();
  await settings.click();
  expect(await sync.getAttribute('aria-checked')).toBe('false');
  await page.getByRole('checkbox', { name: /^Walk 1,/ }).click();
  await button(page, 'Import 1').click();
  await page.getByText('Already added').waitFor();
  await page.getByRole('checkbox', { name: 'Select all new' }).click();
  await button(page, 'Import 11').click();
  await page.getByText(/^Importing from Strava…/).waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(await journal.inputValue()).toBe('Wind from the west.');
});

test('a Strava switch can be changed before the service has said how it is set, and stays so', async () => {
  const page = await app.phone({ signedInAs: await withStrava() });
  let answer = () => {};
  const mayAnswer = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/api/strava/settings', async (route) => {
    if (route.request().method() !== 'GET') return route.continue();
    await mayAnswer;
    await route.fulfill({ json: { autoSync: true, autoRename: false } });
  });
  await page.goto('/strava-import');
  const sync = page.getByRole('switch', { name: 'Automatically import new Strava activities' });
  await sync.click();
  answer();
  await page.getByText('Activities keep their original Strava name').waitFor();
  expect(await sync.getAttribute('aria-checked')).toBe('false');
});
