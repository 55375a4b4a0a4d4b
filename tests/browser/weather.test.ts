import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button } from './support/screen';

const app = testApp();

test('the weather asks for nothing until a place is chosen, and the next visit finds it as it was left', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  const asked: string[] = [];
  await page.route('**/api/mobile/weather*', (route) => {
    asked.push(route.request().url());
    return asked.length === 1 ? route.abort() : route.continue();
  });
  await page.goto('/weather');
  await page.getByText('Choose a forecast location').waitFor();
  expect(asked).toEqual([]);

  await page.getByRole('radio', { name: 'Skiddaw' }).click();
  await page.getByText('Unable to load forecast').waitFor();
  await page.getByText('Regional mountain outlook').waitFor();
  await button(page, 'Try loading the forecast again').click();
  await page.getByText(/^Last updated:/).waitFor();
  await page.getByRole('tab', { name: 'The Week Ahead' }).click();
  await page.getByText(/mph$/).first().waitFor();
  await page.getByRole('tab', { name: 'Explore tab' }).click();
  await button(page, /^Weather/).click();
  await page.getByRole('heading', { name: 'Skiddaw' }).waitFor();
  await page.getByText(/mph$/).first().waitFor();
  expect(asked).toHaveLength(2);
});
