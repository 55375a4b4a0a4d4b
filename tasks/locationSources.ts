import { createQueue, wait } from '@/lib/async';
import { messageOf } from '@/lib/messageOf';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import { locationRecoveryDelayMs } from '@/lib/recording/quality';
import { appState } from '@/platform/appState';
import { location } from '@/platform/location';
import { createForegroundWatch } from './foregroundWatch';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import {
  backgroundLocationOptions,
  ensureLocationSubscription,
  stopLocationSubscriptionAndVerify,
} from './locationSubscription';
import { LOCATION_TASK_NAME } from './locationTask';
import { logRecordingFailure } from './recordingLog';

const MIN_GAP_BETWEEN_CHECKS_MS = 30_000;
const RESTARTS_BEFORE_WATCH = 2;
/** After an app restart, the phone needs a moment to release the old subscription. */
const ATTACH_DELAY_MS = 750;

interface RenewalOptions {
  forceRestart: boolean;
  bypassThrottle: boolean;
}

export type ActivityLook = Pick<RecordingActivityType, 'label' | 'color'>;

/** Sources are started and stopped one after another, also those of different recordings. */
const enqueue = createQueue();

const isAppOpen = () => appState.current() === 'active';

async function mayRunInBackground(): Promise<boolean> {
  if (!location.isBackgroundAvailable) return false;
  return (await location.backgroundPermission().catch(() => null))?.granted === true;
}

/** Stops the background task, even one left by an earlier run of the app. Returns false if it keeps running. */
export const stopBackgroundTask = (): Promise<boolean> =>
  enqueue(async () => {
    if (!location.isBackgroundAvailable) return true;
    return stopLocationSubscriptionAndVerify(location.updates, LOCATION_TASK_NAME);
  });

/**
 * The sources of positions for one recording: the phone's background task or, where that can't run, a watch
 * that needs the app open. `isSilent` tells whether neither has delivered for long.
 */
