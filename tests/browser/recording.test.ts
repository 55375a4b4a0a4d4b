import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { button } from './support/screen';
import { createWalker } from './support/walker';

const app = testApp();

const SCAFELL_PIKE = { latitude: 54.454555, longitude: -3.211528, altitude: 978 };
const BELOW = { ...SCAFELL_PIKE, latitude: SCAFELL_PIKE.latitude - 60 / 111_195, altitude: 930 };

const isLive = (page: Page) => page.getByText('RECORDING', { exact: true }).waitFor();

interface SavedActivity {
  distance: number;
  ascent: number;
  tracePoints: object[];
  traceSegments: object[][] | null;
}

/** The activity as the service has saved it. */
const savedActivity = (walker: Account, id: number) => app.ask<SavedActivity>(walker, `/activity/${id}`);

interface SavedState {
  pausedMs: number;
  unsentForm?: { photos: string[] };
}

/** The recording, as far as the phone has saved it. On a busy computer, saving takes a while. */
const stateOnDisk = (page: Page, { id }: Account): Promise<SavedState | null> =>
  page.evaluate(async (name) => {
    const documents = await (await navigator.storage.getDirectory()).getDirectoryHandle('documents');
    const copy = await documents.getFileHandle(name).then(
      (handle) => handle.getFile(),
      () => null,
    );
    return copy && JSON.parse(await copy.text()).state;
  }, `active-recording-${id}.json`);

async function start(page: Page, type = 'Trail Running') {
  await page.goto('/record');
  await page.getByRole('radio', { name: type }).click();
  await button(page, `Start recording ${type}`).click();
}

async function recorded(page: Page) {
  const walker = await createWalker(page, BELOW);
  await start(page);
  await isLive(page);
  await walker.go(8, { north: 4, up: 3 });
  await button(page, 'Stop').click();
  await button(page, 'Review & Save').click();
  return walker;
}

/** Posts the activity and returns its id. */
async function post(page: Page): Promise<number> {
  const [reply] = await Promise.all([
    page.waitForResponse('**/activity/save'),
    button(page, 'Post activity').click(),
  ]);
  return (await reply.json()).id;
}

test('a walk over a hill is shown live, outlives a reload and arrives at the service', async () => {
  const isla = await app.register();
  const page = await app.phone({ signedInAs: isla });
  const walker = await createWalker(page, BELOW);
  await start(page);
  await isLive(page);
  await walker.go(15, { north: 4, up: 3 });
  await walker.go(6, { north: 0.5, east: 2 });
  await page.getByText('Scafell Pike').waitFor();

  await button(page, 'Pause recording').dblclick();
  await page.getByText('PAUSED').waitFor();
  await walker.go(4, { east: 4 });
  await button(page, 'Resume recording').click();
  await walker.go(3, { north: -1 });
  const pausedMs = async () => (await stateOnDisk(page, isla))?.pausedMs;
  await expect.poll(pausedMs, { timeout: 15_000 }).toBeGreaterThan(0);

  await page.reload();
  await isLive(page);
  await page.getByText('Scafell Pike').waitFor();
  await walker.go(12, { north: -4, east: 1, up: -3 });
  await button(page, 'Stop').click();
  await page.getByText('Great work — review your stats and save.').waitFor();

  await button(page, 'Review & Save').click();
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByText('ADD').click()]);
  const view = await page.screenshot({ type: 'jpeg' });
  await chooser.setFiles({ name: 'view.jpg', mimeType: 'image/jpeg', buffer: view });
  await button(page, 'Remove photo 1').waitFor();
  await page.getByLabel('Activity journal').fill('Windy on top.');
  const id = await post(page);
  await page.waitForURL('/mytrails');

  const activity = await savedActivity(isla, id);
  expect(activity).toMatchObject({
    activityType: 'trail_running',
    description: 'Windy on top.',
    isPrivate: false,
    baggedFells: [{ name: 'Scafell Pike' }],
  });
  expect(activity.tracePoints.length).toBeGreaterThan(20);
  expect(activity.traceSegments?.length).toBeGreaterThan(1);
  expect(activity.distance).toBeGreaterThan(60);
  expect(activity.ascent).toBeGreaterThan(10);
  const { photos } = await app.ask<{ photos: object[] }>(isla, `/activity/${id}/photos`);
  expect(photos).toHaveLength(1);
});

test('a walk goes on being recorded whichever screen the app comes back with', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const walker = await createWalker(page, BELOW);
  await start(page);
  await isLive(page);
  await page.goto('/explore');
  const back = button(page, 'Return to active recording');
  await back.waitFor();
  await walker.go(12, { north: 4 });
  await back.click();
  await page.getByText(/^\d\dm$/).waitFor();
});

