import { LONG_GPS_GAP_SECONDS, longestUnrecordedGap } from '@/lib/recording/quality';
import type { LiveRecordingState, TrackPoint } from '@/lib/recording/types';

/** A phone that has dropped positions in the background is trusted again after delivering for this long. */
const TRUSTED_AFTER_MS = 600_000;

type Recording = Pick<LiveRecordingState, 'lastLocationTimeMs' | 'points'>;

/**
 * Finds out whether the phone suspends the app when the screen turns off. Some phones do, even though
 * background location is allowed.
 */
export function createSuspensionCheck(recording: Recording, startMs: number) {
  /** When the phone last delivered a position, or last had the app open. */
  let awakeMs = recording.lastLocationTimeMs || startMs;
  let lastPoint = recording.points.at(-1);
  /** The last point before a long silence in the background. The next one shows whether there is a gap. */
  let beforeSleep: TrackPoint | undefined;
  /** When a silence in the background last left a gap in the track; 0 while the phone is trusted. */
  let sleptMs = 0;

  return {
    /** Call this every second and after each batch of positions. */
    check({ lastLocationTimeMs, points }: Recording, nowMs: number, isAppOpen: boolean) {
      const aliveMs = isAppOpen ? nowMs : lastLocationTimeMs;
      // If the phone's clock was set back, `awakeMs` lies in the future.
      awakeMs = Math.min(awakeMs, nowMs);
      if (aliveMs - awakeMs > LONG_GPS_GAP_SECONDS * 1000) beforeSleep = lastPoint;
      awakeMs = Math.max(awakeMs, aliveMs);
      lastPoint = points.at(-1);
      if (beforeSleep && lastPoint && lastPoint !== beforeSleep) {
        if (longestUnrecordedGap([beforeSleep, lastPoint])) sleptMs = aliveMs;
        beforeSleep = undefined;
      }
      if (!isAppOpen && aliveMs - sleptMs > TRUSTED_AFTER_MS) sleptMs = 0;
    },

    wasSuspended: () => sleptMs > 0,
  };
}
