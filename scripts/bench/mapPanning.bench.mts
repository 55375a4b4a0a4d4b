import { chromium, type Locator, type Page } from 'playwright-core';
import { startService } from '../../service/server';
import { phoneStorage, register } from '../../tests/browser/support/account';
import { longestTaskMs } from './longestTask.mts';

const HILLS = 20_000;
const MAX_TASK_MS = 16;

const service = await startService({ port: 0, webFolder: process.env.WEB_FOLDER, hillCount: HILLS });
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'],
});

const drawn = (page: Page) => page.waitForSelector('[aria-label="Map of hills"] [aria-busy=false]');

/** Pans there and back, so that the hills stay in view. */
async function pan(page: Page) {
  for (let stroke = 0; stroke < 6; stroke++) {
    const [from, to] = stroke % 2 ? [80, 320] : [320, 80];
    await page.mouse.move(from, from + 220);
    await page.mouse.down();
    await page.mouse.move(to, to + 220, { steps: 25 });
    await page.mouse.up();
    await page.waitForTimeout(300);
  }
  await drawn(page);
}

async function zoom(page: Page, notches: number) {
  await page.mouse.move(206, 420);
  for (let notch = 0; notch < Math.abs(notches); notch++) {
    await page.mouse.wheel(0, Math.sign(notches) * -120);
    await page.waitForTimeout(50);
  }
  await page.waitForTimeout(500);
  await drawn(page);
}

/** Finds the button, and returns a function that presses it. The search takes time, which isn't the app's. */
async function pressAt(page: Page, button: Locator) {
  const { x, y, width, height } = (await button.boundingBox())!;
  return async () => {
    await page.mouse.click(x + width / 2, y + height / 2);
    await page.waitForTimeout(800);
  };
}

async function plan(page: Page) {
  for (const [x, y] of [
    [100, 300],
    [220, 420],
    [300, 560],
  ] as const) {
    await page.mouse.click(x, y);
    await page.waitForTimeout(800);
  }
  await drawn(page);
}

try {
  const account = await register(service.origin);
  const context = await browser.newContext({
    viewport: { width: 412, height: 892 },
    storageState: phoneStorage(service.origin, account),
  });
  const page = await context.newPage();
  await page.goto(`${service.origin}/map`);
  await drawn(page);
  await page.waitForTimeout(2000);

  console.log(`a map with ${HILLS} hills, longest task (aim: under ${MAX_TASK_MS} ms)`);
  const report = async (name: string, work: () => Promise<void>) =>
    console.log(`${name}: ${(await longestTaskMs(browser, work)).toFixed(0)} ms`);
  await report('panning over fells', () => pan(page));
  await report('zooming out', () => zoom(page, -9));
  await report('panning over regions', () => pan(page));
  await report('zooming in', () => zoom(page, 12));
  const buttonNamed = (name: string) => page.getByRole('button', { name, exact: true }).last();
  await report('opening the hill lists', await pressAt(page, buttonNamed('Explore fells')));
  const hiding = page.getByRole('switch', { name: 'Hide Wainwrights on the map' });
  await report('hiding a hill list', await pressAt(page, hiding));
  await buttonNamed('Close Fells panel').click();
  await page.waitForTimeout(500);
  await report('opening the planner', await pressAt(page, buttonNamed('Plan a route')));
  await report('planning a route', () => plan(page));
  await report('panning over the route', () => pan(page));
} finally {
  await browser.close();
  await service.close();
}
