import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { EditForm } from '@/lib/activities/editing';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const START = Date.now() - 3 * 60 * 60_000;

const WALK = {
  name: 'Round the tarn',
  generateName: false,
  matchedFells: ['Catbells'],
  activityType: 'hiking',
  durationSecs: 3600,
  distanceMetres: 4200,
  ascentMetres: 310,
  descentMetres: 310,
  isPrivate: false,
  mapPoints: [0, 1, 2, 3].map((at) => ({
    lat: 54.56 + at / 200,
    lng: -3.17 + at / 400,
    ele: 200 + 40 * at,
    time: START + at * 600_000,
  })),
};

type Account = Awaited<ReturnType<typeof app.register>>;

const saveWalk = async (account: Account, change = {}) =>
  (await app.ask<{ id: number }>(account, '/activity/save', { method: 'POST', body: { ...WALK, ...change } }))
    .id;

const openFeed = async (page: Page) => {
  await page.goto('/mytrails');
  await page.getByRole('link', { name: 'Open Round the tarn' }).waitFor();
};

/**
 * How to change each field of the form, and the text that the activity's page then shows. Null if the page
 * shows nothing new.
 */
const CHANGES: Record<
  Exclude<keyof EditForm, 'media'>,
  [change: (page: Page) => Promise<void>, shown: string | null]
> = {
  name: [(page) => field(page, 'Activity name').fill('Round both tarns'), 'Round both tarns'],
  description: [
    (page) => field(page, 'Activity description or journal').fill('Ice on both.'),
    'Ice on both.',
  ],
  activityType: [
    async (page) => {
      await button(page, 'Activity type: Hiking').click();
      await page.getByRole('radio', { name: 'Running', exact: true }).click();
    },
    'Running',
  ],
  date: [(page) => field(page, 'Activity date in year month day format').fill('2025-03-02'), '2 MAR 2025'],
  time: [(page) => field(page, 'Activity time in 24 hour format').fill('07:45'), null],
  isPrivate: [(page) => button(page, 'Activity visibility, public').click(), null],
  visibility: [(page) => page.getByRole('switch', { name: /^Route map/ }).click(), null],
};

test('a walk is liked once, talked about and corrected, and every place shows it', async () => {
  const isla = await app.register();
  const id = await saveWalk(isla);
  const page = await app.phone({ signedInAs: isla });
  await openFeed(page);
  await page.route('**/like', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    await route.continue();
  });
  await button(page, 'Like Round the tarn').dblclick();
  await button(page, 'Unlike Round the tarn').waitFor();
  await button(page, 'Comment on Round the tarn').click();
  await field(page, 'Add a comment').fill('Cold hands');
  await button(page, 'Post comment').click();
  await button(page, `Reply to ${isla.name}`).waitFor();
  // Chrome replaces texts like this when it translates a page.
  await page.getByText('Like', { exact: true }).evaluate((text) => {
    const translated = document.createElement('font');
    translated.append('J’aime');
    text.firstChild!.replaceWith(translated);
  });
  await button(page, 'Like, 0').click();
  await button(page, 'Liked, 1').waitFor();
  await button(page, 'Close comments').click();

  await page.getByRole('link', { name: 'Open Round the tarn' }).click();
  await button(page, 'Edit Activity').click();
  for (const [change] of Object.values(CHANGES)) await change(page);
  await button(page, 'Back to activity').click();
  await button(page, 'Keep editing').click();
  // The page shows the changes although its own reload gets no answer.
  await page.route(`**/activity/${id}`, (route) =>
    route.request().method() === 'GET' ? undefined : route.continue(),
  );
  await button(page, 'Save Changes').click();
  await button(page, 'OK').click();
  for (const [, shown] of Object.values(CHANGES)) {
    if (shown) await page.getByText(shown, { exact: true }).filter({ visible: true }).first().waitFor();
  }
  await button(page, 'Go back').click();
  await page.getByRole('link', { name: 'Open Round both tarns' }).waitFor();
  expect(await app.ask(isla, `/activity/${id}`)).toMatchObject({
    name: 'Round both tarns',
    startTime: '2025-03-02T07:45:00.000Z',
    isPrivate: true,
    visibilitySettings: { map: false, photos: true },
    likeCount: 1,
  });
});

