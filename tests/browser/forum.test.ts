import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: PICTURE });

async function choosePhotos(page: Page, ...names: string[]) {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Add photos to forum post').click(),
  ]);
  await chooser.setFiles(names.map(photo));
}

test('a post with photos and a hill is published once, though an upload fails on the way', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/forum');
  await button(page, 'New forum post').click();
  await page.getByRole('checkbox', { name: 'Safety topic' }).click();
  await field(page, 'Post title').fill('Ice on the Band?');
  await field(page, 'Post body').fill('Anybody up there this week?');
  await choosePhotos(page, 'one.png', 'two.png');
  await button(page, 'Next: tags and location').click();
  await page.getByRole('searchbox', { name: 'Search for a fell' }).fill('bowfell');
  await button(page, /^Link Bowfell,/).click();

  let uploads = 0;
  await page.route('**/api/forum/upload', (route) => {
    uploads += 1;
    return uploads === 2 ? route.abort() : route.continue();
  });
  await button(page, 'Publish forum post').click();
  await page.getByRole('alert').waitFor();
  await button(page, 'Publish forum post').click();
  await button(page, 'Open forum post Ice on the Band?').waitFor();
  expect(uploads).toBe(3);
  expect(app.database.all('SELECT name FROM forum_attachments')).toEqual([
    { name: 'one.png' },
    { name: 'two.png' },
  ]);

  // The form for the next post is empty.
  await button(page, 'New forum post').click();
  expect(await field(page, 'Post title').inputValue()).toBe('');
});

test('half a reply outlives everything else that happens to the post', async () => {
  const isla = await app.register();
  const postId = app.database.insert('forum_posts', {
    user_id: Number(isla.id),
    title: 'Sharp Edge',
    body: 'Dry?',
  });
  const reply = (body: string) =>
    app.database.insert('forum_replies', { post_id: postId, user_id: Number(isla.id), body });
  const ids = [
    reply('It was last week.'),
    ...Array.from({ length: 12 }, (_, n) => reply(`Aye ${n}`)),
    reply('No.'),
  ];
  const page = await app.phone({ signedInAs: isla });
  await page.goto(`/forum-post/${postId}?replyId=${ids.at(-1)}`);
  const target = page.getByText('No.', { exact: true });
  await expect.poll(async () => (await target.boundingBox())!.y, { timeout: 5000 }).toBeLessThan(700);

  await field(page, 'Write a reply').fill('I was there on Sund');
  await button(page, 'Reply').first().click();
  await field(page, 'Write a nested reply').fill('Thank you!');
  await button(page, 'Post reply').first().click();
  await page.getByText('Thank you!').waitFor();
  await button(page, 'Delete comment').last().click();
  await button(page, 'Delete comment').last().click();
  await target.waitFor({ state: 'hidden' });
  expect(await field(page, 'Write a reply').inputValue()).toBe('I was there on Sund');
});

test('what is looked for is found, and a failed search says so', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  for (const title of ['Lost glove', 'Lambing time']) {
    app.database.insert('forum_posts', { title, body: '', topics: '["dogs"]' });
  }
  await page.goto('/forum');
  await page.getByRole('searchbox', { name: 'Search the mountain forum' }).fill('glove');
  await button(page, 'Open forum post Lambing time').waitFor({ state: 'hidden' });
  await button(page, 'Open forum post Lost glove').click();
  await button(page, 'Back').click();
  // Each visit starts with all posts.
  await button(page, 'Open forum post Lambing time').waitFor();
  await page.context().setOffline(true);
  await page.getByRole('searchbox', { name: 'Search the mountain forum' }).fill('glove');
  await button(page, 'Try loading again').waitFor();
  await page.context().setOffline(false);
  await button(page, 'Try loading again').click();
  await button(page, 'Open forum post Lambing time').waitFor({ state: 'hidden' });
});
