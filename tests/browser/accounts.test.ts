import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const SECRET = 'Where nobody else goes';

test('whoever signs in next on the same phone finds nothing of the one before, however far back they go', async () => {
  const ann = await app.register({ name: 'Ann Birkett' });
  const ben = await app.register({ name: 'Ben Rigg' });
  const mapPoints = Array.from({ length: 5 }, (_, at) => ({
    ...{ lat: 54.5 + at / 1000, lng: -3.1, ele: 300 },
    time: Date.now() - 600_000 + at * 60_000,
  }));
  const walk = {
    name: SECRET,
    activityType: 'hiking',
    isPrivate: true,
    mapPoints,
    matchedFells: ['Helvellyn'],
  };
  const figures = { durationSecs: 240, distanceMetres: 445, ascentMetres: 0, descentMetres: 0 };
  const body = { ...walk, ...figures, generateName: false };
  const { id } = await app.ask<{ id: number }>(ann, '/activity/save', { method: 'POST', body });

  const page = await app.phone({ signedInAs: ann });
  await page.goto('/mytrails');
  await page.getByText(SECRET).first().waitFor();
  // Opens a page above the tabs, and above that page My Trails again, with its own tabs.
  await page.getByRole('link', { name: `Open ${SECRET}` }).click();
  await page.waitForURL(`/activity/${id}`);
  await button(page, "View Ann Birkett's profile").last().click();
  await page.waitForURL('/mytrails');
  const otherTab = await page.context().newPage();
  await otherTab.goto('/journal-entry');
  await field(otherTab, 'Journal entry title').fill(SECRET);
  await button(page, 'My Trails settings').click();
  await button(page, 'Sign out').click();
  await field(page, 'Email Address').fill(ben.email);
  await field(page, 'Password').fill(ben.password);
  await button(page, 'Sign in').click();
  await button(page, 'Skip tour').click();
  await page.getByText('Ben Rigg').first().waitFor();
  // Ann's unfinished entry is gone from the other tab, so it can't be posted under Ben's name.
  await otherTab.getByText('Your feed is empty').waitFor();
  for (let step = 0; step < 8; step++) {
    expect(await page.getByText(/Ann Birkett|Where nobody else goes/).count()).toBe(0);
    await page.goBack();
    await page.waitForTimeout(500);
  }
});
