import type { Page } from 'playwright-core';

const METRES_PER_DEGREE = 111_195;
const STEP_MS = 300;

interface Place {
  latitude: number;
  longitude: number;
  altitude: number;
}

/** Somebody with the phone in hand: the browser's position goes where they go. */
export async function createWalker(page: Page, start: Place) {
  await page.context().grantPermissions(['geolocation']);
  const phone = await page.context().newCDPSession(page);
  const at = { ...start };
  const quality = { accuracy: 5, altitudeAccuracy: 3 };
  const tell = () => phone.send('Emulation.setGeolocationOverride', { ...at, ...quality });
  await tell();
  return {
    /** Steps of so many metres, as fast as a runner on a good day. */
    async go(steps: number, { north = 0, east = 0, up = 0 }) {
      for (let step = 0; step < steps; step++) {
        at.latitude += north / METRES_PER_DEGREE;
        at.longitude += east / METRES_PER_DEGREE / Math.cos((at.latitude * Math.PI) / 180);
        at.altitude += up;
        await tell();
        await page.waitForTimeout(STEP_MS);
      }
    },
    /** The phone knows the place only so well from now on. */
    hear: (accuracy: number) => Object.assign(quality, { accuracy }),
    loseSignal: () => phone.send('Emulation.setGeolocationOverride', {}),
  };
}
