import { expect, test } from 'vitest';
import type { PermissionName } from './native/permissions';
import { testPhones } from './support/app';

const phones = testPhones({ smallDemonstration: false });

/** Opens the app on a phone whose user refuses this permission. */
async function refusing(name: PermissionName) {
  const { device, open } = phones.phone();
  const { permissions, opened } = device;
  permissions.refuses.add(name);
  const app = open();
  await app.sees('My Community');
  return {
    app,
    opened,
    timesAsked: () => permissions.asked.filter((asked) => asked === name).length,
    /** The user allows these permissions in the phone's settings and returns to the app. */
    allowInSettings(...names: PermissionName[]) {
      app.setInFront(false);
      for (const allowed of names) permissions.granted.add(allowed);
      app.setInFront(true);
    },
  };
}

test('without the location no walk starts; refused for good, it can be allowed in the settings', async () => {
  const { app, opened, timesAsked, allowInSettings } = await refusing('location');
  await app.press('Start recording');
  const start = () => app.press('Start recording Hiking');
  await start();
  await app.answer('Allow reliable background recording', 'Continue');
  await app.answer('Location required', 'Cancel');
  expect(timesAsked()).toBe(1);
  await start();
  await app.answer('Location required', 'Cancel');
  await start();
  await app.answer('Location required', 'Open Settings');
  expect(timesAsked()).toBe(2);
  expect(opened).toEqual(['settings']);
  allowInSettings('location', 'background');
  await start();
  await app.sees('RECORDING');
});

test('notifications refused at the start can be allowed later, in the end only in the settings', async () => {
  const { app, opened, timesAsked, allowInSettings } = await refusing('notifications');
  app.openLink('scarrowdenapp://settings');
  await app.press(/^Notifications/);
  const enable = () => app.press('Enable push notifications');
  await enable();
  await app.answer('Notifications off', 'OK');
  expect(timesAsked()).toBe(2);
  await enable();
  await app.answer('Notifications blocked', 'Open Settings');
  expect(timesAsked()).toBe(2);
  expect(opened).toEqual(['settings']);
  allowInSettings('notifications');
  await app.sees('Push notifications enabled');
});

test('an imported walk asks for the photos of its day, and does without them', async () => {
  const { app, opened, timesAsked, allowInSettings } = await refusing('photos');
  app.openLink('scarrowdenapp://strava-import');
  await app.press(/^Import Afternoon Hike/);
  for (const questions of [1, 2]) {
    await app.press('Allow Access');
    await app.answer('Photo access needed', 'Not now');
    expect(timesAsked()).toBe(questions);
  }
  await app.press('Allow Access');
  await app.answer('Photo access needed', 'Open Settings');
  expect(timesAsked()).toBe(2);
  expect(opened).toEqual(['settings']);
  allowInSettings('photos');
  await app.press('Allow Access');
  await app.sees('No photos found');
});
