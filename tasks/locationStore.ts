import { emptyRecording } from '@/lib/recording/emptyRecording';
import { elapsedSeconds } from '@/lib/recording/figures';
import type { DebugDetail, DebugLevel, LiveRecordingState, RecordingDebugEvent } from '@/lib/recording/types';
import { createSignal } from '@/lib/signal';

const MAX_DEBUG_EVENTS = 300;

/** A route from another screen. It is set before the recording starts, so `resetStore` leaves it alone. */
const noHandOff = () => ({ plannedRoute: null, plannedRouteDistM: null, pendingMapRoute: null });

/** The app's only recording. It is changed in place, so its values may differ after an `await`. */
export const locationStore: LiveRecordingState = {
  ...emptyRecording(),
  ...noHandOff(),
  activityLabel: null,
  activityColor: null,
  onUpdate: null,
};

const sessionChanged = createSignal<[isRecording: boolean]>();

/** Calls the listener when a recording starts, ends or comes back from disk. */
export const subscribeRecordingSession = sessionChanged.subscribe;

export const notifyRecordingSessionChanged = () => sessionChanged.emit(locationStore.isRecording);

export function setRecordingSessionActive(active: boolean) {
  if (locationStore.isRecording === active) return;
  locationStore.isRecording = active;
  notifyRecordingSessionChanged();
}

/** Clears the recording from memory. A planned route from another screen stays. */
export function resetStore() {
  Object.assign(locationStore, emptyRecording());
  notifyRecordingSessionChanged();
}

/** Clears everything that belongs to the account, for a change of account. */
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
