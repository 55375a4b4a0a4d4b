import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

async function say(page: Page, to: string, text: string) {
  await field(page, `Message ${to}`).fill(text);
  await button(page, 'Send message').click();
}

const people = async () =>
  [await app.register(), await app.register({ name: 'Ewan Tarn' })] as [isla: Account, ewan: Account];

test('two strangers begin to talk, a lost line loses nothing, and a block ends it for both', async () => {
  const [isla, ewan] = await people();
  const [hers, his] = [await app.phone({ signedInAs: isla }), await app.phone({ signedInAs: ewan })];
  await hers.goto('/messages');
  await button(hers, 'Start a new conversation').click();
  await hers.getByRole('searchbox', { name: 'Search for someone to message' }).fill('ewan');
  await button(hers, 'Start conversation with Ewan Tarn').click();
  await say(hers, 'Ewan Tarn', 'Is the bridge open?');
  await expect.poll(() => field(hers, 'Message Ewan Tarn').inputValue()).toBe('');

  await his.goto('/messages');
  await button(his, 'Accept message request from Isla Fern').click();
  await button(his, 'Accept message request from Isla Fern').waitFor({ state: 'hidden' });
  await button(his, 'Open conversation with Isla Fern').click();
  await his.context().setOffline(true);
  await say(his, 'Isla Fern', 'Since Tuesday.');
  await his.getByText('Message not sent').waitFor();
  await button(his, 'OK').click();
  expect(await field(his, 'Message Isla Fern').inputValue()).toBe('Since Tuesday.');
  await his.context().setOffline(false);
  await button(his, 'Send message').click();
  await hers.getByText('Since Tuesday.').waitFor();
  await hers.getByRole('img', { name: 'Ewan Tarn profile photo' }).waitFor();
  expect(await hers.getByText('Since Tuesday.').count()).toBe(1);

  await button(hers, 'Conversation settings').click();
  await button(hers, 'Report Ewan Tarn').click();
  await field(hers, 'Additional report details').fill('Asks for my address');
  await button(hers, 'Back to chat settings').click();
  await button(hers, "View Ewan Tarn's profile").last().click();
  await hers.waitForURL(/profile/);
  await hers.goBack();
  await button(hers, 'Conversation settings').click();
  await button(hers, 'Report Ewan Tarn').click();
  expect(await field(hers, 'Additional report details').inputValue()).toBe('Asks for my address');
  await button(hers, 'Back to chat settings').click();
  await button(hers, 'Block Ewan Tarn').click();
  await hers.route('**/account/blocks', async (route) => {
    await hers.getByText('Chat Settings').waitFor({ state: 'hidden' });
    await route.abort();
  });
  await button(hers, 'Block').click();
  await button(hers, 'Close chat settings').click();
  await hers.getByText('Could not block member').waitFor();
  await button(hers, 'OK').click();
  await hers.unroute('**/account/blocks');
  await button(hers, 'Conversation settings').click();
  await button(hers, 'Block Ewan Tarn').click();
  await button(hers, 'Block').click();
  await hers.getByText('No messages yet').waitFor();
  await button(his, 'Back to messages').click();
  await his.getByText('No messages yet').waitFor();
});

test('a notification opens an old message, and the next visit the newest', async () => {
  const [isla, ewan] = await people();
  const { conversationId } = await app.ask<{ conversationId: number }>(ewan, '/messages', {
    method: 'POST',
    body: { targetUserId: isla.id },
  });
  app.database.update('conversations', conversationId, { status: 'active' });
  const ids = Array.from({ length: 200 }, (_, n) =>
    app.database.insert('messages', {
      conversation_id: conversationId,
      sender_id: Number(ewan.id),
      content: `Stone ${n + 1}`,
    }),
  );
  const page = await app.phone({ signedInAs: isla });
  let badge = 99;
  await page.exposeFunction('setBadge', (count = 0) => {
    badge = count;
  });
  await page.addInitScript('navigator.setAppBadge = navigator.clearAppBadge = setBadge');
  const stone = (n: number) => page.getByText(`Stone ${n}`, { exact: true });
  await page.goto(`/messages?conversationId=${conversationId}&messageId=${ids[39]}`);
  await stone(40).waitFor();
  await expect.poll(() => stone(40).isVisible()).toBe(true);
  // People often leave the app from an open chat.
  await expect.poll(() => badge).toBe(0);
  await page.context().setOffline(true);
  await button(page, 'Back to messages').click();
  await page.getByText('Could not load this right now').waitFor();
  await page.context().setOffline(false);
  await page.getByText('Could not load this right now').waitFor({ state: 'hidden' });
  await button(page, 'Open conversation with Ewan Tarn').click();
  await stone(200).waitFor();
  expect(await stone(40).count()).toBe(0);

  // Scrolls up to the first message. A page that can't be loaded is asked for once, not again and again.
  await stone(200).hover();
  const goUpTo = (text: Locator) =>
    expect
      .poll(
        async () => {
          await page.mouse.wheel(0, -1500);
          return text.count();
        },
        { timeout: 15_000 },
      )
      .toBe(1);
  const path = `/api/mobile/messages/${conversationId}`;
  await page.request.post('/api/practice/faults', { data: { path, status: 503 } });
  await goUpTo(page.getByText('Could not load older messages'));
  await button(page, 'OK').click();
  await page.request.post('/api/practice/faults', { data: { path } });
  await button(page, 'Load older messages again').click();
  await goUpTo(stone(1));
});

test('a group gets a name and an admin, loses a member and goes on without its maker', async () => {
  const [isla] = await people();
  const page = await app.phone({ signedInAs: isla });
  await page.goto('/messages');
  await button(page, 'Create a group chat').click();
  await field(page, 'Group name').fill('Mournes');
  await page.getByRole('searchbox', { name: 'Search people to add to group' }).fill('ewan tarn');
  await button(page, 'Add Ewan Tarn to group').first().click();
  await button(page, 'Create group with 2 people').click();
  await button(page, 'Conversation settings').click();
  await field(page, 'Group name').fill('Mournes in May');
  await button(page, 'Save group name').click();
  await page.getByRole('heading', { name: 'Mournes in May', includeHidden: true }).waitFor();

  await button(page, 'Remove Ewan Tarn from group').click();
  await button(page, 'Remove').click();
  // This text is in the chat's header, behind the settings.
  await page.getByText('2 members', { exact: true }).waitFor({ state: 'detached' });
  await page.getByRole('searchbox', { name: 'Search people to add' }).fill('ewan tarn');
  await button(page, 'Add Ewan Tarn to group').first().click();
  await button(page, 'Make Ewan Tarn an admin').click();
  await button(page, 'Remove Ewan Tarn as admin').waitFor();
  await button(page, 'Leave group').click();
  await button(page, 'Leave group').last().click();
  await page.getByText('No messages yet').waitFor();
  expect(app.database.all('SELECT name FROM conversations WHERE is_group AND created_by IS NULL')).toEqual([
    { name: 'Mournes in May' },
  ]);
});
