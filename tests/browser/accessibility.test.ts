import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { DEMONSTRATION_ACCOUNT } from '../../service/demonstration/content';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const SCREENS = [
  '/',
  '/mytrails',
  '/record',
  '/explore',
  '/map',
  '/activity/1',
  '/activity/1/edit',
  '/account/gpx',
  '/fell/scafell-pike',
  '/forum',
  '/guides',
  '/journal-entry',
  '/messages?conversationId=1',
  '/notifications',
  '/settings?open=privacy',
];

/** The screen's critical accessibility problems, and where they are. */
async function barriers(page: Page) {
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate(() =>
    (window as unknown as { axe: typeof axe }).axe.run({ resultTypes: ['violations'] }),
  );
  return violations
    .filter(({ impact }) => impact === 'critical')
    .flatMap(({ help, nodes }) => nodes.map(({ html }) => `${page.url()}: ${help}: ${html}`));
}

test('the main screens have no critical accessibility problems', async () => {
  const page = await app.phone();
  await page.goto('/login');
  await field(page, 'Email Address').fill(DEMONSTRATION_ACCOUNT.email);
  await field(page, 'Password').fill(DEMONSTRATION_ACCOUNT.password);
  const found = await barriers(page);
  await button(page, 'Sign in').click();
  await page.getByRole('dialog', { name: 'Take the Tour' }).waitFor();
  found.push(...(await barriers(page)));
  await button(page, 'Close tour').click();
  for (const screen of SCREENS) {
    await page.goto(screen, { waitUntil: 'networkidle' });
    found.push(...(await barriers(page)));
  }
  expect(found).toEqual([]);
});
