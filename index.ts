import '@/platform/stylesWhenUsed';
import '@/platform/sharedCode';
import { refreshSession } from '@/lib/session/currentSession';
// With the app closed the phone starts it for a batch of positions alone, and then draws no screen. What takes the
// positions in must therefore be loaded here, not by a route.
import '@/tasks/locationTask';
import { startRecordingRecovery } from '@/tasks/recordingPersistence';
import 'expo-router/entry';

// Where the key store is quick, the first screen is drawn knowing who is there.
void refreshSession();
void startRecordingRecovery();