test('the page of a walk is there without signal, until the service says that the walk is gone', async () => {
  const isla = await app.register();
  const id = await saveWalk(isla);
  const page = await app.phone({ signedInAs: isla });
  const heading = page.getByRole('heading', { name: 'Round the tarn' });
  await openFeed(page);
  await page.getByRole('link', { name: 'Open Round the tarn' }).click();
  await page.getByRole('heading', { name: 'Splits' }).waitFor();
  await button(page, 'Go back').click();

  await page.context().setOffline(true);
  await page.getByRole('link', { name: 'Open Round the tarn' }).click();
  await page.getByText('Available offline').waitFor();
  await heading.waitFor();
  await button(page, 'Go back').click();

  await app.ask(isla, `/activity/${id}`, { method: 'DELETE' });
  await page.context().setOffline(false);
  await page.getByRole('link', { name: 'Open Round the tarn' }).click();
  await page.getByText('Activity not found.').waitFor();
  await button(page, 'Go back').click();
  await page.context().setOffline(true);
  await page.getByRole('link', { name: 'Open Round the tarn' }).click();
  await button(page, 'Try loading activity again').waitFor();
});

test('a walk in the feed becomes yesterday’s overnight, and leaves at once for the bin', async () => {
  const isla = await app.register();
  await saveWalk(isla);
  const page = await app.phone({ signedInAs: isla });
  await openFeed(page);
  await page.clock.setSystemTime(START + 24 * 60 * 60_000);
  // The user returns to the app, which has stayed open.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByText(/^Yesterday at /).waitFor();
  await button(page, 'More options for Round the tarn').click();
  await button(page, 'Delete').click();
  await button(page, 'Cancel').click();
  await button(page, 'More options for Round the tarn').click();
  await button(page, 'Delete').click();
  await button(page, 'Move to Bin').click();
  await page.getByRole('link', { name: 'Open Round the tarn' }).waitFor({ state: 'detached' });
});

async function choosePhoto(page: Page) {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Upload Photos & Videos').click(),
  ]);
  await chooser.setFiles({ name: 'tarn.png', mimeType: 'image/png', buffer: await page.screenshot() });
}

test('a refused photo holds up no other change, and one on its way arrives though the page is closed', async () => {
  const isla = await app.register();
  const id = await saveWalk(isla);
  const page = await app.phone({ signedInAs: isla });
  let isRefused = true;
  await page.route('**/photos', (route) => {
    if (route.request().method() === 'GET') return route.continue();
    // Otherwise the request never gets an answer.
    if (isRefused) return route.fulfill({ status: 422, json: { error: 'Too dark.' } });
  });
  await page.goto(`/activity/${id}/edit`);
  await choosePhoto(page);
  await page.getByText('Too dark.').waitFor();
  await button(page, 'OK').click();
  isRefused = false;
  await choosePhoto(page);
  await page.getByText('Uploading…').waitFor();
  await field(page, 'Activity name').fill('Round both tarns');
  await button(page, 'Save Changes').click();
  await button(page, 'OK').click();
  await page.waitForURL(`/activity/${id}`);
  await page.getByText('Round both tarns').first().waitFor();
  await page.getByText('Waiting to upload from this phone: 1 photo').waitFor();

  await page.unrouteAll();
  await page.reload();
  await button(page, 'Open activity media 1 of 1').waitFor();
  await page.getByText('Waiting to upload').waitFor({ state: 'detached' });
  const { photos } = await app.ask<{ photos: object[] }>(isla, `/activity/${id}/photos`);
  expect(photos).toHaveLength(1);
});

test('a photo that was added after the session had ended arrives with the next sign-in', async () => {
  const isla = await app.register();
  const id = await saveWalk(isla);
  const page = await app.phone({ signedInAs: isla });
  await page.goto(`/activity/${id}/edit`);
  await button(page, 'Upload Photos & Videos').waitFor();
  await app.ask(isla, '/logout', { method: 'DELETE' });
  await choosePhoto(page);
  await page.getByText('Your session has expired. Please sign in again.').waitFor();
  await button(page, 'OK').click();
  await page.getByText('Waiting to upload from this phone: 1 photo').waitFor();
  await button(page, 'Back to activity').click();
  await field(page, 'Email Address').fill(isla.email);
  await field(page, 'Password').fill(isla.password);
  const [upload] = await Promise.all([
    page.waitForResponse((reply) => reply.request().method() === 'POST' && reply.url().endsWith('/photos')),
    button(page, 'Sign in').click(),
  ]);
  expect(upload.ok()).toBe(true);
});
