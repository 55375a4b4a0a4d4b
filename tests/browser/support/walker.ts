import type { Page } from 'playwright-core';

const METRES_PER_DEGREE = 111_195;
const STEP_MS = 300;

interface Place {
  latitude: number;
  longitude: number;
  altitude: number;
}

/** Plays a walker who carries the phone. As the walker moves, the browser's position changes. */
export async function createWalker(page: Page, start: Place) {
  await page.context().grantPermissions(['geolocation']);
  const phone = await page.context().newCDPSession(page);
  const at = { ...start };
  const quality = { accuracy: 5, altitudeAccuracy: 3 };
  const tell = () => phone.send('Emulation.setGeolocationOverride', { ...at, ...quality });
  await tell();
  return {
    /** Takes steps of the given length in metres, as fast as a good runner. */
    async go(steps: number, { north = 0, east = 0, up = 0 }) {
      for (let step = 0; step < steps; step++) {
        at.latitude += north / METRES_PER_DEGREE;
        at.longitude += east / METRES_PER_DEGREE / Math.cos((at.latitude * Math.PI) / 180);
        at.altitude += up;
        await tell();
        await page.waitForTimeout(STEP_MS);
      }
    },
    /** Sets the accuracy in metres that the phone reports from now on. */
    hear: (accuracy: number) => Object.assign(quality, { accuracy }),
    loseSignal: () => phone.send('Emulation.setGeolocationOverride', {}),
  };
}
