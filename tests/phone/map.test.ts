import { setTimeout } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { MAP_VIEW } from './native/views';
import { testPhones } from './support/app';

const phones = testPhones();

/** Two taps in less time would zoom the map. */
const BETWEEN_TAPS_MS = 500;

const PLACES = [
  [-3.13, 54.49],
  [-3.075, 54.478],
];

test("a press on a waypoint's marker doesn't also press the map below it", async () => {
  const app = phones.phone().open();
  const shown = (name: string) => app.views.find(name);
  async function tap(view: string, at: number) {
    await setTimeout(BETWEEN_TAPS_MS);
    app.views.say(shown(view).at(-1)!, 'topPress', { lngLat: PLACES[at], point: [100, 100] });
  }
  await app.press('Map tab');
  await app.press('Plan a route');
  await tap('MLRNMapView', 0);
  await tap('MLRNMapView', 1);
  await vi.waitFor(() => expect(shown('MLRNMarkerView')).toHaveLength(2));
  await tap('MLRNMarkerView', 1);
  await setTimeout(BETWEEN_TAPS_MS);
  expect(shown('MLRNMarkerView')).toHaveLength(2);
});

test('the Map tab shows its own hills again after a walk was opened on another map', async () => {
  const app = phones.phone().open();
  await app.press('Map tab');
  await app.sees('12.0');
  await app.press('My Trails tab');
  await app.press(/^Open /);
  await app.press('Open this activity on the map');
  await app.settled();
  app.views.say(app.views.find('MLRNMapView')[0]!, 'topRegionDidChange', { ...MAP_VIEW, zoom: 16 });
  await app.sees('16.0');
  for (const _ of ['the map', 'the walk']) {
    app.pressBack();
    await app.settled();
  }
  await app.press('Map tab');
  await app.sees('12.0');
});
