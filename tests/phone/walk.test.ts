import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, test } from 'vitest';
import { testPhones } from './support/app';

const phones = testPhones();

const METRES_PER_DEGREE = 111_195;
const BELOW_SCAFELL_PIKE = { latitude: 54.4535, longitude: -3.2115, altitude: 930 };
const SUMMIT = pathToFileURL(join(import.meta.dirname, '../../assets/brand/icon.png')).href;

/**
 * Plays a walker who goes north, four metres every three seconds. The timestamps run ahead of the real clock.
 */
function createWalker({ latitude, longitude, altitude }: typeof BELOW_SCAFELL_PIKE) {
  let start = Date.now();
  let steps = 0;
  const now = () => start + steps * 3000;
  function step() {
    steps += 1;
    const north = (steps * 4) / METRES_PER_DEGREE;
    // Android reports 0 until it knows the height.
    const height = steps > 1 ? altitude + steps : 0;
    const coords = { latitude: latitude + north, longitude, altitude: height, accuracy: 5 };
    return { timestamp: now(), coords };
  }
  function rest(minutes: number) {
    start += minutes * 60_000;
  }
  return { now, rest, go: (count: number) => Array.from({ length: count }, step) };
}

interface Activity {
  id: number;
  mapPoints: { ele: number | null; segmentBreak?: boolean }[];
  photos: unknown[];
}

test('a walk goes on with the display off and the app killed, and is saved whole once there is signal, with its photo', async () => {
  const { device, open } = phones.phone();
  const { permissions, locationTasks, photos } = device;
  let app = open();
  await app.press('Start recording');
  await app.press('Start recording Hiking');
  await app.answer('Allow reliable background recording', 'Continue');
  await app.press('Enable background GPS');
  await app.sees('RECORDING');
  // The second tap of a double tap on the start button lands on "Stop".
  app.views.press(app.views.buttons().find(({ label }) => label === 'Stop')!.view, true);
  expect(permissions.asked).toEqual(['notifications', 'location', 'background']);

  const walker = createWalker(BELOW_SCAFELL_PIKE);
  await app.deliver(walker.go(10));
  app.setInFront(false);
  await app.deliver(walker.go(5));
  await app.deliver(walker.go(5));
  app.end();

  app = open({ inBackground: true });
  await app.deliver(walker.go(15));
  photos.push({ id: '1', uri: SUMMIT, filename: 'summit.png', creationTime: walker.now() });
  walker.rest(2);
  await app.deliver(walker.go(5));
  expect(app.views.texts()).toEqual([]);

  permissions.granted.add('photos');
  app.setInFront(true);
  app.draw();
  await app.sees('Scafell Pike');
  // From another page, Android's Back button leads to the recorder.
  app.openLink('scarrowdenapp://fell/ben-nevis');
  await app.sees('The highest mountain in Britain');
  app.pressBack();
  await app.sees('Stop');
  // The display goes off before the question appears.
  app.views.press(app.views.buttons().find(({ label }) => label === 'Stop')!.view);
  app.setInFront(false);
  await app.settled();
  app.setInFront(true);
  await app.answer('Check this GPS gap', 'Stop Anyway');
  await app.press('Review & Save');
  await app.press('Add suggested photo 1');
  await app.settled();
  app.setInFront(false);
  await app.settled();
  app.end();

  app = open();
  await app.press('Review & Save');
  app.setOnline(false);
  await app.press('Post activity');
  await app.answer('Save Failed', 'Save Later');
  // A moment of signal doesn't bring the walk back: the user may want to record another.
  app.setOnline(true);
  await app.settled();
  await app.sees('Record Activity');
  app.setOnline(false);
  app.end();

  app = open();
  await app.sees('offline');
  // Without signal, the phone can't register for push notifications.
  expect(app.takeComplaints()).toHaveLength(1);
  app.setOnline(true);
  await app.press('Return to unfinished activity');
  await app.press('Review & Save');
  await app.press('Post activity');
  await app.sees('My Trails');
  expect(locationTasks.size).toBe(0);

  const { routes } = await phones.ask<{ routes: Activity[] }>('/users/1/activities');
  const saved = await phones.ask<Activity>(`/activity/${routes[0]!.id}`);
  expect(saved.mapPoints).toHaveLength(40);
  expect(saved.mapPoints[0]!.ele).toBeNull();
  expect(saved.mapPoints.some(({ segmentBreak }) => segmentBreak)).toBe(false);
  expect(saved.photos).toHaveLength(1);
});
