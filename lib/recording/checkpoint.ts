import type { LiveRecordingState, TrackPoint } from './types';

/** Debug events that a copy on disk keeps. */
const RECOVERY_DEBUG_EVENT_LIMIT = 100;
/** The ledger's copy is written every ten seconds all day: most of it would be events. */
const LEDGER_DEBUG_EVENT_LIMIT = 10;

/** The recording as it stood at one moment, ready to be written. */
export interface RecordingCopy {
  ownerUserId: string;
  savedAt: number;
  /** All but the track, which grows all day and is written point by point. */
  state: Omit<LiveRecordingState, 'points'>;
  json: string;
  /** The same for the ledger, with fewer events. */
  ledgerJson: string;
}

/** Nothing in a copy may let its finder speak to the service. */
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
  // The file has the route, which never changes.
  const ledgerJson = JSON.stringify({ ...state, debugEvents, plannedRoute: undefined });
  return { ownerUserId, savedAt, state, json: JSON.stringify(state), ledgerJson };
}

/** Gives a track's first points as JSON text, and turns only those into text that are new since the last call. */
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
