import type { LocationFix } from '@/platform/location.types';
import { emptyRecording } from '../emptyRecording';
import { applyFix, type FilteredFix, filterFix } from '../fixFilter';
import type { LiveRecordingState } from '../types';

/** A recording for tests that started at the given time. It is separate from the app's own. */
export const startedRecording = (startWallMs: number, more: Partial<LiveRecordingState> = {}) =>
  ({
    ...emptyRecording(),
    startWallMs,
    isRecording: true,
    activeActivityTypeKey: 'hiking',
    ...more,
  }) as LiveRecordingState;

/** Gives the fixes to the recording in batches of `atOnce`. Returns the result for the last fix. */
export function record(
  state: LiveRecordingState,
  fixes: readonly LocationFix[],
  atOnce = 1,
): FilteredFix | undefined {
  let last: FilteredFix | undefined;
  fixes.forEach((fix, index) => {
    const newest = fixes[index - (index % atOnce) + atOnce - 1] ?? fixes.at(-1)!;
    last = filterFix(state, fix, newest.timestamp);
    applyFix(state, last);
  });
  return last;
}
