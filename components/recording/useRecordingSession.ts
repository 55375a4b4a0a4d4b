import { useSyncExternalStore } from 'react';
import { hasRecoverableLiveRecordingSession } from '@/lib/session/liveRecordingRole';
import { locationStore, subscribeRecordingSession } from '@/tasks/locationStore';

/** What the record button shows: a running recording, a stopped one that waits to be saved, or neither. */
export function useRecordingSession(): 'recording' | 'unfinished' | 'idle' {
  return useSyncExternalStore(subscribeRecordingSession, () => {
    if (locationStore.isRecording) return 'recording';
    return hasRecoverableLiveRecordingSession(locationStore) ? 'unfinished' : 'idle';
  });
}
