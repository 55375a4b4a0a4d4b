import { expect, test } from 'vitest';
import { addPhoto } from '../../service/activities/photos';
import { readShipped } from '../../service/country/data';
import { addWalk } from '../../service/demonstration/walks';
import type { Account } from './support/account';
import { testApp } from './support/app';

const app = testApp();

/** Screens that have nothing to show before the service has answered. */
const addressesOf = (activityId: number, walkerId: string) => [
  '/',
  '/account/activity',
  '/account/deleted',
  '/account/gpx',
  '/account/hills',
  '/account/imports',
  '/account/planned',
  '/account/stat/distance',
  '/account/trails',
  `/activity/${activityId}`,
  `/activity/${activityId}/add-participant`,
  `/activity/${activityId}/edit`,
  `/activity/${activityId}/photos`,
  '/challenges',
  '/classification/munros',
  '/fell/skiddaw',
  '/fells',
  '/find-walkers',
  '/forum',
  '/guides',
  '/guides/hill-skills',
  '/guides/routes/helvellyn-striding-edge',
  '/guides/saved',
  '/messages',
  '/mytrails',
  '/notifications',
  '/profile',
  `/profile/${walkerId}`,
  `/profile/gpx/${walkerId}`,
  `/profile/hills/${walkerId}`,
  `/profile/stats/${walkerId}`,
  '/region/lake-district',
  '/region/lake-district/wainwright',
  '/settings',
];

function addWalkOf({ id }: Account) {
  const way: [number, number, number][] = [
    [54.6, -3.13, 90],
    [54.61, -3.14, 220],
  ];
  const walk = { daysAgo: 1, type: 'hiking', fells: [], description: '', way };
  return addWalk(app.database, walk, Number(id));
}

test('a screen that was opened without signal has its content once the signal returns', async () => {
  const [isla, ewan] = [await app.register(), await app.register({ name: 'Ewan Tarn' })];
  const activityId = addWalkOf(isla);
  const page = await app.phone({ signedInAs: isla });
  // The app also starts if its code is lost on the way at first.
  await page.route('**/index-*.js', (route) => route.abort(), { times: 1 });
  await page.goto('/converter');
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  const tryAgain = page.getByRole('button', { name: /^Try / }).or(page.getByText('Tap to retry.')).first();
  for (const address of addressesOf(activityId, ewan.id)) {
    await page.context().setOffline(true);
    // Changes the address like the browser's Back button, so that the app doesn't restart for each screen.
    await page.evaluate((next) => {
      history.pushState(null, '', next);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
    await tryAgain.waitFor();
    expect(new URL(page.url()).pathname).toBe(address);
    await page.context().setOffline(false);
    await tryAgain.waitFor({ state: 'hidden' }).catch(() => {
      throw new Error(`${address} still waits for somebody to press "Try again"`);
    });
  }
});

test('photos and videos that were lost on the way show once the signal returns', async () => {
  const isla = await app.register();
  const page = await app.phone({ signedInAs: isla });
  const activityId = addWalkOf(isla);
  const content = await page.screenshot();
  addPhoto(app.database, activityId, { media_type: 'image/png', content });
  addPhoto(app.database, activityId, { media_type: 'video/mp4', content: readShipped('viewFromGable.mp4') });
  let isWeak = true;
  await page.route('**/api/photos/**', (route) => (isWeak ? route.abort() : route.continue()));
  const missing = page.getByText(/^(Media|Photo|Video) unavailable$/);
  for (const path of ['/mytrails', `/activity/${activityId}`]) {
    isWeak = true;
    await page.goto(path);
    await missing.nth(1).waitFor();
    await page.context().setOffline(true);
    isWeak = false;
    await page.context().setOffline(false);
    await expect.poll(() => missing.count()).toBe(0);
  }
});

test('an app whose code never arrives doesn’t ask for it all the time', async () => {
  const page = await app.phone();
  let requests = 0;
  await page.route('**/index-*.js', (route) => {
    requests += 1;
    return route.abort();
  });
  await page.goto('/');
  await expect.poll(() => requests, { timeout: 5000 }).toBe(2);
  await page.waitForTimeout(4000);
  expect(requests).toBe(2);
});
