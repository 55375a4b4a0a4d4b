import { chromium } from 'playwright-core';
import { startService } from '../../service/server';
import { phoneStorage, register } from '../../tests/browser/support/account';
import { longestTaskMs } from './longestTask.mts';

const HILLS = 1500;
const MAX_TASK_MS = 50;

const service = await startService({ port: 0, webFolder: process.env.WEB_FOLDER });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });

try {
  const account = await register(service.origin);
  const context = await browser.newContext({
    viewport: { width: 412, height: 892 },
    storageState: phoneStorage(service.origin, account),
  });
  const page = await context.newPage();
  const fells = Array.from({ length: HILLS }, (_, at) => ({
    id: at + 1,
    name: `Hill ${at}`,
    metres: 300 + at / 2,
  }));
  await page.route('**/regions/england/all', (route) => route.fulfill({ json: { title: 'All', fells } }));
  await page.goto(`${service.origin}/region/england/all`);
  const more = page.getByRole('button', { name: /^Load more/ });
  const scroll = (to: number) =>
    page.evaluate((top) => {
      const lists = [...document.querySelectorAll('#root *')].filter(
        (element) => element.scrollHeight > element.clientHeight + 500,
      );
      for (const list of lists) list.scrollTop = top;
    }, to);
  await page.getByText('Your Progress', { exact: false }).waitFor();
  while (await page.evaluate(() => document.body.textContent?.includes('remaining') ?? false)) {
    await scroll(1e7);
    await more.click({ timeout: 1000 }).catch(() => {});
  }
  await scroll(0);
  await page.waitForTimeout(500);
  await page.mouse.move(200, 500);
  const longest = await longestTaskMs(browser, async () => {
    for (let turn = 0; turn < 60; turn++) {
      await page.mouse.wheel(0, 900);
      await page.waitForTimeout(60);
    }
  });
  console.log(
    `scrolling through ${HILLS} hills, longest task: ${longest.toFixed(0)} ms (aim: under ${MAX_TASK_MS} ms)`,
  );
} finally {
  await browser.close();
  await service.close();
}
