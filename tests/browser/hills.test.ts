import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button } from './support/screen';

const app = testApp();

const pathOf = (address: string) => new URL(address).pathname;

test('from a list to a hill, to another of its lists and back again, each step once', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/explore');
  await button(page, /^Explore Fells/).click();
  await page.getByRole('searchbox', { name: 'Search classifications' }).fill('munro');
  await button(page, /^Munros/).click();
  await page.getByRole('radio', { name: 'Height' }).click();
  await button(page, 'View Ben Nevis').click();
  await button(page, /^Marilyn, 1345 metres/).click();
  await page.getByText('Hills of any height with a drop of 150 metres on all sides.').waitFor();
  await page.getByRole('searchbox', { name: 'Search hills' }).fill('Ben Nevis');
  await button(page, 'Mark Ben Nevis as manually summited').click();
  await button(page, 'Remove manual summit for Ben Nevis').waitFor();
  for (const path of ['/fell/ben-nevis', '/classification/munro', '/fells', '/explore']) {
    await button(page, /^Back|^Go back/).click();
    await page.waitForURL((url) => url.pathname === path);
    // The list that was open all the time counts the summit, too.
    if (path === '/classification/munro') await page.getByText('/282 summited').waitFor();
  }
});

test('a summit is logged in a region’s list, counts everywhere, and a refusal changes nothing', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/region/lake-district');
  await button(page, /^Wainwrights/).click();
  await page.getByText('0 / ').waitFor();

  await page.route('**/fells/bag', (route) => route.fulfill({ status: 503, body: '{}' }));
  await button(page, 'Mark Helvellyn as manually summited').click();
  await page.getByText('Could not update summit').waitFor();
  await button(page, 'OK').click();
  await button(page, 'Mark Helvellyn as manually summited').waitFor();
  await page.unroute('**/fells/bag');

  await button(page, 'Mark Helvellyn as manually summited').click();
  await button(page, 'Remove manual summit for Helvellyn').waitFor();
  await page.getByText('1 / ').waitFor();
  await button(page, 'View Helvellyn').click();
  await page.getByText('You have summited this fell').waitFor();
  expect(await app.ask(walker, '/fells/bag')).toEqual({ baggedSlugs: ['helvellyn'] });
});

test('a figure too wide for its tile grows smaller until all of it is there', async () => {
  const walker = await app.register();
  await app.ask(walker, '/fells/bag', { method: 'POST', body: { slug: 'helvellyn' } });
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/account/hills');
  const cutOffAt = await page
    .getByText(/^\d+ \w+ \d{4}$/)
    .first()
    .evaluate(async (date) => {
      // This date has letters that keep their width when the font gets slightly smaller. Others may not.
      date.textContent = '30 Dec 2026';
      const text = document.createRange();
      text.selectNodeContents(date);
      const { width } = text.getBoundingClientRect();
      const found: number[] = [];
      for (let lackPx = 1; lackPx <= 12; lackPx++) {
        date.parentElement!.style.cssText = `flex: none; width: ${width - lackPx}px`;
        for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
        if (date.scrollWidth > date.clientWidth) found.push(lackPx);
      }
      return found;
    });
  expect(cutOffAt).toEqual([]);
});

test('only the last search of a list shows, and a page that was lost is asked for again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.route('**/classifications/wainwright?*q=gre*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue();
  });
  await page.goto('/classification/wainwright');
  await button(page, /^View /)
    .first()
    .waitFor();
  const search = page.getByRole('searchbox', { name: 'Search hills' });
  await search.fill('gre');
  await page.waitForTimeout(500);
  await search.fill('crag');
  await page.getByText('Castle Crag').waitFor();
  await page.waitForTimeout(1500);
  expect(await page.getByText('Great Gable').count()).toBe(0);

  await button(page, 'Clear hill search').click();
  await button(page, 'View Allen Crags').waitFor();
  await page.context().setOffline(true);
  await button(page, 'Load more hills').click();
  await page.getByText(/Could not connect/).waitFor();
  await page.context().setOffline(false);
  const [request] = await Promise.all([
    page.waitForRequest(/classifications\/wainwright/),
    button(page, 'Try loading again').click(),
  ]);
  expect(pathOf(request.url())).toBe('/api/mobile/classifications/wainwright');
  expect(new URL(request.url()).searchParams.get('page')).toBe('2');
});
