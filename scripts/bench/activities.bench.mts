import { chromium, type Page } from 'playwright-core';
import { addActivity } from '../../service/activities/store';
import { startService } from '../../service/server';
import { phoneStorage, register } from '../../tests/browser/support/account';
import { longestTaskMs } from './longestTask.mts';

const CARDS = 500;
const ROUNDS = 5;
/** One point per second for ten hours. */
const LONG_WALK_POINTS = 36_000;
const START = Date.now() - 11 * 60 * 60_000;

const service = await startService({ port: 0, webFolder: process.env.WEB_FOLDER, smallDemonstration: true });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });

const track = (points: number, startMs: number) =>
  Array.from({ length: points }, (_, at) => {
    const turn = (at / points) * 2 * Math.PI;
    return {
      lat: Number((54.5 + 0.08 * Math.sin(turn) + 0.0003 * Math.sin(at / 9)).toFixed(6)),
      lng: Number((-3.1 + 0.12 * Math.cos(turn) + 0.0003 * Math.cos(at / 7)).toFixed(6)),
      ele: Math.round(400 + 300 * Math.sin(turn * 3)),
      time: startMs + at * 1000,
    };
  });

function addWalk(userId: number, name: string, points: number, startMs: number) {
  addActivity(service.database, {
    userId,
    name,
    description: 'Up one side and down the other, with a long look from the top. '.repeat(4),
    activityType: 'hiking',
    durationSecs: points,
    distanceM: 31_000,
    ascentM: 1800,
    descentM: 1800,
    isPrivate: false,
    fells: ['Catbells', 'Skiddaw', 'Helvellyn', 'Great Gable'],
    track: track(points, startMs),
  });
}

async function scroll(page: Page) {
  await page.mouse.move(206, 400);
  for (let notch = 0; notch < 400; notch++) {
    await page.mouse.wheel(0, 700);
    await page.waitForTimeout(30);
  }
}

/**
 * Milliseconds from the tap until the page's title is shown. Measured in the page itself, so that the time of
 * the test driver doesn't count.
 */
const timeFromClickTo = (page: Page, title: string) =>
  page.evaluate(
    (wanted) =>
      new Promise<number>((resolve) => {
        let pressedAt = 0;
        const options = { capture: true, once: true };
        addEventListener(
          'click',
          (event) => {
            pressedAt = event.timeStamp;
          },
          options,
        );
        new MutationObserver((_, observer) => {
          const titles = [...document.querySelectorAll('h1, h2, [role=heading]')];
          if (!pressedAt || !titles.some((each) => each.textContent === wanted)) return;
          observer.disconnect();
          requestAnimationFrame(() => resolve(performance.now() - pressedAt));
        }).observe(document.body, { childList: true, subtree: true });
      }),
    title,
  );

try {
  const account = await register(service.origin);
  const userId = Number(account.id);
  service.database.transaction(() => {
    for (let n = 1; n <= CARDS; n++) addWalk(userId, `Walk ${n}`, 400, START - n * 24 * 60 * 60_000);
    addWalk(userId, 'The long one', LONG_WALK_POINTS, START);
  });
  const storageState = phoneStorage(service.origin, account);
  const context = await browser.newContext({ viewport: { width: 412, height: 892 }, storageState });
  const page = await context.newPage();
  const report = async (name: string, aimMs: number, work: () => Promise<void>) =>
    console.log(`${name}: ${(await longestTaskMs(browser, work)).toFixed(0)} ms (aim: under ${aimMs} ms)`);
  const link = (name: string) => page.getByRole('link', { name: `Open ${name}`, exact: true });
  const back = () => page.getByRole('button', { name: 'Go back' }).click();

  await page.goto(`${service.origin}/mytrails`);
  await link('Walk 1').waitFor();
  // Opens a walk once before measuring, because the page's code loads on first use.
  await link('Walk 1').click();
  await page.getByRole('heading', { name: 'Splits' }).waitFor();
  await back();
  await page.waitForTimeout(1000);

  console.log('longest task');
  await report(`opening a walk of ${LONG_WALK_POINTS} points`, 100, async () => {
    await link('The long one').click();
    await page.getByRole('heading', { name: 'Elevation' }).waitFor();
    await page.waitForTimeout(1500);
  });
  await back();
  await page.waitForTimeout(500);
  await context.setOffline(true);
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const shownAfter = timeFromClickTo(page, 'Walk 1');
    await link('Walk 1').click();
    times.push(await shownAfter);
    await page.waitForTimeout(500);
    await back();
    await page.waitForTimeout(500);
  }
  const median = times.sort((a, b) => a - b)[ROUNDS >> 1]!;
  console.log(`opening a stored walk without signal: ${median.toFixed(0)} ms (aim: under 100 ms)`);
  await context.setOffline(false);
  await page.waitForTimeout(500);
  await report(`scrolling through ${CARDS} cards`, 50, () => scroll(page));
} finally {
  await browser.close();
  await service.close();
}
