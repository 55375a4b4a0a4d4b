import type { LiveRecordingState, TrackPoint } from './types';

/** How many debug events a copy on disk keeps. */
const RECOVERY_DEBUG_EVENT_LIMIT = 100;
/** The ledger's copy keeps fewer: it is written every ten seconds, and would consist mostly of events. */
const LEDGER_DEBUG_EVENT_LIMIT = 10;

/** A snapshot of the recording, ready to be written. */
export interface RecordingCopy {
  ownerUserId: string;
  savedAt: number;
  /** Everything but the track, which grows all day and is written point by point. */
  state: Omit<LiveRecordingState, 'points'>;
  json: string;
  /** The state for the ledger, with fewer events and without the planned route. */
  ledgerJson: string;
}

/** Leaves out the diagnostics token, so that nobody can use a copy to access the service. */
function recordingCheckpointState(live: LiveRecordingState): Omit<LiveRecordingState, 'points'> {
  const { points: _, ...state } = live;
  return {
    ...state,
    diagnosticToken: null,
    onUpdate: null,
    debugEvents: live.debugEvents.slice(-RECOVERY_DEBUG_EVENT_LIMIT),
  };
}

export function copyRecording(live: LiveRecordingState, ownerUserId: string, savedAt: number): RecordingCopy {
  const state = recordingCheckpointState(live);
  const debugEvents = state.debugEvents.slice(-LEDGER_DEBUG_EVENT_LIMIT);
  // The planned route never changes, so it is enough to have it in the file.
  const ledgerJson = JSON.stringify({ ...state, debugEvents, plannedRoute: undefined });
  return { ownerUserId, savedAt, state, json: JSON.stringify(state), ledgerJson };
}

/** Returns the first `count` points as JSON text. Converts only points that are new since the last call. */
export function createTrackWriter() {
  let written: { points: readonly TrackPoint[]; count: number; text: string } | null = null;
  return (points: readonly TrackPoint[], count: number): string => {
    const before = written?.points === points ? written : { count: 0, text: '' };
    const added = JSON.stringify(points.slice(before.count, count)).slice(1, -1);
    const text = before.text && added ? `${before.text},${added}` : before.text + added;
    written = { points, count, text };
    return text;
  };
}

export const checkpointText = ({ ownerUserId, savedAt, json }: RecordingCopy, track: string): string =>
  `{"version":2,"ownerUserId":${JSON.stringify(ownerUserId)},"savedAt":${savedAt},"state":{"points":[${track}],${json.slice(1)}}`;
