import { expect, test } from 'vitest';
import { addWalk } from '../../service/demonstration/walks';
import type { Account } from './support/account';
import { testApp } from './support/app';
import { button, field } from './support/screen';
import { createWalker } from './support/walker';

const app = testApp();

const SCAFELL_PIKE = { latitude: 54.454555, longitude: -3.211528, altitude: 978 };

const people = async () =>
  [await app.register(), await app.register({ name: 'Ewan Tarn' })] as [isla: Account, ewan: Account];

test('a first walk reaches a friend, and the friend’s comment leads the walker to it', async () => {
  const [isla, ewan] = await people();
  await app.ask(ewan, '/follow', { method: 'POST', body: { targetUserId: isla.id } });
  const [hers, his] = [await app.phone({ signedInAs: isla }), await app.phone({ signedInAs: ewan })];
  const walker = await createWalker(hers, SCAFELL_PIKE);
  await hers.goto('/');
  await button(hers, 'Start recording').click();
  await hers.getByRole('radio', { name: 'Trail Running' }).click();
  await button(hers, 'Start recording Trail Running').click();
  await hers.getByText('RECORDING', { exact: true }).waitFor();
  await walker.go(10, { north: 3 });
  await button(hers, 'Stop').click();
  await button(hers, 'Review & Save').click();
  await field(hers, 'Activity name').fill('My first fell');
  await button(hers, 'Post activity').click();
  await hers.waitForURL('/mytrails');

  await his.goto('/');
  await button(his, 'Like My first fell').click();
  await button(his, 'Comment on My first fell').click();
  await field(his, 'Add a comment').fill('Which way up?');
  await button(his, 'Post comment').click();
  await his.getByText('just now').waitFor();

  await hers.getByRole('tab', { name: 'Feed tab' }).click();
  await button(hers, /^Notifications, \d+ unread$/).click();
  await button(hers, 'Ewan Tarn. liked “My first fell”').waitFor();
  await button(hers, 'Ewan Tarn. Which way up? on “My first fell”').click();
  await button(hers, 'Reply to Ewan Tarn').waitFor();
  expect(hers.url()).toContain('/activity/');
});

test('a walk that somebody has saved is sent in a chat, and opens there on the map', async () => {
  const [isla, ewan] = await people();
  const nell = await app.register({ name: 'Nell Marsh' });
  const way: [number, number, number][] = [
    [54.6, -3.13, 90],
    [54.61, -3.14, 220],
    [54.62, -3.13, 90],
  ];
  const walk = { daysAgo: 1, type: 'hiking', fells: [], description: '', way };
  const id = addWalk(app.database, walk, Number(nell.id), { name: 'Over the ridge' });
  await app.ask(isla, `/activity/${id}/save`, { method: 'POST' });
  const chat = { method: 'POST', body: { targetUserId: ewan.id } };
  const { conversationId } = await app.ask<{ conversationId: number }>(isla, '/messages', chat);
  app.database.update('conversations', conversationId, { status: 'active' });

  const [hers, his] = [await app.phone({ signedInAs: isla }), await app.phone({ signedInAs: ewan })];
  await hers.goto(`/messages?conversationId=${conversationId}`);
  await button(hers, 'Share a route').click();
  await hers.getByRole('tab', { name: 'saved routes' }).click();
  await button(hers, 'Send route Over the ridge').click();
  await his.goto(`/messages?conversationId=${conversationId}`);
  await his.getByText('Over the ridge').click();
  await button(his, 'Open this activity on the map').click();
  await button(his, 'Edit route Over the ridge').waitFor();
  await button(his, 'Back to activity').click();
  await his.waitForURL(`/activity/${id}`);
  await button(his, 'Go back').click();
  await field(his, 'Message Isla Fern').waitFor();
});
