import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button } from './support/screen';

const app = testApp();

test('a guide is found by its topic, read, saved for later and taken off the list again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/guides');
  await page.getByRole('radio', { name: 'Planning topic' }).click();
  await page.getByRole('searchbox', { name: 'Search Planning guides' }).fill('begin');
  await button(page, 'Open How long will it take?').waitFor({ state: 'hidden' });
  await button(page, 'Open Four fells to begin with').click();
  await button(page, 'Go to Which first?').click();
  await page.getByRole('link', { name: 'Catbells, 451m' }).click();
  await page.getByRole('heading', { name: 'Catbells', exact: true }).waitFor();
  await page.goBack();
  await button(page, 'Save Four fells to begin with for later').click();
  await button(page, 'Remove Four fells to begin with from Saved Guides').waitFor();

  await page.goto('/guides');
  await button(page, 'Open Saved Guides').click();
  await button(page, 'Open saved guide Four fells to begin with').click();
  await button(page, 'Back to Saved Guides').click();
  await button(page, 'Remove Four fells to begin with from Saved Guides').click();
  await page.getByText('No saved guides yet').waitFor();
  // The list is in the navigation stack only once, however many guides were opened from it.
  await button(page, 'Back to Guides').click();
  await button(page, 'Open Saved Guides').waitFor();
});

test('a long collection comes in steps, and an article waits for the signal', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const pages = Array.from({ length: 75 }, (_, at) => ({
    id: at,
    slug: `walk-${at}`,
    title: `Walk ${at + 1}`,
  }));
  await page.route('**/api/info-hub/categories/walks', (route) =>
    route.fulfill({ json: { category: { title: 'Walks' }, pages } }),
  );
  await page.goto('/guides/walks');
  const rows = page.getByRole('button', { name: /^Open Walk / });
  for (const [shown, left] of [
    [30, 45],
    [60, 15],
  ]) {
    await button(page, `Show more articles. ${left} remaining`).waitFor();
    expect(await rows.count()).toBe(shown);
    await button(page, `Show more articles. ${left} remaining`).click();
  }
  await button(page, 'Open Walk 75').waitFor();

  await page.goto('/guides/hill-skills');
  await button(page, 'Open What to carry, and why').click();
  await button(page, 'Back to Collection').click();
  await page.context().setOffline(true);
  await button(page, 'Open When the mist comes down').click();
  await page.getByRole('button', { name: 'Open this guide on the Scarrowden website' }).waitFor();
  await page.context().setOffline(false);
  await button(page, 'Try loading this guide again').click();
  await button(page, 'Go to Before it reaches you').waitFor();
});
