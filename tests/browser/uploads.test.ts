import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const GPX = `<gpx><trk><name>Up Catbells</name><trkseg>${[54.56, 54.564, 54.5681]
  .map((lat, at) => `<trkpt lat="${lat}" lon="-3.1713"><time>2019-06-01T0${at}:00:00Z</time></trkpt>`)
  .join('')}</trkseg></trk></gpx>`;

const file = (name: string, content = GPX) => ({
  name,
  mimeType: 'application/octet-stream',
  buffer: Buffer.from(content),
});

interface Library {
  completedRoutes: { name: string; summitedFells: { name: string }[] }[];
}

/** Holds back the answers from this address until the returned function is called. */
async function holdAnswers(page: Page, address: string) {
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route(address, (route) => isAnswered.then(() => route.continue()));
  return answer;
}

/** Whether the list is loading and doesn't claim to be empty while the new activity is on its way. */
async function isWaiting(page: Page) {
  await page.getByRole('status', { name: 'Loading' }).waitFor();
  return !(await page.getByText('No activities yet').isVisible());
}

test('files become activities, and those that can’t are named', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/account/gpx');
  await page.getByText('No activities yet').waitFor();
  await button(page, 'Add activity').click();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Upload activity files').click(),
  ]);
  const answer = await holdAnswers(page, '**/account/gpx');
  await chooser.setFiles([file('walk.gpx'), file('notes.kml')]);
  await page.getByText('1 of 2 files imported.').waitFor();
  await page.getByText('notes.kml — Unsupported type.').waitFor();
  await button(page, 'OK').click();
  expect(await isWaiting(page)).toBe(true);
  answer();
  await button(page, /^Up Catbells, 1 Jun 2019/).waitFor();
});

test('a day out is written up once, though one of its photos needs a second try', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/mytrails');
  await button(page, 'Upload activity').click();
  await field(page, 'Journal entry description').fill('Wind from the west.');
  await page.getByRole('searchbox', { name: 'Search fells visited' }).fill('skidd');
  await button(page, /^Add fell Skiddaw,/).click();
  await page.getByRole('checkbox', { name: 'Skiddaw, add to Summit Log' }).click();
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'Add photos').click()]);
  const view = await page.screenshot({ type: 'jpeg' });
  await chooser.setFiles(['a.jpg', 'b.jpg'].map((name) => ({ name, mimeType: 'image/jpeg', buffer: view })));

  // The app tries each photo twice by itself.
  let failuresLeft = 2;
  await page.route('**/activity/*/photos', (route) => {
    const fails = failuresLeft-- > 0;
    return fails ? route.fulfill({ status: 503, body: '{}' }) : route.continue();
  });
  await button(page, 'Post journal entry').click();
  await page.getByText('2 photos failed to upload.').waitFor();
  const answer = await holdAnswers(page, '**/account/feed?**');
  await button(page, 'Retry').click();
  await page.getByText('1 fell has been added to your Summit Log.').waitFor();
  await button(page, 'OK').click();
  await page.waitForURL('/mytrails');
  expect(await isWaiting(page)).toBe(true);
  answer();
  await page.getByText('Skiddaw hike').waitFor();

  const { completedRoutes } = await app.ask<Library>(walker, '/account/gpx');
  expect(completedRoutes).toMatchObject([{ name: 'Skiddaw hike', photos: [{}, {}] }]);
});

test('an unsaved text asks before it goes, also when the session has ended elsewhere', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/mytrails');
  await button(page, 'Upload activity').click();
  await field(page, 'Journal entry description').fill('Long and dear to me.');
  await button(page, 'Back').click();
  await button(page, 'Keep editing').click();

  await app.ask(walker, '/logout', { method: 'DELETE' });
  await button(page, 'Post journal entry').click();
  await button(page, 'OK').click();
  await button(page, 'Keep editing').click();
  expect(await field(page, 'Journal entry description').inputValue()).toBe('Long and dear to me.');
  await button(page, 'Back').click();
  await button(page, 'Discard upload').click();
  await field(page, 'Email Address').waitFor();
});
