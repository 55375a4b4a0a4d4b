import { expect, it } from 'vitest';
import { createGpsSignal } from './gpsSignal';

const SECOND = 1000;
const HOUR = 3600 * SECOND;

/** A recording that last got a position at this time. */
const heardAt = (ms: number) => ({ lastLocationTimeMs: ms, lastRawLocationTimeMs: ms, pauseStartMs: null });

it('notices a silence although the phone’s clock is set back during it', () => {
  const last = heardAt(10 * HOUR);
  const signal = createGpsSignal(last.lastLocationTimeMs);
  signal.check(last, 9 * HOUR);
  expect(signal.isLost(last, 9 * HOUR + 10 * SECOND)).toBe(false);
  expect(signal.isLost(last, 9 * HOUR + 20 * SECOND)).toBe(true);
  expect(signal.isSilent(last.lastLocationTimeMs, 9 * HOUR + 40 * SECOND)).toBe(true);
});

it('trusts new positions after location was off and the phone’s clock was set back', () => {
  const signal = createGpsSignal(10 * HOUR);
  signal.block(10 * HOUR);
  expect(signal.isLost(heardAt(10 * HOUR - SECOND), 10 * HOUR)).toBe(true);
  const next = heardAt(9 * HOUR);
  signal.check(next, 9 * HOUR);
  expect(signal.isLost(next, 9 * HOUR)).toBe(false);
});
