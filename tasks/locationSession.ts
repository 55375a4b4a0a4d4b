import { createQueue, wait } from '@/lib/async';
import { messageOf } from '@/lib/messageOf';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import {
  LONG_GPS_GAP_SECONDS,
  locationRecoveryDelayMs,
  longestUnrecordedGap,
  STALE_LOCATION_CALLBACK_MS,
} from '@/lib/recording/quality';
import type { TrackPoint } from '@/lib/recording/types';
import { appState } from '@/platform/appState';
import { keepAwake } from '@/platform/keepAwake';
import { location } from '@/platform/location';
import type { BackgroundLocationOptions, LocationFix } from '@/platform/location.types';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import {
  backgroundLocationOptions,
  ensureLocationSubscription,
  hasRecordingAccuracy,
  locationServicesNeedAttention,
  stopLocationSubscriptionAndVerify,
} from './locationSubscription';
import { LOCATION_TASK_NAME, noteDelivery, processLocationUpdate } from './locationTask';
import { noteFailure } from './recordingLog';

const LOST_AFTER_MS = 15_000;
/** GPS counts as lost when all positions have been too inaccurate for the track for this long. */
const VAGUE_AFTER_MS = 60_000;
const LEAST_GAP_BETWEEN_CHECKS_MS = 30_000;
const RESTARTS_BEFORE_WATCH = 2;
/** A phone that has dropped positions in the background is trusted again after delivering for this long. */
const TRUSTED_AFTER_MS = 600_000;
/** After an app restart, the phone needs a moment to release the old subscription. */
const ATTACH_DELAY_MS = 750;

type ActivityLook = Pick<RecordingActivityType, 'label' | 'color'>;

/** What the session knows about the sources of positions for one recording. */
interface Hold {
  options: BackgroundLocationOptions;
  /** When `watchOver` last ran. */
  seenMs: number;
  /** Silences are measured from here at the earliest: the start, or when the phone's clock was set back. */
  sinceMs: number;
  lastRecoveryMs: number;
  /** Restarts of the background task since it last delivered positions. */
  restarts: number;
  seenBatchMs: number;
  /** The newest fix that was accurate enough for the track: its GPS time, and when it arrived. */
  seenFixMs: number;
  usableMs: number;
  /** When the phone last delivered a position, or last had the app open. */
  awakeMs: number;
  lastPoint: TrackPoint | undefined;
  /** The last point before a long silence in the background. The next one shows whether there is a gap. */
  beforeSleep: TrackPoint | undefined;
  /** When a silence in the background last left a gap in the track; 0 while the phone is trusted. */
  sleptMs: number;
  /** The background task needs a restart, which the phone allows only while the app is open. */
  isRestartDue: boolean;
  /** When the app last found that location services were off or precise location wasn't allowed. */
  blockedAtMs: number;
  forgetAppState: () => void;
}

const inTurn = createQueue();
let hold: Hold | null = null;
let endWatch: (() => void) | null = null;
let isBridge = false;

const isVisible = () => appState.current() === 'active';
/** Time since the last position, or since the start: the phone may still be looking for satellites. */
const silenceMs = (mine: Hold) => Date.now() - Math.max(locationStore.lastLocationTimeMs, mine.sinceMs);
const isSilent = (mine: Hold) => silenceMs(mine) > STALE_LOCATION_CALLBACK_MS;

const isLost = (mine: Hold) =>
  silenceMs(mine) > LOST_AFTER_MS ||
  Date.now() - mine.usableMs > VAGUE_AFTER_MS ||
  locationStore.lastLocationTimeMs < mine.blockedAtMs;

/** Some phones suspend the app when the screen turns off, even though background location is allowed. */
function noticeSleep(mine: Hold) {
  const last = locationStore.points.at(-1);
  const nowMs = isVisible() ? Date.now() : locationStore.lastLocationTimeMs;
  if (nowMs - mine.awakeMs > LONG_GPS_GAP_SECONDS * 1000) mine.beforeSleep = mine.lastPoint;
  mine.awakeMs = Math.max(mine.awakeMs, nowMs);
  mine.lastPoint = last;
  if (mine.beforeSleep && last && last !== mine.beforeSleep) {
    if (longestUnrecordedGap([mine.beforeSleep, last])) mine.sleptMs = nowMs;
    mine.beforeSleep = undefined;
  }
  if (!isVisible() && nowMs - mine.sleptMs > TRUSTED_AFTER_MS) mine.sleptMs = 0;
}

async function mayRunInBackground(): Promise<boolean> {
  if (!location.isBackgroundAvailable) return false;
  return (await location.backgroundPermission().catch(() => null))?.granted === true;
}

function take(fix: LocationFix) {
  try {
    processLocationUpdate(fix);
  } catch (error) {
    noteFailure('recording-fallback-error', 'Foreground watch location processing error', error);
  }
  noteDelivery(fix);
  locationStore.onUpdate?.();
}

/**
 * Starts a watch, which works only while the app is open. A bridge covers the seconds until the background
 * task delivers. A fallback replaces a task that can't run or stays silent.
 */
