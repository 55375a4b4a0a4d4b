import '@/platform/lazyStyles';
import '@/platform/sharedCode';
import { refreshSession } from '@/lib/session/currentSession';
// When the app is closed, the phone may start it just to deliver a batch of GPS fixes, without opening a
// screen. So the task that receives them must be loaded here, not by a route.
import '@/tasks/locationTask';
import { startRecordingRecovery } from '@/tasks/recordingPersistence';
import 'expo-router/entry';

// Read the session early, so that the first screen can already know who is signed in.
void refreshSession();
void startRecordingRecovery();
