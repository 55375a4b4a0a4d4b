import { expect, test } from 'vitest';
import { addWalk } from '../../service/demonstration/walks';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

/** The status that the service returns for the session that the phone had. */
async function replyToSession({ token }: Account) {
  const headers = { Authorization: `Bearer ${token}` };
  return (await fetch(`${app.origin}/api/mobile/account/summary`, { headers })).status;
}

test('a screen that fails leaves the others in reach, and leads back to the sign-in', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  // The browser gets an empty file instead of the screen's code.
  await page.route(/\/FellDetailScreen-\w+\.js/, (route) =>
    route.fulfill({ contentType: 'text/javascript', body: '' }),
  );
  await page.goto('/fell/scafell-pike');
  await page.getByText('Scarrowden hit a rough patch').waitFor();
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await page.waitForURL('/mytrails');
  await page.goBack();
  await page.getByRole('button', { name: 'Try this screen again' }).click();
  expect(new URL(page.url()).pathname).toBe('/fell/scafell-pike');

  await page.getByRole('button', { name: 'Return to sign in' }).click();
  await page.getByRole('textbox', { name: 'Email Address' }).waitFor();
  expect(await replyToSession(walker)).toBe(401);
  await page.goto('/');
  await page.waitForURL('/login');
});

test('an address that leads nowhere has a way on', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/_sitemap');
  await page.getByText('This path isn’t available').waitFor();
  await page.getByRole('button', { name: 'Go to Scarrowden' }).click();
  await page.getByRole('tab', { name: 'Feed tab' }).waitFor();
});

test('the browser’s Back leads through pages and tabs as they were opened', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/');
  for (const tab of ['Explore tab', 'Feed tab', 'Explore tab'])
    await page.getByRole('tab', { name: tab }).click();
  await page.getByRole('button', { name: /^Weather/ }).click();
  await page.waitForURL('/weather');
  await page.getByRole('tab', { name: 'Feed tab' }).click();
  await page.waitForURL('/');
  for (const address of ['/weather', '/explore', '/', '/explore']) {
    await page.goBack();
    await page.waitForURL(address);
  }

  // The same works after the app's own back button, when a link had opened the first page.
  await page.goto('/forum');
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await button(page, 'Memories').click();
  await page.waitForURL(/memories/);
  await button(page, 'Back').click();
  await page.waitForURL('/mytrails');
  await page.goBack();
  await page.waitForURL('/forum');
});

test('in a wide window a page scrolls wherever the mouse is', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto('/fell/scafell-pike');
  const name = page.getByRole('heading', { name: 'Scafell Pike', exact: true });
  const top = async () => (await name.boundingBox())!.y;
  const before = await top();
  await page.mouse.move(100, 400);
  await page.mouse.wheel(0, 120);
  await expect.poll(top).toBe(before - 120);
});

test('a walker signs out, and the service no longer takes the session', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/mytrails');
  await page.getByRole('button', { name: 'My Trails settings' }).click();
  await page.getByRole('button', { name: 'Sign out' }).click();
  await page.getByRole('textbox', { name: 'Email Address' }).waitFor();
  expect(await replyToSession(walker)).toBe(401);
  await page.reload();
  await page.getByRole('textbox', { name: 'Email Address' }).waitFor();
});

test('what is being written outlives its session, and leads to the sign-in when it is left', async () => {
  const walker = await app.register();
  const way: [number, number, number][] = [
    [54.6, -3.13, 90],
    [54.61, -3.14, 220],
  ];
  const walk = { daysAgo: 1, type: 'hiking', fells: [], description: '', way };
  const id = addWalk(app.database, walk, Number(walker.id), { name: 'Latrigg' });
  const page = await app.phone({ signedInAs: walker });
  await page.goto(`/activity/${id}/edit`);
  await field(page, 'Activity name').fill('Latrigg in the last light');
  await app.ask(walker, '/logout', { method: 'DELETE' });
  await button(page, 'Save Changes').click();
  await button(page, 'OK').click();
  await button(page, 'Keep editing').click();
  expect(await field(page, 'Activity name').inputValue()).toBe('Latrigg in the last light');
  await button(page, 'Back to activity').click();
  await button(page, 'Leave without saving').click();
  await page.waitForURL('/login');
});

test('a form that a link has opened asks, too, before a tab takes its place', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/journal-entry');
  const title = field(page, 'Journal entry title');
  await title.fill('Snow on the Dodds');
  await page.getByRole('tab', { name: 'Explore tab' }).click();
  await page.waitForURL('/explore');
  await page.goBack();
  await page.waitForURL('/journal-entry');
  expect(await title.inputValue()).toBe('Snow on the Dodds');
  await button(page, 'Back').click();
  await button(page, 'Keep editing').click();
  expect(await title.inputValue()).toBe('Snow on the Dodds');
  await button(page, 'Back').click();
  await button(page, 'Discard upload').click();
  await page.waitForURL('/mytrails');
  // Two steps back must stay within the app.
  await page.getByRole('tab', { name: 'Explore tab' }).click();
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await button(page, 'Upload activity').click();
  expect(await title.inputValue()).toBe('');

  // The browser's Back button asks too, however often it is pressed.
  await title.fill('Thaw');
  await page.goBack();
  await page.goBack();
  await button(page, 'Keep editing').click();
  expect(await title.inputValue()).toBe('Thaw');
  await page.goBack();
  await button(page, 'Discard upload').click();
  await page.waitForURL('/mytrails');

  // The browser's Back button doesn't skip a form that is open behind another tab.
  await button(page, 'Upload activity').click();
  await title.fill('Frost');
  await page.getByRole('tab', { name: 'My Trails tab' }).click();
  await page.waitForURL('/mytrails');
  await page.goBack();
  await page.waitForURL('/journal-entry');
  expect(await title.inputValue()).toBe('Frost');
});

test('whoever goes on while a form is sent stays there, and finds nothing to send again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  let answer = () => {};
  await page.route('**/api/mobile/journal', async (route) => {
    await new Promise<void>((resolve) => {
      answer = resolve;
    });
    await route.continue();
  });
  await page.goto('/mytrails');
  await button(page, 'Upload activity').click();
  await field(page, 'Journal entry description').fill('Hail on Red Screes');
  await button(page, 'Post journal entry').click();
  // While the form is being sent, Back doesn't leave it.
  await button(page, 'Back').click();
  await page.getByRole('tab', { name: 'Explore tab' }).click();
  await page.waitForURL('/explore');
  // The form doesn't block other pages that the user opens in the meantime.
  await page.getByRole('button', { name: /^Weather/ }).click();
  await page.waitForURL('/weather');
  answer();
  await button(page, 'OK').click();
  await button(page, 'Go back').click();
  await page.waitForURL('/explore');
  await page.goBack();
  await page.waitForURL('/journal-entry');
  expect(await field(page, 'Journal entry description').inputValue()).toBe('');
});
