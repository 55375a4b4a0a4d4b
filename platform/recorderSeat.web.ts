import type { RecorderSeat } from './recorderSeat.types';

/** A page that is being reloaded may still hold it for a moment. */
const PATIENCE_MS = 500;

let isTaken = false;
let waiting: Promise<void> | null = null;

/** Two tabs that record one walk would overwrite each other's copies. The browser gives up the lock with the page. */
const wait = () =>
  new Promise<void>((resolve) => {
    void navigator.locks.request('scarrowden-recorder', () => {
      isTaken = true;
      resolve();
      return new Promise(() => {});
    });
  });

const taken = () => {
  waiting ??= wait();
  return waiting;
};

export const recorderSeat = {
  taken,
  async take() {
    if (isTaken || !navigator.locks) return true;
    await Promise.race([taken(), new Promise((resolve) => setTimeout(resolve, PATIENCE_MS))]);
    return isTaken;
  },
} satisfies RecorderSeat;
