import { correctPause } from '@/lib/recording/pauses';
import { location } from '@/platform/location';
import type { LocationFix } from '@/platform/location.types';
import { locationStore } from './locationStore';

/** Live positions arrive within this time. */
const LIVE_WITHIN_MS = 3000;
/**
 * After a change of the phone's clock, all positions seem late by the same amount, give or take this much.
 * Positions that were held back arrive in quick succession instead, each less late than the one before.
 */
const STEADY_WITHIN_MS = 500;
const STEADY_DELIVERIES = 3;

const CHECK_INTERVAL_MS = 250;
/** If nothing has been delivered for this long, nothing more is coming. */
const MAX_SILENCE_MS = 10_000;
const MAX_WAIT_MS = 60_000;

/** How far the phone's clock was ahead of the newest position at the last delivery. */
let lastAheadMs = 0;
let steadyDeliveries = 0;

/** The time of the newest position that the phone has delivered, on the phone's clock. */
const newestFixMs = () => locationStore.lastLocationTimeMs - lastAheadMs + (locationStore.clockAheadMs ?? 0);

/** Notices when the phone's clock was set. Otherwise the walk would seem longer or shorter. */
function followClock(newest: LocationFix) {
  const fixMs = newest.timestamp + locationStore.setBackMs;
  const aheadMs = Date.now() - fixMs;
  const isSteady = Math.abs(aheadMs - lastAheadMs) < STEADY_WITHIN_MS;
  steadyDeliveries = isSteady ? steadyDeliveries + 1 : 1;
  lastAheadMs = aheadMs;
  if (steadyDeliveries < STEADY_DELIVERIES) return;
  const { clockAheadMs, startWallMs, pauseStartMs } = locationStore;
  const changeMs = aheadMs - (clockAheadMs ?? aheadMs);
  if (clockAheadMs !== null && Math.abs(changeMs) < LIVE_WITHIN_MS) return;
  locationStore.clockAheadMs = aheadMs;
  if (startWallMs !== null) locationStore.startWallMs = startWallMs + changeMs;
  if (pauseStartMs !== null) locationStore.pauseStartMs = pauseStartMs + changeMs;
  Object.assign(locationStore, correctPause(locationStore, changeMs, fixMs));
}

/** Makes `waitForLateFixes` check at once. */
let checkNow = () => {};

/** Call this after each delivery, with its newest fix. */
export function onDelivery(newest: LocationFix | undefined) {
  locationStore.lastLocationTimeMs = Date.now();
  if (newest?.timestamp) followClock(newest);
  checkNow();
}

/**
 * Waits until the phone has delivered all positions from before this time. After a while with the screen off,
 * it may take some seconds to deliver those that it has held back.
 */
export async function waitForLateFixes(untilMs: number): Promise<void> {
  if (!location.updates.mayBeLate) return;
  let waitedMs = 0;
  let silentMs = 0;
  // The user may sign out meanwhile, which clears the recording.
  while (locationStore.isRecording && waitedMs < MAX_WAIT_MS && silentMs < MAX_SILENCE_MS) {
    const before = newestFixMs();
    if (untilMs - before < LIVE_WITHIN_MS) return;
    // Android stops the app's timers while the phone is locked, but not the deliveries.
    const passedMs = await new Promise<number>((resolve) => {
      checkNow = () => resolve(0);
      setTimeout(resolve, CHECK_INTERVAL_MS, CHECK_INTERVAL_MS);
    });
    waitedMs += passedMs;
    silentMs = newestFixMs() === before ? silentMs + passedMs : 0;
  }
}
