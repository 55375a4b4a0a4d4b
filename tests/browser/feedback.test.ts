import { join } from 'node:path';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const SCREENSHOT = join(import.meta.dirname, '../../docs/screens.png');

test('a report with screenshots outlives a failed send, and the next one starts empty', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const view = await page.screenshot({ type: 'jpeg' });
  await page.goto('/profile');
  await button(page, 'Report a bug').click();
  await field(page, 'Issue description').fill('The map is upside down.');
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Add screenshots').click(),
  ]);
  await chooser.setFiles(
    ['1.jpg', '2.jpg', '3.jpg'].map((name) => ({ name, mimeType: 'image/jpeg', buffer: view })),
  );
  await button(page, 'Remove screenshot 3').waitFor();
  await button(page, 'Add screenshots').waitFor({ state: 'hidden' });

  const path = '/api/beta-feedback';
  await page.request.post('/api/practice/faults', { data: { path, lost: true } });
  await button(page, 'Send bug report').click();
  await page.getByRole('alert').waitFor();
  await page.request.post('/api/practice/faults', { data: { path } });
  await button(page, 'Remove screenshot 3').waitFor();
  await button(page, 'Send bug report').click();
  await button(page, 'Finish bug report').click();
  const [report, ...others] = app.database.all<{ pictures: string }>(
    'SELECT description, page, pictures FROM feedback',
  );
  expect(others).toEqual([]);
  expect(report).toMatchObject({
    description: 'The map is upside down.',
    page: 'scarrowdenapp://profile',
  });
  expect(JSON.parse(report!.pictures)).toHaveLength(3);

  await button(page, 'Report a bug').click();
  await page.getByRole('radio', { name: 'Suggest an idea' }).click();
  expect(await field(page, 'Idea description').inputValue()).toBe('');
});

test('a screenshot arrives although the browser frees memory while its dialog is open', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const browser = await page.context().newCDPSession(page);
  for (const domain of ['Page', 'DOM', 'HeapProfiler'] as const) await browser.send(`${domain}.enable`);
  await browser.send('Page.setInterceptFileChooserDialog', { enabled: true });
  const opened = new Promise<{ backendNodeId?: number }>((resolve) =>
    browser.once('Page.fileChooserOpened', resolve),
  );
  await page.goto('/bug-report');
  await button(page, 'Add screenshots').click();
  const { backendNodeId } = await opened;
  await browser.send('HeapProfiler.collectGarbage');
  await browser.send('DOM.setFileInputFiles', { files: [SCREENSHOT], backendNodeId });
  await button(page, 'Remove screenshot 1').waitFor();
});

test('an unsent report stays while the user looks elsewhere, but never holds up a sign-out', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const openMenu = async () => {
    await page.getByRole('tab', { name: 'My Trails tab' }).click();
    await button(page, 'My Trails settings').click();
  };
  const text = () => field(page, 'Issue description').inputValue();
  await page.goto('/profile');
  await button(page, 'Report a bug').click();
  await field(page, 'Issue description').fill('Half a sentence');
  await openMenu();
  await button(page, 'Account Settings').click();
  await button(page, 'Go back').click();
  await button(page, 'Report a bug').click();
  expect(await text()).toBe('Half a sentence');

  const reportFromFeed = async () => {
    await page.getByRole('tab', { name: 'Feed tab' }).click();
    await button(page, 'Report a bug').click();
  };
  await reportFromFeed();
  await page.getByRole('alertdialog', { name: 'Start a new report?' }).waitFor();
  await page.goBack();
  await button(page, 'Keep current draft').click();
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  expect(await text()).toBe('Half a sentence');
  await button(page, 'Go back').click();
  await button(page, 'Discard feedback').click();
  await reportFromFeed();
  expect(await text()).toBe('');
  await field(page, 'Issue description').fill('Another');
  await openMenu();
  await button(page, 'Sign out').click();
  await field(page, 'Email Address').waitFor();
});

test('a report that is refused because the session has ended stays, so that it can be copied', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/profile');
  await button(page, 'Report a bug').click();
  await field(page, 'Issue description').fill('The map is upside down.');
  await app.ask(walker, '/logout', { method: 'DELETE' });
  await button(page, 'Send bug report').click();
  await page.getByRole('alert').waitFor();
  expect(await field(page, 'Issue description').inputValue()).toBe('The map is upside down.');
  await page.getByRole('tab', { name: 'Feed tab' }).click();
  await button(page, 'Discard feedback').click();
  await page.waitForURL('/login');
});
