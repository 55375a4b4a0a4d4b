import { setTimeout } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { type App, testPhones } from './support/app';

const phones = testPhones();

const FELL = 'scarrowdenapp://fell/ben-nevis';
/** The address that the service's website uses for this page. */
const GUIDE = 'scarrowdenapp://guides/hill-skills/mountain-forecast';
const COMMENT = { type: 'comment', url: '/activity/1', activityId: 1 };

/** Presses Android's Back button until the app closes. Returns how often that took. */
async function backsToLeave(app: App) {
  let count = 0;
  while (!app.hasLeft()) {
    app.pressBack();
    await app.settled();
    count += 1;
  }
  return count;
}

test.each([
  ['its icon', {}, 'My Community', 1],
  ['a link', { link: FELL }, 'The highest mountain in Britain', 1],
  ['a notification', { tapped: COMMENT }, 'Cat Bells hike', 2],
])('opened by %s the app shows what was asked for, and Back leads out', async (_, launch, text, backs) => {
  const app = phones.phone().open(launch);
  await app.sees(text);
  expect(await backsToLeave(app)).toBe(backs);

  const signedOut = phones.phone({ signedIn: false }).open(launch);
  await signedOut.sees('Forgot password?');
  await signedOut.settled();
  expect(await backsToLeave(signedOut)).toBe(1);
});

test('a link that arrives later opens above what was there, and asks for one sign-in only', async () => {
  const app = phones.phone().open();
  await app.sees('My Community');
  app.openLink(FELL);
  await app.sees('The highest mountain in Britain');
  app.openLink('scarrowdenapp://fell/scafell-pike');
  await app.sees('The highest ground in England');
  expect(await backsToLeave(app)).toBe(3);

  const signedOut = phones.phone({ signedIn: false }).open();
  await signedOut.sees('Forgot password?');
  for (const link of [GUIDE, FELL]) {
    signedOut.openLink(link);
    await signedOut.sees('Sign in to continue.');
    await signedOut.settled();
  }
  expect(await backsToLeave(signedOut)).toBe(1);
});

test.each<[string, (app: App) => unknown]>([
  ['its own way there', (app) => app.press('Log in to an existing account')],
  ['a link', (app) => app.openLink(FELL)],
  ['a notification', (app) => app.tapNotification(COMMENT)],
])('from the sign-up screen %s leads back to the sign-in, not to another one', async (_, leave) => {
  const app = phones.phone({ signedIn: false }).open();
  await app.press(/Create a free account/);
  await app.sees('Join the Trail');
  await leave(app);
  await app.sees('Forgot password?');
  await app.settled();
  expect(await backsToLeave(app)).toBe(1);
});

const MAP = { screen: '/(tabs)/map' };

/** Opens the app with the comments of a walk in a sheet. */
async function openSheet() {
  const app = phones.phone().open();
  await app.press('My Trails tab');
  await app.press(/^Comment on/);
  await app.settled();
  return app;
}

/** Presses Back in each open modal. Android sends it to the modal, not to the page. */
async function closeModals(app: App) {
  for (const modal of app.views.modals()) app.views.say(modal, 'topRequestClose');
  await app.settled();
}

test('a sheet stays closable when a notification opens another tab below it', async () => {
  const app = await openSheet();
  app.tapNotification(MAP);
  await app.settled();
  await closeModals(app);
  expect(app.views.modals().length).toBe(0);
});

test('a sheet comes back with its screen when a notification has opened a page on top', async () => {
  const app = await openSheet();
  app.tapNotification(COMMENT);
  await app.sees('Cat Bells hike');
  await app.settled();
  expect(app.views.modals().length).toBe(0);
  app.pressBack();
  await app.settled();
  expect(app.views.modals().length).toBe(1);
  await closeModals(app);
  expect(app.views.modals().length).toBe(0);
});

test('the first tour ends on the page that a notification has opened below it', async () => {
  const phone = phones.phone();
  phone.device.keys.set('pending_tour', '1');
  const app = phone.open();
  await app.sees('Take the Tour');
  await app.settled();
  app.tapNotification(MAP);
  await app.settled();
  await closeModals(app);
  // The tour would leave a moment after it has closed.
  await setTimeout(500);
  expect(app.views.find('MLRNMapView').length).toBe(1);
});

test('hidden screens don’t keep rendering', async () => {
  const app = phones.phone().open();
  await app.press(/^Notifications/);
  app.tapNotification(COMMENT);
  for (let visit = 0; visit < 3; visit++) {
    await app.press("View Rowan Airey's profile");
    await app.settled();
    app.pressBack();
    await app.settled();
  }
});
