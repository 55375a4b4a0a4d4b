import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { measureTrack } from '../../service/activities/measure';
import { addActivity } from '../../service/activities/store';
import { walk } from '../../service/demonstration/walks';
import { testApp } from './support/app';
import { button } from './support/screen';
import { createWalker } from './support/walker';

const app = testApp();
const HOUR_MS = 60 * 60_000;

/** Registers a walker with `count` walks over Catbells. "Walk 1" is the latest. */
async function walker(count: number) {
  const account = await app.register();
  for (let number = 1; number <= count; number++) {
    const start = Date.now() - number * 24 * HOUR_MS;
    const track = walk(
      [
        [54.58, -3.16, 130],
        [54.57, -3.17, 451],
        [54.58, -3.16, 130],
      ],
      start,
    );
    addActivity(app.database, {
      userId: Number(account.id),
      name: `Walk ${number}`,
      description: '',
      activityType: 'hiking',
      isPrivate: false,
      fells: ['Catbells'],
      track,
      ...measureTrack(track),
    });
  }
  return account;
}

async function choose(page: Page, feed: string) {
  await button(page, /^Filter activities/).click();
  await page.getByRole('radio', { name: feed }).click();
}

test('a walk that is liked in one feed is liked in all; from the bin it comes back', async () => {
  const page = await app.phone({ signedInAs: await walker(3) });
  await page.goto('/mytrails');
  await button(page, 'Like Walk 1').click();
  await button(page, 'Unlike Walk 1').waitFor();
  await choose(page, 'Activities');
  await button(page, 'Unlike Walk 1').waitFor();

  await button(page, 'More options for Walk 1').click();
  await button(page, 'Delete').click();
  await button(page, 'Move to Bin').click();
  await button(page, 'Unlike Walk 1').waitFor({ state: 'hidden' });
  await choose(page, 'All');
  await button(page, 'Like Walk 2').waitFor();
  expect(await button(page, 'Unlike Walk 1').count()).toBe(0);

  await page.goto('/account/deleted');
  await button(page, 'Restore Walk 1').click();
  await page.getByText('Your bin is empty').waitFor();
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await button(page, 'Unlike Walk 1').waitFor();
});

test('a walk that has just been saved stands on top of trails that were open before', async () => {
  const page = await app.phone({ signedInAs: await walker(1) });
  const boots = await createWalker(page, { latitude: 54.46, longitude: -3.21, altitude: 800 });
  await page.goto('/mytrails');
  await page.getByText('1 shown').waitFor();
  await button(page, /record/i).click();
  await page.getByRole('radio', { name: 'Trail Running' }).click();
  await button(page, 'Start recording Trail Running').click();
  await page.getByText('RECORDING', { exact: true }).waitFor();
  await boots.go(8, { north: 4, up: 3 });
  await button(page, 'Stop').click();
  await button(page, 'Review & Save').click();
  await button(page, 'Post activity').click();
  await page.getByText('2 shown').waitFor();
  const titles = page.getByRole('link', { name: /^Open / });
  expect(await titles.first().getAttribute('aria-label')).not.toBe('Open Walk 1');
});

test('a further page that fails waits for the walker, and Back from a page leads to My Trails', async () => {
  const page = await app.phone({ signedInAs: await walker(32) });
  const asked: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('/account/feed')) asked.push(new URL(request.url()).searchParams.get('page')!);
  });
  await page.goto('/mytrails');
  await button(page, 'Like Walk 1').waitFor();
  await page.context().setOffline(true);
  const tryAgain = button(page, 'Try loading again');
  await page.mouse.move(200, 500);
  // Tall cards are rendered a few at a time, so it takes several turns of the wheel to reach the end.
  while (!(await tryAgain.isVisible())) {
    await page.mouse.wheel(0, 3000);
    await page.waitForTimeout(100);
  }
  for (let turn = 0; turn < 5; turn++) await page.mouse.wheel(0, turn % 2 ? 3000 : -600);
  expect(asked).toEqual(['1', '2']);
  await page.context().setOffline(false);
  await tryAgain.click();
  await page.getByText('32 shown').waitFor();

  await page.goto('/mytrails');
  await button(page, 'Summits').click();
  await page.getByText('Unique Summit').waitFor();
  await button(page, 'Back').click();
  await button(page, 'Stats').click();
  await page.getByText('32 activities', { exact: true }).first().waitFor();
  await page.goBack();
  await button(page, 'Summits').waitFor();
  expect(new URL(page.url()).pathname).toBe('/mytrails');
});

test('the details of a badge are in sight wherever it is in its row', async () => {
  const page = await app.phone({ signedInAs: await walker(1) });
  await page.goto('/challenges');
  for (const [badge, details] of [
    ['Length of Windermere', /swim the length/],
    ['A Marathon', /the classic distance/],
    ['To the Moon', /One giant walk/],
  ] as const) {
    await button(page, `${badge}, locked`).click();
    const isInSight = () =>
      page.getByText(details).evaluate((text) => {
        const { left, right, top, bottom } = text.getBoundingClientRect();
        const ends = [document.elementFromPoint(left, top), document.elementFromPoint(right - 1, bottom - 1)];
        return ends.every((found) => found === text);
      });
    await expect.poll(isInSight).toBe(true);
  }
});
