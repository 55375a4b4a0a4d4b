import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { DEMONSTRATION_ACCOUNT } from '../../service/demonstration/content';
import { notify } from '../../service/notifications/notify';
import { testApp } from './support/app';
import { pullToRefresh } from './support/look';
import { button } from './support/screen';

const app = testApp();

/** The tab that shows the number of unread notifications. */
const unread = (page: Page, count: number) =>
  page
    .getByRole('tab', { name: count ? `${count} unread` : /^All, \d+ notifications?$/ })
    .filter({ hasText: count ? String(count) : 'All' })
    .first();

test('a walker reads the notifications, also where the signal comes and goes', async () => {
  const page = await app.phone();
  await page.goto('/login?returnTo=%2F(tabs)%2Fnotifications');
  await page.getByRole('textbox', { name: 'Email Address' }).fill(DEMONSTRATION_ACCOUNT.email);
  await page.getByRole('textbox', { name: 'Password' }).fill(DEMONSTRATION_ACCOUNT.password);
  await button(page, 'Sign in').click();
  await button(page, 'Skip tour').click();
  await unread(page, 2).waitFor();

  await page.context().setOffline(true);
  await pullToRefresh(page);
  await button(page, 'Try loading again').waitFor();
  await button(page, 'Manage notification from Moira Strachan').click();
  await button(page, 'Mark as read').click();
  await page.getByText('Notification not updated').waitFor();
  await button(page, 'OK').click();
  await unread(page, 2).waitFor();

  await page.context().setOffline(false);
  await button(page, 'Try loading again').click();
  await button(page, 'Try loading again').waitFor({ state: 'hidden' });
  await button(page, 'Mark all notifications as read').click();
  await unread(page, 0).waitFor();
});

test('a follow request is answered in its place, and old forum news is found', async () => {
  const [isla, ewan] = [await app.register(), await app.register({ name: 'Ewan Tarn' })];
  const [islaId, ewanId] = [Number(isla.id), Number(ewan.id)];
  notify(app.database, {
    to: islaId,
    type: 'forum_reply',
    message: 'Somebody knows the bridge',
    forumPostId: 3,
  });
  for (let count = 1; count <= 60; count++) {
    const message = `${count} activities imported`;
    notify(app.database, { to: islaId, type: 'import_complete', message, metadata: { count } });
  }
  const follow = { follower_id: ewanId, followed_id: islaId, status: 'pending' };
  const followId = app.database.insert('follows', follow);
  notify(app.database, { to: islaId, from: ewanId, type: 'follow_request', followId });

  const page = await app.phone({ signedInAs: isla });
  await page.goto('/notifications');
  await button(page, "Accept Ewan Tarn's follow request").click();
  await button(page, 'Ewan Tarn. wants to follow you').waitFor();
  expect(app.database.all('SELECT status FROM follows WHERE id = ?', followId)).toEqual([
    { status: 'accepted' },
  ]);

  // In the header, the number of unread ones has room beside the button.
  for (const width of [360, 393, 412]) {
    await page.setViewportSize({ width, height: 892 });
    await expect
      .poll(async () => {
        const number = (await page.getByText('61', { exact: true }).first().boundingBox())!;
        const markAll = (await button(page, 'Mark all notifications as read').boundingBox())!;
        return markAll.x - number.x - number.width;
      })
      .toBeGreaterThan(8);
  }

  const tabs = page.getByRole('tablist').first();
  const before = await tabs.boundingBox();
  await page.getByRole('tab', { name: /^Mountain Forum/ }).click();
  await page.getByText('Somebody knows the bridge').waitFor();
  // One more number beside the tabs doesn't move the list.
  expect(await tabs.boundingBox()).toEqual(before);
  await button(page, 'Clear all notifications').click();
  await button(page, 'Clear all').click();
  await page.getByText('All caught up').waitFor();
});
