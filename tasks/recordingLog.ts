import { messageOf } from '@/lib/messageOf';
import { appendRecordingDebugEvent } from './locationStore';

/** For failures that the user doesn't notice: writes them to the developer's console. */
export const logFailure = (what: string, error: unknown) =>
  console.warn(what, error instanceof Error ? error.message : 'Unknown error');

/** For failures in the recording itself: adds them to its own log, which the user can copy. */
export const logRecordingFailure = (event: string, message: string, error: unknown) =>
  appendRecordingDebugEvent(event, message, 'error', { message: messageOf(error) });
