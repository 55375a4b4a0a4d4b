import { messageOf } from '@/lib/messageOf';
import { appendRecordingDebugEvent } from './locationStore';

/** What fails behind the walker's back goes to the developer's log. */
export const logFailure = (what: string, error: unknown) =>
  console.warn(what, error instanceof Error ? error.message : 'Unknown error');

/** What fails in the recording itself goes to its own log, which the walker can copy. */
export const noteFailure = (event: string, message: string, error: unknown) =>
  appendRecordingDebugEvent(event, message, 'error', { message: messageOf(error) });
