import type { KeepAwake } from './keepAwake.types';

/** What a test sees of the display. */
export const display = { isKeptOn: false };

export const keepAwake = {
  async on() {
    display.isKeptOn = true;
  },
  async off() {
    display.isKeptOn = false;
  },
} satisfies KeepAwake;