test('without the location permission no recording starts', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await start(page, 'Hiking');
  await page.getByText('Location required').waitFor();
  await button(page, 'Cancel').click();
  await page.getByText('Record Activity').waitFor();
});

test('a user who has granted the permission is never told that it is missing', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await createWalker(page, BELOW);
  await page.addInitScript(() => {
    const { permissions } = navigator;
    const query = permissions.query.bind(permissions);
    permissions.query = (wanted) => new Promise((resolve) => setTimeout(() => resolve(query(wanted)), 100));
    new MutationObserver(() => {
      if (/permission needed|not enabled/.test(document.body.textContent)) window.name = 'told';
    }).observe(document, { subtree: true, childList: true });
  });
  await page.goto('/');
  await button(page, 'Start recording').click();
  await page.getByText('Record Activity').waitFor();
  await page.waitForTimeout(300);
  expect(await page.evaluate(() => window.name)).toBe('');
});

test('a vague position makes no track, and the walker hears why', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const walker = await createWalker(page, BELOW);
  walker.hear(2000);
  await start(page);
  await isLive(page);
  await walker.go(4, { north: 4 });
  await button(page, 'Stop').click();
  await page.getByText('rejected as accuracy').waitFor();
  await button(page, 'Discard').click();
  await page.getByText('Record Activity').waitFor();
});

test('the recorder says that GPS is lost, and can reconnect', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const walker = await createWalker(page, BELOW);
  await start(page);
  await isLive(page);
  await walker.go(3, { north: 4 });
  await walker.loseSignal();
  await page.clock.install();
  await page.clock.fastForward(16_000);
  await button(page, 'GPS lost. Try to reconnect').click();
  await page.getByText('Trying GPS again').waitFor();
  await button(page, 'OK').click();
  await walker.go(3, { north: 4 });
  await isLive(page);
});

test('a walk that can’t be saved without a connection is kept and saved later', async () => {
  const isla = await app.register();
  const page = await app.phone({ signedInAs: isla });
  await recorded(page);
  await page.context().setOffline(true);
  await button(page, 'Post activity').click();
  await page.getByText('Could not connect to Scarrowden.').waitFor();
  await button(page, 'OK').click();
  await page.getByRole('switch', { name: 'Make activity private' }).click();
  const view = await page.screenshot({ type: 'jpeg' });
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByText('ADD').click()]);
  await chooser.setFiles({ name: 'view.jpg', mimeType: 'image/jpeg', buffer: view });
  await expect.poll(async () => (await stateOnDisk(page, isla))?.unsentForm?.photos.length).toBe(1);
  await page.context().setOffline(false);
  // When the app starts again, it shows the unsaved walk. Browsers forget chosen photos.
  await page.goto('/');
  await button(page, 'Review & Save').click();
  await page.getByText('Please add them again').waitFor();
  await page.getByText('Only visible to you').waitFor();
  const id = await post(page);
  await page.waitForURL('/mytrails');
  expect((await savedActivity(isla, id)).tracePoints.length).toBeGreaterThan(4);
});

test('a walk waits for its photos, but only for a minute', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  // Not later: the form is still sliding in then.
  await page.clock.install();
  await recorded(page);
  // Nothing is chosen in this dialog, and it is never closed.
  await Promise.all([page.waitForEvent('filechooser'), page.getByText('ADD').click()]);
  await expect.poll(() => button(page, 'Post activity').isDisabled()).toBe(true);
  await page.clock.fastForward(60_000);
  await post(page);
  await page.waitForURL('/mytrails');
});

test('a session that ends during the walk costs nothing of it', async () => {
  const isla = await app.register();
  const page = await app.phone({ signedInAs: isla });
  await recorded(page);
  const headers = { Authorization: `Bearer ${isla.token}` };
  await fetch(`${app.origin}/api/mobile/logout`, { method: 'DELETE', headers });
  await button(page, 'Post activity').click();
  await page.waitForURL('/login');
  await page.getByRole('textbox', { name: 'Email Address' }).fill(isla.email);
  await page.getByRole('textbox', { name: 'Password' }).fill(isla.password);
  await button(page, 'Sign in').click();
  await button(page, 'Review & Save').click();
  await post(page);
  await page.waitForURL('/mytrails');
});

test('of two tabs one records, and the other takes over when it closes', async () => {
  const first = await app.phone({ signedInAs: await app.register() });
  const walker = await createWalker(first, BELOW);
  await start(first);
  await isLive(first);
  await walker.go(3, { north: 4 });
  const second = await first.context().newPage();
  await start(second);
  await second.getByText('Scarrowden is open in another tab').waitFor();
  await button(second, 'OK').click();
  // A reloaded page continues its recording.
  await first.reload();
  await isLive(first);
  await first.close();
  await isLive(second);
});
