import type { LocationFix } from '@/platform/location.types';
import { emptyRecording } from '../emptyRecording';
import { applyFix, type FilteredFix, filterFix } from '../fixFilter';
import type { LiveRecordingState } from '../types';

/** A recording that started at the given time, apart from the app's own. */
export const startedRecording = (startWallMs: number, more: Partial<LiveRecordingState> = {}) =>
  ({
    ...emptyRecording(),
    startWallMs,
    isRecording: true,
    activeActivityTypeKey: 'hiking',
    ...more,
  }) as LiveRecordingState;

/** Gives the recording each fix at its own time, and tells what became of the last. */
export function record(state: LiveRecordingState, fixes: readonly LocationFix[]): FilteredFix | undefined {
  let last: FilteredFix | undefined;
  for (const fix of fixes) {
    last = filterFix(state, fix, fix.timestamp);
    applyFix(state, last);
  }
  return last;
}
