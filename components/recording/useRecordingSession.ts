import { useSyncExternalStore } from 'react';
import { hasRecoverableLiveRecordingSession } from '@/lib/session/liveRecordingRole';
import { locationStore, subscribeRecordingSession } from '@/tasks/locationStore';

/** Whether a recording runs, or waits to be saved, in the record button's eyes. */
export function useRecordingSession(): 'recording' | 'unfinished' | 'idle' {
  return useSyncExternalStore(subscribeRecordingSession, () => {
    if (locationStore.isRecording) return 'recording';
    return hasRecoverableLiveRecordingSession(locationStore) ? 'unfinished' : 'idle';
  });
}
