import { emptyRecording } from '@/lib/recording/emptyRecording';
import { elapsedSeconds } from '@/lib/recording/figures';
import type { DebugDetail, DebugLevel, LiveRecordingState, RecordingDebugEvent } from '@/lib/recording/types';
import { createSignal } from '@/lib/signal';

const MAX_DEBUG_EVENTS = 300;

/** A route handed over before a start outlives the start's own reset. */
const noHandOff = () => ({ plannedRoute: null, plannedRouteDistM: null, pendingMapRoute: null });

/** The app's one recording. Screens read it; whatever changes it does so in place, on the one event loop. */
export const locationStore: LiveRecordingState = {
  ...emptyRecording(),
  ...noHandOff(),
  activityLabel: null,
  activityColor: null,
  onUpdate: null,
};

const sessionChanged = createSignal<[isRecording: boolean]>();

/** Tells when a recording starts or ends. */
export const subscribeRecordingSession = sessionChanged.subscribe;

export const notifyRecordingSessionChanged = () => sessionChanged.emit(locationStore.isRecording);

export function setRecordingSessionActive(active: boolean) {
  if (locationStore.isRecording === active) return;
  locationStore.isRecording = active;
  notifyRecordingSessionChanged();
}

/** Ends the current recording in memory. A planned route that was handed over stays. */
export function resetStore() {
  Object.assign(locationStore, emptyRecording());
  notifyRecordingSessionChanged();
}

/** For a change of account: nothing of the old one stays. */
export function resetAccountScopedStore() {
  Object.assign(locationStore, noHandOff(), { activityLabel: null, activityColor: null });
  resetStore();
}

export function clearPlannedRouteContext() {
  Object.assign(locationStore, noHandOff());
}

export function appendRecordingDebugEvent(
  event: string,
  message: string,
  level: DebugLevel = 'info',
  detail?: DebugDetail,
): RecordingDebugEvent {
  const entry: RecordingDebugEvent = { ts: Date.now(), event, message, level };
  if (detail) {
    entry.detail = Object.fromEntries(Object.entries(detail).filter(([, value]) => value !== undefined));
  }
  locationStore.debugEvents.push(entry);
  if (locationStore.debugEvents.length > MAX_DEBUG_EVENTS) {
    locationStore.debugEvents.splice(0, locationStore.debugEvents.length - MAX_DEBUG_EVENTS);
  }
  return entry;
}

/** Recording time in whole seconds, pauses left out. */
export const computeElapsed = (): number => elapsedSeconds(locationStore, Date.now());