async function startForegroundWatch(mine: Hold, reason: string, role: 'fallback' | 'bridge' = 'fallback') {
  if (endWatch) {
    isBridge &&= role === 'bridge';
    return;
  }
  const end = await location.watch(take);
  if (hold !== mine) return end();
  endWatch = end;
  isBridge = role === 'bridge';
  if (isBridge) {
    const message = 'Foreground GPS bridge started while background recording reconnects';
    appendRecordingDebugEvent('recording-recovery-bridge', message, 'info', { reason });
  } else {
    appendRecordingDebugEvent('recording-fallback', 'Foreground GPS watch started', 'warn', { reason });
  }
}

function removeWatch() {
  endWatch?.();
  endWatch = null;
}

/** Returns whether a watch is running afterwards. */
async function tryWatch(mine: Hold, reason: string, failure: string): Promise<boolean> {
  try {
    await startForegroundWatch(mine, reason);
  } catch (error) {
    noteFailure('recording-fallback-error', failure, error);
  }
  return endWatch !== null;
}

/** Makes sure that the background task runs, or a watch if it can't. Returns whether one of them does. */
async function renewTask(mine: Hold, forceRestart: boolean): Promise<boolean> {
  try {
    if (forceRestart && !isVisible() && (await location.updates.hasStarted(LOCATION_TASK_NAME))) {
      mine.isRestartDue = true;
      return true;
    }
    if (forceRestart && isSilent(mine)) locationStore.segmentBreakPending = true;
    const { options } = mine;
    const result = await ensureLocationSubscription(
      location.updates,
      LOCATION_TASK_NAME,
      options,
      forceRestart,
    );
    mine.isRestartDue = false;
    if (result === 'already-running') return true;
    const detail = { attempt: ++mine.restarts, result };
    const message = 'Restarted a silent native GPS subscription';
    appendRecordingDebugEvent('recording-recovery', message, 'warn', detail);
    if (forceRestart && mine.restarts >= RESTARTS_BEFORE_WATCH) {
      await startForegroundWatch(mine, 'native subscription stayed silent after recovery');
    }
    return true;
  } catch (error) {
    const detail = { attempt: ++mine.restarts, message: messageOf(error) };
    appendRecordingDebugEvent('recording-recovery', 'Native GPS restart failed', 'error', detail);
    if (!isVisible()) return endWatch !== null;
    const reason = 'native GPS recovery failed while Scarrowden was visible';
    return tryWatch(mine, reason, 'Foreground GPS recovery also failed');
  }
}

/** Makes sure that a source of positions runs. Does nothing if it tried recently, unless `now` is set. */
async function recoverLocationSubscription({ forceRestart = false, now = false }): Promise<void> {
  const mine = hold;
  if (!mine || !locationStore.isRecording) return;
  const gapMs = forceRestart ? locationRecoveryDelayMs(mine.restarts) : LEAST_GAP_BETWEEN_CHECKS_MS;
  if (!now && Date.now() - mine.lastRecoveryMs < gapMs) return;
  mine.lastRecoveryMs = Date.now();
  await inTurn(async () => {
    if (hold !== mine) return;
    if (await mayRunInBackground()) return void (await renewTask(mine, forceRestart));
    if (!isVisible()) return;
    if (now && isSilent(mine)) removeWatch();
    await tryWatch(mine, 'no background location', 'Foreground GPS recovery failed');
  });
}

function stayAwake() {
  keepAwake.on().catch((error) => {
    const detail = { message: messageOf(error) };
    appendRecordingDebugEvent('recording-start', 'Could not keep the display awake', 'warn', detail);
  });
}

async function checkOnReturn(mine: Hold) {
  // The screen is no longer kept on if the app's window was closed or its browser tab was hidden.
  stayAwake();
  const [permission, isEnabled] = await Promise.all([
    location.permission().catch(() => null),
    location.servicesEnabled().catch(() => null),
  ]);
  const isVague = permission !== null && !hasRecordingAccuracy(permission);
  if (isVague || locationServicesNeedAttention(isEnabled)) mine.blockedAtMs = Date.now();
  await recoverLocationSubscription({ forceRestart: isSilent(mine) || mine.isRestartDue, now: true });
}

/** Timestamps that make all silences count from now. */
function newStamps() {
  const nowMs = Date.now();
  return { seenMs: nowMs, sinceMs: nowMs, lastRecoveryMs: nowMs, usableMs: nowMs, awakeMs: nowMs };
}

function takeHold({ label, color }: ActivityLook): Hold {
  const mine: Hold = {
    ...newStamps(),
    options: backgroundLocationOptions(label, color),
    restarts: 0,
    seenBatchMs: locationStore.lastBackgroundLocationTimeMs,
    seenFixMs: 0,
    awakeMs: locationStore.lastLocationTimeMs || Date.now(),
    lastPoint: locationStore.points.at(-1),
    beforeSleep: undefined,
    sleptMs: 0,
    isRestartDue: false,
    blockedAtMs: 0,
    forgetAppState: appState.subscribe((state) => {
      if (state === 'active') void checkOnReturn(mine);
    }),
  };
  hold = mine;
  stayAwake();
  return mine;
}

