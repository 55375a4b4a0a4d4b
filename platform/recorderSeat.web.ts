import type { RecorderSeat } from './recorderSeat.types';

const LOCK = 'scarrowden-recorder';

/** This tab had the seat before: the page that holds it is on its way out, which a busy computer takes its time for. */
const wasTaken = sessionStorage.getItem(LOCK) !== null;
const PATIENCE_MS = wasTaken ? 10_000 : 500;

let isTaken = false;
let waiting: Promise<void> | null = null;

/** Two tabs that record one walk would overwrite each other's copies. The browser gives up the lock with the page. */
const wait = () =>
  new Promise<void>((resolve) => {
    void navigator.locks.request(LOCK, () => {
      isTaken = true;
      sessionStorage.setItem(LOCK, 'taken');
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
