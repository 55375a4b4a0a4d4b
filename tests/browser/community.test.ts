import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { changeSettings } from '../../service/accounts/settings';
import { addWalk } from '../../service/demonstration/walks';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { pullToRefresh } from './support/look';
import { button } from './support/screen';

const app = testApp();

/** Adds `count` walks, the newest first: "Walk 1", "Walk 2" and so on. */
function walks({ id }: Account, count: number) {
  return Array.from({ length: count }, (_, at) => {
    const way: [number, number, number][] = [
      [54.6, -3.13, 90],
      [54.61, -3.14, 220],
      [54.6, -3.13, 90],
    ];
    const walk = { daysAgo: at + 1, type: 'hiking', fells: [], description: '', way };
    return addWalk(app.database, walk, Number(id), { name: `Walk ${at + 1}` });
  });
}

const follow = (follower: Account, { id }: Account) =>
  app.ask(follower, '/follow', { method: 'POST', body: { targetUserId: id } });

const card = (page: Page, name: string) => page.getByRole('link', { name: `Open ${name}`, exact: true });

test('a new walker finds somebody to follow, and their walks come into the feed', async () => {
  const ewan = await app.register({ name: 'Ewan Tarn' });
  walks(ewan, 1);
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/');
  await page.getByText('Your feed is empty').waitFor();
  await button(page, 'Find walkers').click();

  let hasAnswered = false;
  await page.route('**/users?q=*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 600));
    // Before the answer arrives, the app must not say that it found nobody.
    expect(await page.getByText('No walkers found').count()).toBe(0);
    hasAnswered = true;
    await route.continue();
  });
  await page.getByRole('searchbox').fill('ewan');
  await button(page, 'Follow Ewan Tarn').click();
  await page.getByText('Following').waitFor();
  expect(hasAnswered).toBe(true);
  await button(page, 'Go back').click();
  await card(page, 'Walk 1').waitFor();
});

test('a long feed keeps its cards and likes while the signal goes, and shows what a link names', async () => {
  const [isla, ewan] = [await app.register(), await app.register({ name: 'Ewan Tarn' })];
  const ids = walks(ewan, 70);
  await follow(isla, ewan);
  const page = await app.phone({ signedInAs: isla });
  await page.goto('/');
  await card(page, 'Walk 1').waitFor();
  await button(page, 'Like Walk 1').click();

  await page.context().setOffline(true);
  await pullToRefresh(page);
  await page.getByText('Could not load this right now').waitFor();
  await button(page, 'Unlike Walk 1').waitFor();
  await page.context().setOffline(false);
  await page.getByText('Could not load this right now').waitFor({ state: 'hidden' });

  await page.goto(`/?activityId=${ids[64]}&openComments=1`);
  const comments = page.getByRole('heading', { name: 'Comments · Walk 65', exact: true });
  await comments.waitFor();
  await button(page, 'Close comments').click();
  await comments.waitFor({ state: 'detached' });
  await card(page, 'Walk 65').waitFor();
  // The query is removed from the address, so that the link works only once.
  expect(new URL(page.url()).search).toBe('');
  await pullToRefresh(page);
  await card(page, 'Walk 65').waitFor({ state: 'detached' });
});

test('a private walker is asked first; a blocked one is gone from every list', async () => {
  const [isla, ewan] = [await app.register(), await app.register({ name: 'Ewan Tarn' })];
  walks(ewan, 1);
  await follow(isla, ewan);
  await follow(ewan, isla);
  const nell = await app.register({ name: 'Nell Marsh' });
  changeSettings(app.database, Number(nell.id), { isPrivate: true });

  const page = await app.phone({ signedInAs: isla });
  await page.goto(`/profile/${nell.id}`);
  await page.getByText('This profile is private.').waitFor();
  await button(page, 'Follow Nell Marsh').click();
  await button(page, 'Cancel follow request to Nell Marsh').waitFor();
  await button(page, 'Stats').click();
  await page.getByText('Activity Stats Hidden').waitFor();

  await page.getByRole('tab', { name: 'Feed tab' }).click();
  await card(page, 'Walk 1').waitFor();
  await button(page, /^Notifications/).click();
  await button(page, 'Ewan Tarn. followed you').click();
  await button(page, 'Block Ewan Tarn').click();
  await button(page, 'Block').click();
  await page.getByText('Ewan Tarn has been blocked.').waitFor();
  await button(page, 'OK').click();
  await page.getByText('All caught up').waitFor();
  await page.getByRole('tab', { name: 'Feed tab' }).click();
  await page.getByText('Your feed is empty').waitFor();
});
