import { STALE_LOCATION_CALLBACK_MS } from '@/lib/recording/quality';
import type { LiveRecordingState } from '@/lib/recording/types';

const LOST_AFTER_MS = 15_000;
/** GPS counts as lost when all positions have been too inaccurate for the track for this long. */
const VAGUE_AFTER_MS = 60_000;

type Received = Pick<LiveRecordingState, 'lastLocationTimeMs' | 'lastRawLocationTimeMs' | 'pauseStartMs'>;

/** Tells from times alone whether GPS is silent or lost. `nowMs` is the time on the phone's clock. */
export function createGpsSignal(startMs: number) {
  let checkedMs = startMs;
  /** Silences are measured from here at the earliest: the start, or when the phone's clock was set back. */
  let sinceMs = startMs;
  /** The newest fix that was accurate enough for the track: its GPS time, and when it arrived. */
  let usableFixMs = 0;
  let usableMs = startMs;
  let blockedMs = 0;

  /** Time since the last position, or since the start: the phone may still be looking for satellites. */
  function silenceMs(heardMs: number, nowMs: number) {
    // A position from the future came before the phone's clock was set back.
    return nowMs - Math.max(heardMs > nowMs ? 0 : heardMs, sinceMs);
  }

  return {
    /** Call this every second and after each batch of positions. */
    check({ lastRawLocationTimeMs, pauseStartMs }: Received, nowMs: number) {
      // If the phone's clock is set back, a silence would otherwise go unnoticed.
      if (nowMs < checkedMs) {
        sinceMs = nowMs;
        usableMs = nowMs;
        blockedMs = 0;
      }
      checkedMs = nowMs;
      if (lastRawLocationTimeMs !== usableFixMs || pauseStartMs !== null) {
        usableFixMs = lastRawLocationTimeMs;
        usableMs = nowMs;
      }
    },

    /** Call this when location services are off or precise location isn't allowed. */
    block(nowMs: number) {
      blockedMs = nowMs;
    },

    /** Whether a source that last delivered at `heardMs` needs a restart. */
    isSilent: (heardMs: number, nowMs: number) => silenceMs(heardMs, nowMs) > STALE_LOCATION_CALLBACK_MS,

    isLost: ({ lastLocationTimeMs }: Received, nowMs: number) =>
      silenceMs(lastLocationTimeMs, nowMs) > LOST_AFTER_MS ||
      nowMs - usableMs > VAGUE_AFTER_MS ||
      lastLocationTimeMs < blockedMs,
  };
}
