import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { testPhones } from './support/app';

const phones = testPhones({ smallDemonstration: false });

/** Values from the demonstration data for the parameters of routes. The first match is used. */
const NAMES = {
  '[id]': '1',
  '[type]': 'distance',
  '[category]': 'wainwright',
  'fell/[slug]': 'fell/ben-nevis',
  'region/[slug]': 'region/lake-district',
  'guides/[slug]': 'guides/hill-skills',
  'guides/regions/[slug]': 'guides/regions/lake-district',
  'guides/routes/[slug]': 'guides/routes/helvellyn-striding-edge',
  'guides/article': 'guides/article?categorySlug=hill-skills&pageSlug=mountain-forecast',
  '[slug]': 'munro',
};

const fill = (route: string) =>
  Object.entries(NAMES).reduce((address, [place, name]) => address.replace(place, name), route);

const addresses = readdirSync(join(import.meta.dirname, '../../app'), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx') && !file.endsWith('_layout.tsx'))
  .map((file) => fill(`/${file.replace(/(index)?\.tsx$/, '')}`));

test.each([
  ['signed in', true],
  ['signed out', false],
])('every route opens without a fault: %s', async (_, signedIn) => {
  const app = phones.phone({ signedIn }).open();
  await app.settled();
  const { navigation } = app.module('platform/navigation.ts');
  const faults: string[] = [];
  for (const address of addresses) {
    navigation.reset(address);
    await app.settled().catch(({ message }) => faults.push(`${address}: ${message}`));
    const texts = app.views.texts();
    if (texts.length === 0) faults.push(`${address} is empty`);
    if (texts.some((text) => /^try again$/i.test(text)))
      faults.push(`${address} could not load: ${texts.join(' | ')}`);
    faults.push(...app.takeComplaints().map((complaint) => `${address}: ${complaint}`));
  }
  expect(faults).toEqual([]);
});

test('the links for sharing a walk make room for the search while the keyboard is open', async () => {
  const app = phones.phone().open({ link: 'scarrowdenapp://mytrails' });
  await app.press(/^Share /);
  await app.sees('Share route link');
  app.setKeyboardOpen(true);
  await app.settled();
  expect(app.views.texts()).not.toContain('Share route link');
  app.setKeyboardOpen(false);
  await app.sees('Share route link');
});
