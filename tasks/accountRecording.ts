import type { AccountRecording } from '@/lib/session/accountServices';
import { location } from '@/platform/location';
import { locationStore, resetAccountScopedStore } from './locationStore';
import { LOCATION_TASK_NAME } from './locationTask';
import {
  flushRecordingCheckpoint,
  hydrateRecordingCheckpoint,
  recordingHydrationPromise,
} from './recordingPersistence';

/** What a change of account needs from the recorder. */
export const accountRecording: AccountRecording = {
  store: locationStore,
  recovered: () => recordingHydrationPromise,
  resetAccountScopedStore,
  flushRecordingCheckpoint,
  hydrateRecordingCheckpoint,
  areLocationUpdatesRunning: () => location.updates.hasStarted(LOCATION_TASK_NAME),
  stopLocationUpdates: () => location.updates.stop(LOCATION_TASK_NAME),
};
