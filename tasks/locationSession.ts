import { messageOf } from '@/lib/messageOf';
import { appState } from '@/platform/appState';
import { keepAwake } from '@/platform/keepAwake';
import { location } from '@/platform/location';
import { createGpsSignal } from './gpsSignal';
import { type ActivityLook, createLocationSources, stopBackgroundTask } from './locationSources';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { hasRecordingAccuracy, locationServicesNeedAttention } from './locationSubscription';

/** What belongs to the live recording, and is replaced with the next one. */
interface Session {
  sources: ReturnType<typeof createLocationSources>;
  signal: ReturnType<typeof createGpsSignal>;
  forgetAppState: () => void;
}

let session: Session | null = null;

function keepScreenOn() {
  keepAwake.on().catch((error) => {
    const detail = { message: messageOf(error) };
    appendRecordingDebugEvent('recording-start', 'Could not keep the display awake', 'warn', detail);
  });
}

/** Makes sure that a source of positions runs. Does nothing if it tried recently, unless `bypassThrottle` is set. */
async function recoverLocationSubscription({ forceRestart = false, bypassThrottle = false }): Promise<void> {
  if (locationStore.isRecording) await session?.sources.ensureRunning({ forceRestart, bypassThrottle });
}

function openSession(type: ActivityLook): Session {
  const signal = createGpsSignal(Date.now());
  const isSilent = () => signal.isSilent(locationStore.lastLocationTimeMs, Date.now());
  const sources = createLocationSources(type, isSilent);

  async function checkOnReturn() {
    // The screen is no longer kept on if the app's window was closed or its browser tab was hidden.
    keepScreenOn();
    const [permission, isEnabled] = await Promise.all([
      location.permission().catch(() => null),
      location.servicesEnabled().catch(() => null),
    ]);
    const isVague = permission !== null && !hasRecordingAccuracy(permission);
    if (isVague || locationServicesNeedAttention(isEnabled)) signal.block(Date.now());
    const forceRestart = isSilent() || sources.isRestartDue();
    await recoverLocationSubscription({ forceRestart, bypassThrottle: true });
  }

  keepScreenOn();
  session = {
    sources,
    signal,
    forgetAppState: appState.subscribe((state) => {
      if (state === 'active') void checkOnReturn();
    }),
  };
  return session;
}

/**
 * Keeps positions coming for the live recording, and tells when they don't. Nothing else starts or stops their
 * sources, except that signing out stops the background task.
 */
export const locationSession = {
  /** Starts the sources for a new recording. Rejects if none of them starts. */
  begin: (type: ActivityLook) => openSession(type).sources.start(),

  /** Starts the sources for a recording restored from disk, unless they already run. Never rejects. */
  async attachLiveSession(type: ActivityLook): Promise<void> {
    if (!session) await openSession(type).sources.restore();
  },

  /** Call this every second and after each batch of positions. It restarts a source that has gone silent. */
  checkSources(): void {
    if (!session) return;
    const { sources, signal } = session;
    const { lastLocationTimeMs, lastBackgroundLocationTimeMs } = locationStore;
    const nowMs = Date.now();
    signal.check(locationStore, nowMs);
    sources.onTaskBatch(lastBackgroundLocationTimeMs);
    // A watch may stand in for the background task. The task still needs a restart then.
    const heardMs = sources.isWatching() ? lastBackgroundLocationTimeMs : lastLocationTimeMs;
    if (signal.isSilent(heardMs, nowMs)) void recoverLocationSubscription({ forceRestart: true });
  },

  status() {
    return {
      gpsLost: session?.signal.isLost(locationStore, Date.now()) ?? false,
      /** Positions arrive only while the app is open. */
      bgFallback: session?.sources.needsOpenApp() ?? false,
    };
  },

  /** Whether this session provides positions for a recording. */
  isActive: () => session !== null,

  recoverLocationSubscription,

  /** For the button that the user taps when GPS is lost. Restarts the source and returns whether one runs. */
  repair: async (): Promise<boolean> => (await session?.sources.repair()) ?? false,

  /** Stops all sources, even those left by an earlier run of the app. Returns false if one keeps running. */
  async stopLocationRuntime(): Promise<boolean> {
    session?.forgetAppState();
    session?.sources.end();
    session = null;
    try {
      return await stopBackgroundTask();
    } finally {
      await keepAwake.off().catch(() => {});
    }
  },
};
