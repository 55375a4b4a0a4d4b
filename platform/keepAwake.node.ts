import type { KeepAwake } from './keepAwake.types';

/** Lets a test check whether the display is kept on. */
export const fakeDisplay = { isKeptOn: false };

export const keepAwake = {
  async on() {
    fakeDisplay.isKeptOn = true;
  },
  async off() {
    fakeDisplay.isKeptOn = false;
  },
} satisfies KeepAwake;