export function createLocationSources({ label, color }: ActivityLook, isSilent: () => boolean) {
  const options = backgroundLocationOptions(label, color);
  let hasEnded = false;
  const watch = createForegroundWatch(() => !hasEnded);
  let lastRenewalMs = Date.now();
  let seenBatchMs = locationStore.lastBackgroundLocationTimeMs;
  /** Restarts of the background task since it last delivered positions. */
  let restarts = 0;
  /** The background task needs a restart, which the phone allows only while the app is open. */
  let isRestartDue = false;

  async function startTask(): Promise<boolean> {
    try {
      await location.updates.start(LOCATION_TASK_NAME, options);
      const detail = { provider: 'background-task' };
      appendRecordingDebugEvent('recording-start', 'Background location task started', 'info', detail);
    } catch {
      const message = 'Background task start failed; will use foreground watch';
      appendRecordingDebugEvent('recording-start', message, 'warn');
    }
    return location.updates.hasStarted(LOCATION_TASK_NAME);
  }

  /** Takes over the background task from before the app's restart, or starts a new one. */
  async function reconnectTask() {
    await wait(ATTACH_DELAY_MS);
    const wasStarted = await location.updates.hasStarted(LOCATION_TASK_NAME);
    // Don't stop the old updates first: if the phone were locked in between, the new ones couldn't start and
    // the rest of the walk would be lost.
    if (isAppOpen() || !wasStarted) await location.updates.start(LOCATION_TASK_NAME, options);
    restarts = wasStarted ? 0 : 1;
    if (isAppOpen())
      await watch.startForegroundWatch('bridging recovered recording while native GPS reconnects', false);
    const message = 'Background GPS restored after app restart';
    const result = wasStarted ? 'restarted' : 'started';
    appendRecordingDebugEvent('recording-restore', message, 'info', { result });
  }

  /** Makes sure that the background task runs, or a watch if it can't. Returns whether one of them does. */
  async function ensureTaskRunning(forceRestart: boolean): Promise<boolean> {
    try {
      if (forceRestart && !isAppOpen() && (await location.updates.hasStarted(LOCATION_TASK_NAME))) {
        isRestartDue = true;
        return true;
      }
      if (forceRestart && isSilent()) locationStore.segmentBreakPending = true;
      const { updates } = location;
      const result = await ensureLocationSubscription(updates, LOCATION_TASK_NAME, options, forceRestart);
      isRestartDue = false;
      if (result === 'already-running') return true;
      const detail = { attempt: ++restarts, result };
      const message = 'Restarted a silent native GPS subscription';
      appendRecordingDebugEvent('recording-recovery', message, 'warn', detail);
      if (forceRestart && restarts >= RESTARTS_BEFORE_WATCH) {
        await watch.startForegroundWatch('native subscription stayed silent after recovery');
      }
      return true;
    } catch (error) {
      const detail = { attempt: ++restarts, message: messageOf(error) };
      appendRecordingDebugEvent('recording-recovery', 'Native GPS restart failed', 'error', detail);
      if (!isAppOpen()) return watch.isRunning();
      const reason = 'native GPS recovery failed while Scarrowden was visible';
      return watch.tryStart(reason, 'Foreground GPS recovery also failed');
    }
  }

  return {
    /** Starts a source for a new recording. Rejects if none starts. */
    start: () =>
      enqueue(async () => {
        const backgroundPermissionGranted = await mayRunInBackground();
        const backgroundTaskStarted = backgroundPermissionGranted && (await startTask());
        if (!backgroundTaskStarted)
          await watch.startForegroundWatch('background location task did not start');
        return { backgroundPermissionGranted, backgroundTaskStarted };
      }),

    /** Starts a source for a recording restored from disk. Never rejects. */
    restore: () =>
      enqueue(async () => {
        try {
          if (await mayRunInBackground()) await reconnectTask();
          else await watch.startForegroundWatch('background permission unavailable after recording recovery');
        } catch (error) {
          logRecordingFailure('recording-restore', 'Background GPS restore failed', error);
          if (!isAppOpen()) return;
          await watch.tryStart('background GPS restore failed', 'Recovered recording could not restart GPS');
        }
      }),

    /** Makes sure that a source runs. Does nothing if it tried recently, unless `bypassThrottle` is set. */
    async ensureRunning({ forceRestart, bypassThrottle }: RenewalOptions): Promise<void> {
      const gapMs = forceRestart ? locationRecoveryDelayMs(restarts) : MIN_GAP_BETWEEN_CHECKS_MS;
      const sinceLastMs = Date.now() - lastRenewalMs;
      // A negative time means that the phone's clock was set back.
      if (!bypassThrottle && sinceLastMs >= 0 && sinceLastMs < gapMs) return;
      lastRenewalMs = Date.now();
      await enqueue(async () => {
        if (hasEnded) return;
        if (await mayRunInBackground()) {
          await ensureTaskRunning(forceRestart);
        } else if (isAppOpen()) {
          if (bypassThrottle && isSilent()) watch.stop();
          await watch.tryStart('no background location', 'Foreground GPS recovery failed');
        }
      });
    },

    /** Replaces the source, and returns whether one runs afterwards. */
    repair: (): Promise<boolean> =>
      enqueue(async () => {
        if (hasEnded) return false;
        lastRenewalMs = Date.now();
        watch.stop();
        if (await mayRunInBackground()) return ensureTaskRunning(true);
        return watch.tryStart('user requested GPS recovery', 'Foreground GPS recovery failed');
      }),

    /** Call this with the time of the background task's newest batch. Once it delivers, no watch is needed. */
    onTaskBatch(timeMs: number) {
      if (timeMs === seenBatchMs) return;
      seenBatchMs = timeMs;
      restarts = 0;
      isRestartDue = false;
      watch.stop();
    },

    isRestartDue: () => isRestartDue,
    isWatching: watch.isRunning,
    /** Whether positions arrive only while the app is open. */
    needsOpenApp: () => watch.isFallback() || location.updates.needOpenApp,

    /** Ends the watch. The background task goes on until `stopBackgroundTask`. */
    end() {
      hasEnded = true;
      watch.stop();
    },
  };
}
