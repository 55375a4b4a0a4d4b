import { location } from '@/platform/location';
import type { LocationFix } from '@/platform/location.types';
import { onDelivery } from './deliveries';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { processLocationUpdate } from './locationTask';
import { logRecordingFailure } from './recordingLog';

function take(fix: LocationFix) {
  try {
    processLocationUpdate(fix);
  } catch (error) {
    logRecordingFailure('recording-fallback-error', 'Foreground watch location processing error', error);
  }
  onDelivery(fix);
  locationStore.onUpdate?.();
}

/**
 * Gets positions without the background task. This works only while the app is open. `isRecording` tells
 * whether the recording still goes on by the time the phone has started the watch.
 */
export function createForegroundWatch(isRecording: () => boolean) {
  let end: (() => void) | null = null;
  let isBridge = false;

  /**
   * A fallback replaces a background task that can't run or stays silent. Otherwise the watch is a bridge, which
   * covers the seconds until the task delivers. Returns whether it started a watch. Rejects if the phone refuses.
   */
  async function startForegroundWatch(reason: string, asFallback = true): Promise<boolean> {
    if (end) {
      isBridge &&= !asFallback;
      return false;
    }
    const endNew = await location.watch(take);
    if (!isRecording()) {
      endNew();
      return false;
    }
    end = endNew;
    isBridge = !asFallback;
    if (isBridge) {
      const message = 'Foreground GPS bridge started while background recording reconnects';
      appendRecordingDebugEvent('recording-recovery-bridge', message, 'info', { reason });
    } else {
      appendRecordingDebugEvent('recording-fallback', 'Foreground GPS watch started', 'warn', { reason });
    }
    return true;
  }

  return {
    startForegroundWatch,

    /** Like `startForegroundWatch`, but never rejects. Returns whether a watch is running afterwards. */
    async tryStart(reason: string, failure: string): Promise<boolean> {
      try {
        await startForegroundWatch(reason);
      } catch (error) {
        logRecordingFailure('recording-fallback-error', failure, error);
      }
      return end !== null;
    },

    stop() {
      end?.();
      end = null;
    },

    isRunning: () => end !== null,
    isFallback: () => end !== null && !isBridge,
  };
}
