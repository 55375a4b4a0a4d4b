import { chromium, type Page } from 'playwright-core';
import { startService } from '../../service/server';
import { phoneStorage, register } from '../../tests/browser/support/account';
import { longestTaskMs } from './longestTask.mts';

const MESSAGES = 5000;
const REPLIES = 500;
const DEEPEST = 5;

const service = await startService({ port: 0, webFolder: process.env.WEB_FOLDER, smallDemonstration: true });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });

function fill(readerId: number) {
  const { database } = service;
  const friend = database.first<{ id: number }>('SELECT id FROM users WHERE id <> ? LIMIT 1', readerId)!.id;
  const postId = database.insert('forum_posts', { user_id: friend, title: 'Long thread', body: 'Go on.' });
  const conversation_id = database.insert('conversations', { created_by: friend });
  database.transaction(() => {
    for (const user_id of [friend, readerId])
      database.insert('conversation_members', { conversation_id, user_id });
    for (let n = 1; n <= MESSAGES; n++) {
      const content = `Message ${n}${' and some more of it'.repeat(n % 5)}`;
      database.insert('messages', { conversation_id, sender_id: n % 3 ? friend : readerId, content });
    }
    let parent: number | null = null;
    for (let n = 0; n < REPLIES; n++) {
      const reply = { post_id: postId, parent_id: parent, user_id: friend, body: `Reply ${n}` };
      const id = database.insert('forum_replies', reply);
      parent = n % DEEPEST ? id : null;
    }
  });
  return postId;
}

async function scrollBack(page: Page) {
  await page.mouse.move(206, 400);
  for (let notch = 0; notch < 100; notch++) {
    await page.mouse.wheel(0, -400);
    await page.waitForTimeout(40);
  }
}

try {
  const account = await register(service.origin);
  const postId = fill(Number(account.id));
  const storageState = phoneStorage(service.origin, account);
  const context = await browser.newContext({ viewport: { width: 412, height: 892 }, storageState });
  const page = await context.newPage();
  const report = async (name: string, aimMs: number, work: () => Promise<void>) =>
    console.log(`${name}: ${(await longestTaskMs(browser, work)).toFixed(0)} ms (aim: under ${aimMs} ms)`);

  // Opens both screens once before measuring, because their code loads on first use.
  await page.goto(`${service.origin}/forum`);
  await page.getByText('Long thread').waitFor();
  await page.goto(`${service.origin}/messages`);
  const open = page.getByRole('button', { name: /^Open conversation with/ });
  await open.waitFor();
  await page.waitForTimeout(1000);
  console.log('longest task');
  await report(`opening a chat of ${MESSAGES} messages`, 50, async () => {
    await open.click();
    await page.getByText(`Message ${MESSAGES}`).waitFor();
    await page.waitForTimeout(1000);
  });
  await report('scrolling back', 50, () => scrollBack(page));
  await page.goto(`${service.origin}/forum`);
  const post = page.getByRole('button', { name: 'Open forum post Long thread' });
  await post.waitFor();
  await page.waitForTimeout(1000);
  await report(`opening post ${postId} with ${REPLIES} replies`, 100, async () => {
    await post.click();
    await page.getByText(`Reply ${REPLIES - 1}`, { exact: true }).waitFor({ state: 'attached' });
  });
} finally {
  await browser.close();
  await service.close();
}
