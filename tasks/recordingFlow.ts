import { createStore } from 'zustand/vanilla';
import { getActivitiesPrivateByDefault } from '@/lib/account/privacyDefault';
import type { ActivityTypeKey } from '@/lib/activityTypes';
import { attempt, singleFlight } from '@/lib/async';
import { openSignIn } from '@/lib/navigation/signIn';
import { recordingActivityType } from '@/lib/recording/activityTable';
import { type LiveFigures, liveFigures } from '@/lib/recording/liveFigures';
import { endPause } from '@/lib/recording/pauses';
import { recordingRecoveryStatus } from '@/lib/recording/recovery';
import type { ActivityForm } from '@/lib/recording/types';
import { resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { build } from '@/platform/build';
import { locationSession } from './locationSession';
import {
  appendRecordingDebugEvent,
  clearPlannedRouteContext,
  computeElapsed,
  locationStore,
  subscribeRecordingSession,
} from './locationStore';
import { preStartChecks } from './preStartChecks';
import { loadRecorderMap, recorderMap, startMapRetries } from './recorderMap';
import { alertGpsRestart, alertStorageFailure, askToDiscard } from './recordingAlerts';
import { publishRecordingHeartbeat } from './recordingDiagnostics';
import {
  restorePostponedRecording,
  scheduleRecordingCheckpoint,
  startRecordingRecovery,
  subscribeStorageFailure,
} from './recordingPersistence';
import { saveActivity, suggestActivityName } from './saveActivity';
import { startRecording } from './startRecording';
import { discardRecording, stopRecording } from './stopRecording';
import { createSummitWatch } from './summits';

const TICK_MS = 1000;
/** How long a save waits for the list of hills, when none has been loaded yet. */
const HILLS_TIMEOUT_MS = 10_000;

const PHASES = { none: 'pick', live: 'recording', stopped: 'summary' } as const;

export type RecorderPhase = (typeof PHASES)[keyof typeof PHASES];

type Step = 'start' | 'stop' | 'discard' | 'save';

/** What the record screens show. */
export interface RecorderState extends LiveFigures {
  /** True once the session and permissions are known and an unfinished recording has been looked for. */
  isReady: boolean;
  token: string | null;
  phase: RecorderPhase;
  activityTypeKey: ActivityTypeKey;
  gpsLost: boolean;
  /** The track may get gaps while the screen is off, so the user should keep it on. */
  bgFallback: boolean;
  saving: boolean;
  stopping: boolean;
  /** Empty until the service has suggested one. */
  suggestedName: string;
  defaultPrivate: boolean;
}

/** A walk counts as private until the account's own setting is known. */
const newSummary = () => ({ suggestedName: '', defaultPrivate: true });

const state = createStore<RecorderState>(() => ({
  ...liveFigures(locationStore),
  ...locationSession.status(),
  ...newSummary(),
  isReady: false,
  token: null,
  phase: 'pick',
  activityTypeKey: 'hiking',
  saving: false,
  stopping: false,
}));
const watchSummits = createSummitWatch();
let runningStep: Step | null = null;
/** Whether the recorder has been used since the app was last opened. */
let wasUsed = false;
let ticker: ReturnType<typeof setInterval> | undefined;
let stopMapRetries: (() => void) | undefined;

/** Runs every second while recording, after each batch of positions, and when the hills have loaded. */
function syncLiveStats() {
  // Also check a stopped walk: the hills may load only after it has ended.
  if (recordingRecoveryStatus(locationStore) !== 'none') watchSummits(recorderMap.getState().fells);
  if (locationStore.isRecording) {
    locationSession.checkSources();
    publishRecordingHeartbeat({
      heartbeatSource: 'recorder-watchdog',
      phase: state.getState().phase,
      platform: build.system,
      appVersion: build.version,
      elapsedSeconds: computeElapsed(),
      lastNativeCallbackMs: locationStore.lastLocationTimeMs || null,
      lastAcceptedFixMs: locationStore.lastAcceptedLocationTimeMs || null,
      acceptedPoints: locationStore.diagnosticAcceptedPoints,
      rejectedPoints: locationStore.diagnosticRejectedPoints,
    });
  }
  // In the background, Android queues screen updates until the app returns. Hours of them would crash it.
  if (appState.current() === 'background') return;
  state.setState((before) => {
    const figures = liveFigures(locationStore, before);
    // While Stop waits for late positions, it pauses the recording. The screens shouldn't say so.
    const paused = before.stopping ? before.paused : figures.paused;
    return { ...figures, ...locationSession.status(), paused };
  });
}

/** Updates the timers, GPS and the screens to match `locationStore`, which alone decides the phase. */
function syncWithStore() {
  if (runningStep) return;
  const phase = PHASES[recordingRecoveryStatus(locationStore)];
  const { activeActivityTypeKey, activityLabel, activityColor } = locationStore;
  if (phase === 'recording') {
    const { label, color } = recordingActivityType(activeActivityTypeKey);
    void locationSession.attachLiveSession({ label: activityLabel ?? label, color: activityColor ?? color });
    ticker ??= setInterval(syncLiveStats, TICK_MS);
  } else {
    clearInterval(ticker);
    ticker = undefined;
    if (locationSession.isActive()) locationSession.stopLocationRuntime().catch(() => {});
  }
  wasUsed ||= phase !== 'pick';
  const wasPicking = state.getState().phase === 'pick';
  if (phase === 'pick') {
    stopMapRetries?.();
    stopMapRetries = undefined;
    state.setState(newSummary());
  } else {
    stopMapRetries ??= startMapRetries();
    if (wasPicking) state.setState({ activityTypeKey: activeActivityTypeKey ?? 'hiking' });
  }
  state.setState({ phase });
  syncLiveStats();
}

/** Runs one step at a time. Until it has finished, button presses on any record screen do nothing. */
async function runStep(step: Step, work: () => Promise<void>): Promise<void> {
  if (runningStep) return;
  runningStep = step;
  state.setState({ saving: step === 'save', stopping: step === 'stop' });
  try {
    await work();
  } finally {
    runningStep = null;
    state.setState({ saving: false, stopping: false });
    syncWithStore();
  }
}

const start = (isAutomatic = false) =>
  runStep('start', () =>
    startRecording(recordingActivityType(state.getState().activityTypeKey), isAutomatic),
  );

async function prepareSummary(token: string) {
  const { recoverySessionId } = locationStore;
  const { suggestedName, activityTypeKey } = state.getState();
  const tell = (answer: Partial<RecorderState>) => {
    if (locationStore.recoverySessionId === recoverySessionId) state.setState(answer);
  };
  await Promise.all([
    getActivitiesPrivateByDefault(token).then((defaultPrivate) => tell({ defaultPrivate })),
    suggestedName ||
      suggestActivityName(activityTypeKey, token).then((name) => name && tell({ suggestedName: name })),
  ]);
}

/** After a pause or resume: updates the screens and saves the recording at once. */
function onPauseChange(message: string) {
  appendRecordingDebugEvent('recording-control', message);
  scheduleRecordingCheckpoint(true);
  syncLiveStats();
}

locationStore.onUpdate = syncLiveStats;
recorderMap.subscribe(syncLiveStats);
appState.subscribe((newState) => {
  // The phone may kill the app now, so save what was entered in the save form, or when Stop was pressed.
  const isUnsaved = locationStore.unsentForm || runningStep === 'stop';
  if (newState === 'background' && isUnsaved) scheduleRecordingCheckpoint(true);
  if (newState !== 'active') return;
  wasUsed = state.getState().phase !== 'pick';
  syncLiveStats();
});
subscribeStorageFailure(alertStorageFailure);
subscribeRecordingSession(syncWithStore);
syncWithStore();

/**
 * Takes a recording from start to save. All record screens share it: they show its state and call its steps.
 * Only one step runs at a time.
 */
export const recordingFlow = {
  state,

  /**
   * Call this when a record screen comes to the front, and when its URL parameters or the phase change.
   * `autoStart` only works if another screen has just chosen the activity type: the URL alone isn't enough,
   * because it may come from anywhere.
   */
  async onScreenFocus({ autoStart }: { autoStart: boolean }): Promise<void> {
    await startRecordingRecovery();
    const [token, role] = await Promise.all([
      readSessionToken(),
      readStored('user_role'),
      preStartChecks.readPermissions(),
    ]);
    if (!token) return openSignIn('/(tabs)/record');
    void resolveLiveRecordingRole(token, role);
    if (locationStore.diagnosticSessionId) locationStore.diagnosticToken ??= token;
    syncWithStore();
    state.setState({ isReady: true, token });
    const { phase } = state.getState();
    if (runningStep || phase === 'recording') return;
    // If the app was killed, its GPS service may still be running.
    locationSession.stopLocationRuntime().catch(() => {});
    if (phase === 'summary') return prepareSummary(token);
    // The phone remembers the answer for the summary: the walk may end without signal.
    void getActivitiesPrivateByDefault(token);

    const { activeActivityTypeKey } = locationStore;
    if (!autoStart) clearPlannedRouteContext();
    else if (activeActivityTypeKey) {
      locationStore.activeActivityTypeKey = null;
      state.setState({ activityTypeKey: activeActivityTypeKey });
      await start(true);
    }
  },

  /**
   * Brings back a walk whose save was postponed. If the recorder has been used, this waits until the app is next
   * opened: the user may be about to record another walk, and a weak signal comes and goes.
   */
  restorePostponed() {
    if (!runningStep && !wasUsed) void restorePostponedRecording();
  },

  setActivityTypeKey: (activityTypeKey: ActivityTypeKey) => state.setState({ activityTypeKey }),

  startRecording: () => start(),

  pauseRecording() {
    if (runningStep || !locationStore.isRecording || locationStore.pauseStartMs !== null) return;
    locationStore.pauseStartMs = Date.now();
    onPauseChange('User paused recording');
  },

  resumeRecording() {
    if (runningStep || !locationStore.isRecording) return;
    Object.assign(locationStore, endPause(locationStore, Date.now()));
    onPauseChange('User resumed recording');
  },

  stopRecording: () =>
    runStep('stop', async () => {
      if (locationStore.isRecording) await stopRecording();
    }),

  confirmDiscard: () =>
    runStep('discard', async () => {
      const { recoverySessionId } = locationStore;
      const isUnwanted = await askToDiscard();
      if (!isUnwanted || locationStore.recoverySessionId !== recoverySessionId) return;
      await discardRecording('user-discarded');
    }),

  saveActivity: (form: ActivityForm, isAwaited = () => true) =>
    runStep('save', async () => {
      // If the walk is saved before the hills have loaded, it never gets its summits.
      if (recorderMap.getState().fells.length === 0) await attempt(loadRecorderMap, HILLS_TIMEOUT_MS);
      await saveActivity(form, state.getState().activityTypeKey, isAwaited);
    }),

  repairGps: singleFlight(async () => {
    if (await preStartChecks.canRepairGps()) alertGpsRestart(await locationSession.repair());
  }),
};