async function startTask({ options }: Hold): Promise<boolean> {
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

/**
 * Keeps positions coming for the live recording: from the phone's background task or, where that can't run,
 * from a watch that needs the app open. Nothing else starts or stops them, except that signing out stops the
 * task.
 */
export const locationSession = {
  /** Starts the sources for a new recording. Rejects if none of them starts. */
  async begin(type: ActivityLook) {
    const mine = takeHold(type);
    return inTurn(async () => {
      const backgroundPermissionGranted = await mayRunInBackground();
      const backgroundTaskStarted = backgroundPermissionGranted && (await startTask(mine));
      const reason = 'background location task did not start';
      if (!backgroundTaskStarted) await startForegroundWatch(mine, reason);
      return { backgroundPermissionGranted, backgroundTaskStarted };
    });
  },

  /** Starts the sources for a recording restored from disk, unless they already run. Never rejects. */
  async attachLiveSession(type: ActivityLook): Promise<void> {
    if (hold) return;
    const mine = takeHold(type);
    await inTurn(async () => {
      try {
        if (!(await mayRunInBackground())) {
          const reason = 'background permission unavailable after recording recovery';
          return await startForegroundWatch(mine, reason);
        }
        await wait(ATTACH_DELAY_MS);
        const wasStarted = await location.updates.hasStarted(LOCATION_TASK_NAME);
        // Don't stop the old updates first: if the phone were locked in between, the new ones couldn't start
        // and the rest of the walk would be lost.
        if (isVisible() || !wasStarted) await location.updates.start(LOCATION_TASK_NAME, mine.options);
        mine.restarts = wasStarted ? 0 : 1;
        if (isVisible()) {
          const reason = 'bridging recovered recording while native GPS reconnects';
          await startForegroundWatch(mine, reason, 'bridge');
        }
        const message = 'Background GPS restored after app restart';
        const result = wasStarted ? 'restarted' : 'started';
        appendRecordingDebugEvent('recording-restore', message, 'info', { result });
      } catch (error) {
        noteFailure('recording-restore', 'Background GPS restore failed', error);
        if (!isVisible()) return;
        const failure = 'Recovered recording could not restart GPS';
        await tryWatch(mine, 'background GPS restore failed', failure);
      }
    });
  },

  /** Call this every second and after each batch of positions. It restarts a source that has gone silent. */
  watchOver(): void {
    if (!hold) return;
    // If the phone's clock is set back, a silence would otherwise go unnoticed.
    if (Date.now() < hold.seenMs) Object.assign(hold, newStamps());
    hold.seenMs = Date.now();
    noticeSleep(hold);
    const { lastLocationTimeMs, lastBackgroundLocationTimeMs } = locationStore;
    if (lastBackgroundLocationTimeMs !== hold.seenBatchMs) {
      hold.seenBatchMs = lastBackgroundLocationTimeMs;
      hold.restarts = 0;
      hold.isRestartDue = false;
      removeWatch();
    }
    const { lastRawLocationTimeMs, pauseStartMs } = locationStore;
    if (lastRawLocationTimeMs !== hold.seenFixMs || pauseStartMs !== null) {
      hold.seenFixMs = lastRawLocationTimeMs;
      hold.usableMs = Date.now();
    }
    const heardMs = endWatch ? lastBackgroundLocationTimeMs : lastLocationTimeMs;
    if (Date.now() - Math.max(heardMs, hold.sinceMs) > STALE_LOCATION_CALLBACK_MS) {
      void recoverLocationSubscription({ forceRestart: true });
    }
  },

  status() {
    return {
      gpsLost: hold !== null && isLost(hold),
      /** With the app in the background, positions don't arrive, or some were missing recently. */
      bgFallback: (endWatch !== null && !isBridge) || Boolean(hold?.sleptMs),
    };
  },

  /** Whether this session provides positions for a recording. */
  isHolding: () => hold !== null,

  recoverLocationSubscription,

  /** For the button that the user taps when GPS is lost. Restarts the source and returns whether one runs. */
  repair: (): Promise<boolean> =>
    inTurn(async () => {
      const mine = hold;
      if (!mine) return false;
      mine.lastRecoveryMs = Date.now();
      removeWatch();
      if (await mayRunInBackground()) return renewTask(mine, true);
      return tryWatch(mine, 'user requested GPS recovery', 'Foreground GPS recovery failed');
    }),

  /** Stops all sources, even those left by an earlier run of the app. Returns false if one keeps running. */
  async stopLocationRuntime(): Promise<boolean> {
    hold?.forgetAppState();
    hold = null;
    removeWatch();
    return inTurn(async () => {
      await keepAwake.off().catch(() => {});
      if (!location.isBackgroundAvailable) return true;
      return stopLocationSubscriptionAndVerify(location.updates, LOCATION_TASK_NAME);
    });
  },
};
