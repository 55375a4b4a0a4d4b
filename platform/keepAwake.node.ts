import type { KeepAwake } from './keepAwake.types';

/** Lets a test check whether the display is kept on. */
export const display = { isKeptOn: false };

export const keepAwake = {
  async on() {
    display.isKeptOn = true;
  },
  async off() {
    display.isKeptOn = false;
  },
} satisfies KeepAwake;
