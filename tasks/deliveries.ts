import { wait } from '@/lib/async';
import { location } from '@/platform/location';
import type { LocationFix } from '@/platform/location.types';
import { locationStore } from './locationStore';

/** With the screen off, positions may be this late. A larger delay may mean that the clock was set. */
const MAX_DELAY_MS = 1_800_000;
/**
 * After a change of the clock, all positions are late by the same amount, give or take this much. Positions
 * that were held back arrive in quick succession instead, each less late than the one before.
 */
const STEADY_WITHIN_MS = 500;

/** Positions that are this old count as live. */
const LIVE_WITHIN_MS = 3000;
const CHECK_INTERVAL_MS = 250;
/** If nothing has been delivered for this long, nothing more is coming. */
const LATE_FIXES_SILENCE_MS = 5000;
const LATE_FIXES_LIMIT_MS = 30_000;

/** How far the phone's clock was ahead of GPS time at the last delivery. */
let lastAheadMs = 0;
/** The time of the newest position that the phone has delivered, on the phone's clock. */
let newestFixMs = 0;

/** Notices when the phone's clock was set. */
function detectClockChange(newest: LocationFix | undefined) {
  const nowMs = Date.now();
  locationStore.lastLocationTimeMs = nowMs;
  const { points, startWallMs, pauseStartMs } = locationStore;
  // The first position may be hours old.
  if (points.length === 0 || startWallMs === null || !newest?.timestamp) return;
  const aheadMs = nowMs - newest.timestamp;
  const isSteady = Math.abs(aheadMs - lastAheadMs) < STEADY_WITHIN_MS;
  lastAheadMs = aheadMs;
  const before = locationStore.clockAheadMs ?? aheadMs;
  const changeMs = aheadMs - before;
  if (Math.abs(changeMs) <= MAX_DELAY_MS) {
    locationStore.clockAheadMs = Math.min(before, aheadMs);
  } else if (isSteady) {
    // The phone's clock was set. Move the start by the same amount, or the walk would seem longer or shorter.
    locationStore.clockAheadMs = aheadMs;
    locationStore.startWallMs = startWallMs + changeMs;
    if (pauseStartMs !== null) locationStore.pauseStartMs = pauseStartMs + changeMs;
  }
}

/** Call this after each delivery, with its newest fix. */
export function onDelivery(newest: LocationFix | undefined) {
  detectClockChange(newest);
  if (newest?.timestamp) newestFixMs = newest.timestamp + (locationStore.clockAheadMs ?? 0);
}

/**
 * Waits until the phone has delivered all positions from before this time. After a while with the screen off,
 * it may take some seconds to deliver those that it has held back.
 */
export async function waitForLateFixes(untilMs: number): Promise<void> {
  if (!location.updates.mayBeLate) return;
  let silentMs = 0;
  for (let waitedMs = 0; waitedMs < LATE_FIXES_LIMIT_MS; waitedMs += CHECK_INTERVAL_MS) {
    if (untilMs - newestFixMs < LIVE_WITHIN_MS || silentMs >= LATE_FIXES_SILENCE_MS) return;
    const before = newestFixMs;
    await wait(CHECK_INTERVAL_MS);
    silentMs = newestFixMs === before ? silentMs + CHECK_INTERVAL_MS : 0;
  }
}
