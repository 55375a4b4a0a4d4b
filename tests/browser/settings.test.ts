import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { testApp } from './support/app';
import { button, field } from './support/screen';

const app = testApp();

const NEW_PASSWORD = 'under the old fells';

interface Settings {
  account: { name: string };
  preferences: { distanceUnit: string };
  physical: { weightKg: number | null };
}

const closeAlert = async (page: Page, title: string) => {
  await page.getByRole('alertdialog', { name: title }).waitFor();
  await button(page, 'OK').click();
};

test('settings are saved section by section, and edits outlive a lost connection', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/settings');
  await button(page, 'Physical Info').click();
  await field(page, 'Weight in kilograms').fill('29.9');
  await button(page, 'Save physical information').click();
  await closeAlert(page, 'Check your weight');
  await field(page, 'Weight in kilograms').fill('72.5');
  await page.context().setOffline(true);
  await button(page, 'Save physical information').click();
  await closeAlert(page, 'Error');
  expect(await field(page, 'Weight in kilograms').inputValue()).toBe('72.5');
  await page.context().setOffline(false);
  await button(page, 'Save physical information').click();
  await closeAlert(page, 'Saved');

  await button(page, 'Back to settings').click();
  await button(page, 'Activity & Units').click();
  await page.getByRole('radio', { name: 'Imperial (mi, ft)' }).press('Enter');
  await button(page, 'Save activity and unit changes').click();
  await closeAlert(page, 'Saved');
  await button(page, 'Back to settings').click();
  await button(page, 'Account').click();
  // The user leaves without saving this.
  await field(page, 'Display name').fill('Nobody');
  await page.reload();
  await page.getByText(walker.name).waitFor();
  expect(await app.ask<Settings>(walker, '/account/settings')).toMatchObject({
    account: { name: walker.name },
    preferences: { distanceUnit: 'mi' },
    physical: { weightKg: 72.5 },
  });
});

test('the save stays in sight below a long section, on a small phone too', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.setViewportSize({ width: 360, height: 640 });
  for (const section of ['profile', 'notifications', 'activity', 'privacy', 'physical']) {
    await page.goto(`/settings?open=${section}`);
    const save = (await button(page, /^Save/).boundingBox())!;
    const tabs = (await page.getByRole('tablist').boundingBox())!;
    expect(save.y + save.height, section).toBeLessThan(tabs.y);
  }
});

/** Delays the phone's position until the returned function is called. */
async function findsItsPlaceLate(page: Page) {
  await page.context().grantPermissions(['geolocation']);
  const fix = await page.evaluateHandle(() => {
    const { promise, resolve } = Promise.withResolvers<GeolocationPosition>();
    navigator.geolocation.getCurrentPosition = (found) => void promise.then(found);
    return { resolve };
  });
  return (place: { latitude: number; longitude: number }) =>
    fix.evaluate(({ resolve }, at) => {
      const coords = { ...at, accuracy: 10 } as GeolocationCoordinates;
      resolve({ timestamp: Date.now(), coords } as GeolocationPosition);
    }, place);
}

test('the profile that the settings were opened from shows what was changed there', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/profile');
  await button(page, 'Account Settings').click();
  await button(page, 'Public Profile').click();
  await field(page, 'Profile bio').fill('Slow uphill.');
  await button(page, /^Save/).click();
  await closeAlert(page, 'Saved');
  await button(page, 'Back to settings').click();
  await button(page, 'Go back').click();
  await page.getByText('Slow uphill.').waitFor();
});

test('a choice that is still being saved stands there when the settings are opened again', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  let save = () => {};
  await page.route('**/account/settings', async (route) => {
    if (route.request().method() === 'PATCH') {
      await new Promise<void>((resolve) => {
        save = resolve;
      });
    }
    await route.continue();
  });
  await page.goto('/settings?open=privacy');
  await page.getByRole('radio', { name: /^Hidden/ }).click();
  await button(page, 'Save privacy changes').click();
  await page.getByRole('tab', { name: 'Explore tab' }).click();
  await page.goBack();
  // Long enough for the settings to load the old choice, if they didn't wait for the save.
  await page.waitForTimeout(500);
  save();
  await page.getByRole('radio', { name: /^Hidden/, checked: true }).waitFor();
});

test('a privacy zone lies where it was typed, and goes only with the service’s word', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/settings?open=zones');
  await button(page, 'Add privacy zone').click();
  const useLocation = button(page, 'Use my current location for this privacy zone');
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 54.2, longitude: -3.1, accuracy: 2000 });
  await useLocation.click();
  await closeAlert(page, 'Could not get your location');
  const finds = await findsItsPlaceLate(page);
  await useLocation.click();
  await field(page, 'Privacy zone label').fill('Cottage');
  await finds({ latitude: 54.1, longitude: -3.2 });
  await expect.poll(() => field(page, 'Privacy zone latitude').inputValue()).toBe('54.100000');
  await field(page, 'Privacy zone latitude').fill('54,5794');
  await field(page, 'Privacy zone longitude').fill('-3.4091x');
  await button(page, 'Add privacy zone').last().click();
  await closeAlert(page, 'Check the location');
  await field(page, 'Privacy zone longitude').fill('-3.4091');
  await button(page, 'Add privacy zone').last().click();
  await page.getByText('200m protected area').waitFor();
  const zones = async () => (await app.ask<{ zones: object[] }>(walker, '/account/privacy-zones')).zones;
  expect(await zones()).toMatchObject([{ label: 'Cottage', lat: 54.5794, lng: -3.4091 }]);

  const remove = async () => {
    await button(page, 'Delete Cottage privacy zone').click();
    await button(page, 'Delete').click();
  };
  await page.context().setOffline(true);
  await remove();
  await closeAlert(page, 'Error');
  await page.context().setOffline(false);
  await remove();
  await page.getByText('No privacy zones yet').waitFor();
  expect(await zones()).toEqual([]);
});

test('a new password signs every phone out, and a deleted account comes back with a sign-in', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  await page.goto('/settings?open=security');
  await field(page, 'Current password').fill('not this one');
  await field(page, 'New password').fill(NEW_PASSWORD);
  await field(page, 'Confirm new password').fill(NEW_PASSWORD);
  await button(page, 'Change password').click();
  await closeAlert(page, 'Could not change password');
  await field(page, 'Current password').fill(walker.password);
  await button(page, 'Change password').click();
  await closeAlert(page, 'Password changed');
  await expect(app.ask(walker, '/account/settings')).rejects.toThrow('401');

  const signIn = async () => {
    await field(page, 'Email Address').fill(walker.email);
    await field(page, 'Password').fill(NEW_PASSWORD);
    await button(page, 'Sign in').click();
    await page.getByRole('tab', { name: 'Feed tab' }).waitFor();
  };
  await signIn();
  await page.goto('/settings?open=danger');
  await button(page, 'Delete my account').click();
  await field(page, 'Type DELETE to confirm account deletion').fill('delete');
  await field(page, 'Current password for account deletion').fill(walker.password);
  await button(page, 'Delete my account').last().click();
  await page.getByText('That password is incorrect. Please try again.').waitFor();
  await field(page, 'Current password for account deletion').fill(NEW_PASSWORD);
  await button(page, 'Delete my account').last().click();
  await closeAlert(page, 'Deletion scheduled');
  await signIn();
});
