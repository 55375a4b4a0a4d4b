import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { DEMONSTRATION_ACCOUNT } from '../service/demonstration/content';
import { testApp } from './support/app';
import { button } from './support/screen';

const app = testApp();

/** A finger that pulls the list down. */
async function pull(page: Page) {
  const phone = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  await touch('touchStart', 300);
  for (let y = 320; y <= 480; y += 20) await touch('touchMove', y);
  await touch('touchEnd');
}

test('a walker reads the notifications, also where the signal comes and goes', async () => {
  const page = await app.phone();
  const tryAgain = button(page, 'Try loading again');
  await page.goto('/login?returnTo=%2F(tabs)%2Fnotifications');
  await page.getByRole('textbox', { name: 'Email Address' }).fill(DEMONSTRATION_ACCOUNT.email);
  await page.getByRole('textbox', { name: 'Password' }).fill(DEMONSTRATION_ACCOUNT.password);
  await button(page, 'Sign in').click();
  await button(page, 'Skip tour').click();
  await button(page, 'Moira Strachan, unread').click();
  await button(page, 'Moira Strachan').waitFor();

  await page.context().setOffline(true);
  await pull(page);
  await tryAgain.waitFor();
  await button(page, 'Moira Strachan').click();
  await page.getByText('Notification not updated').waitFor();
  await button(page, 'OK').click();
  expect(await button(page, 'Moira Strachan').count()).toBe(1);

  await page.context().setOffline(false);
  await tryAgain.waitFor({ state: 'hidden' });
  expect(await button(page, 'Moira Strachan').count()).toBe(1);
});
