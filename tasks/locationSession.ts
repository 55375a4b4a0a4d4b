import { messageOf } from '@/lib/messageOf';
import { appState } from '@/platform/appState';
import { keepAwake } from '@/platform/keepAwake';
import { location } from '@/platform/location';
import { createGpsSignal } from './gpsSignal';
import { type ActivityLook, createLocationSources, stopBackgroundTask } from './locationSources';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { hasRecordingAccuracy, locationServicesNeedAttention } from './locationSubscription';
import { createSleepCheck } from './sleepCheck';

/** What belongs to the live recording, and is replaced with the next one. */
interface Hold {
  sources: ReturnType<typeof createLocationSources>;
  signal: ReturnType<typeof createGpsSignal>;
  sleep: ReturnType<typeof createSleepCheck>;
  forgetAppState: () => void;
}

let hold: Hold | null = null;

function stayAwake() {
  keepAwake.on().catch((error) => {
    const detail = { message: messageOf(error) };
    appendRecordingDebugEvent('recording-start', 'Could not keep the display awake', 'warn', detail);
  });
}

/** Makes sure that a source of positions runs. Does nothing if it tried recently, unless `now` is set. */
async function recoverLocationSubscription({ forceRestart = false, now = false }): Promise<void> {
  if (locationStore.isRecording) await hold?.sources.renew({ forceRestart, now });
}

function takeHold(type: ActivityLook): Hold {
  const signal = createGpsSignal(Date.now());
  const isSilent = () => signal.isSilent(locationStore.lastLocationTimeMs, Date.now());
  const sources = createLocationSources(type, isSilent);

  async function checkOnReturn() {
    // The screen is no longer kept on if the app's window was closed or its browser tab was hidden.
    stayAwake();
    const [permission, isEnabled] = await Promise.all([
      location.permission().catch(() => null),
      location.servicesEnabled().catch(() => null),
    ]);
    const isVague = permission !== null && !hasRecordingAccuracy(permission);
    if (isVague || locationServicesNeedAttention(isEnabled)) signal.block(Date.now());
    await recoverLocationSubscription({ forceRestart: isSilent() || sources.isRestartDue(), now: true });
  }

  stayAwake();
  hold = {
    sources,
    signal,
    sleep: createSleepCheck(locationStore, Date.now()),
    forgetAppState: appState.subscribe((state) => {
      if (state === 'active') void checkOnReturn();
    }),
  };
  return hold;
}

/**
 * Keeps positions coming for the live recording, and tells when they don't. Nothing else starts or stops their
 * sources, except that signing out stops the background task.
 */
export const locationSession = {
  /** Starts the sources for a new recording. Rejects if none of them starts. */
  begin: (type: ActivityLook) => takeHold(type).sources.start(),

  /** Starts the sources for a recording restored from disk, unless they already run. Never rejects. */
  async attachLiveSession(type: ActivityLook): Promise<void> {
    if (!hold) await takeHold(type).sources.restore();
  },

  /** Call this every second and after each batch of positions. It restarts a source that has gone silent. */
  watchOver(): void {
    if (!hold) return;
    const { sources, signal, sleep } = hold;
    const { lastLocationTimeMs, lastBackgroundLocationTimeMs } = locationStore;
    const nowMs = Date.now();
    signal.check(locationStore, nowMs);
    sleep.check(locationStore, nowMs, appState.current() === 'active');
    sources.noteBatch(lastBackgroundLocationTimeMs);
    // A watch may stand in for the background task. The task still needs a restart then.
    const heardMs = sources.isWatching() ? lastBackgroundLocationTimeMs : lastLocationTimeMs;
    if (signal.isSilent(heardMs, nowMs)) void recoverLocationSubscription({ forceRestart: true });
  },

  status() {
    return {
      gpsLost: hold?.signal.isLost(locationStore, Date.now()) ?? false,
      /** With the app in the background, positions don't arrive, or some were missing recently. */
      bgFallback: hold !== null && (hold.sources.needsOpenApp() || hold.sleep.hasSlept()),
    };
  },

  /** Whether this session provides positions for a recording. */
  isHolding: () => hold !== null,

  recoverLocationSubscription,

  /** For the button that the user taps when GPS is lost. Restarts the source and returns whether one runs. */
  repair: async (): Promise<boolean> => (await hold?.sources.repair()) ?? false,

  /** Stops all sources, even those left by an earlier run of the app. Returns false if one keeps running. */
  async stopLocationRuntime(): Promise<boolean> {
    hold?.forgetAppState();
    hold?.sources.end();
    hold = null;
    try {
      return await stopBackgroundTask();
    } finally {
      await keepAwake.off().catch(() => {});
    }
  },
};
