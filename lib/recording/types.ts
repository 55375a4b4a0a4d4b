import type { ActivityTypeKey } from '@/lib/activityTypes';
import type { PendingMapRoute, PlannedRoute } from '@/lib/routes/plannedRoute';

/** An accepted GPS fix, as the ledger and the saved activity have it. */
export interface TrackPoint {
  /** Smoothed. */
  lat: number;
  lng: number;
  /** The altitude in metres as GPS reported it, or null if it was too inaccurate. */
  ele: number | null;
  /** Milliseconds since the epoch. */
  time: number;
  /** Metres, horizontal. */
  accuracy?: number;
  /** Begins a new section after an unrecorded gap: no line joins it to the point before. */
  segmentBreak?: true;
  /** Not recorded by GPS. The recorder adds no such points, but stored data may have them. */
  estimated?: true;
}

export interface KmSplit {
  km: number;
  paceSecPerKm: number;
  distAtSplitM: number;
  /** Recording time in whole seconds. */
  elapsedAtSplit: number;
}

export interface ElevationSample {
  time: number;
  /** Smoothed altitude in metres. */
  ele: number;
}

export type DebugLevel = 'info' | 'warn' | 'error';
export type DebugDetail = Record<string, unknown>;

export interface RecordingDebugEvent {
  ts: number;
  event: string;
  message: string;
  level: DebugLevel;
  detail?: DebugDetail;
}

/** A hill as the recorder and the live map use it: the hill's own properties and its place. */
export interface LiveFell {
  id: string | number;
  name: string;
  metres?: number;
  lat: number;
  lng: number;
  [property: string]: unknown;
}

/** What the user enters in the form before saving the walk. */
export interface ActivityForm {
  name: string;
  isPrivate: boolean;
  /** Whether the user chose it. If not, the account's default applies, which may not be known yet. */
  privacyChosen?: boolean;
  journal: string;
  /** Their addresses on the phone. */
  photos: readonly string[];
  /** If the user hasn't edited the name, the service may replace it with a better one. */
  nameEdited: boolean;
}

/**
 * The recording in progress, or the finished one that waits to be saved. Copies on disk use the same field
 * names. Times are milliseconds since the epoch, lengths and heights metres.
 */
export interface LiveRecordingState {
  ownerUserId: string | null;
  /** Identifies this recording on disk and to the service. */
  recoverySessionId: string | null;
  /** New points are added at the end. Any other change makes a new array. */
  points: TrackPoint[];
  distanceM: number;
  elevGainM: number;
  /** Positive. */
  elevLossM: number;
  /** Whole metres. */
  altitudeM: number | null;
  /** For the live chart: the newest 300. */
  elvSamples: ElevationSample[];
  splits: KmSplit[];
  smoothedLat: number | null;
  smoothedLng: number | null;
  smoothedAlt: number | null;
  /** The smoothed altitude when ascent or descent was last counted. */
  elevationReferenceM: number | null;
  /** The newest plausible fix before smoothing, even if it didn't become a point. */
  lastRawLat: number | null;
  lastRawLng: number | null;
  lastRawLocationTimeMs: number;
  /** Since when all fixes have been too far from the track, in GPS time. Null if the newest one wasn't. */
  farSinceMs: number | null;
  /**
   * How far the phone's clock was set back during the recording, if fixes carry its time. It is added to their
   * times, so that those of the track never go back.
   */
  setBackMs: number;
  /** Whole kilometres that have a split. */
  lastKm: number;
  /** A recording exists only while this is set. */
  startWallMs: number | null;
  /** The length of a stopped recording, which may be 0. Null until then. */
  stoppedElapsedSecs: number | null;
  /**
   * Set if the user ended the walk before a gap: only this many of the first points belong to it. Copies on
   * disk may have more. Null if all points belong.
   */
  keptPoints: number | null;
  /** The save form as far as it is filled in. The copies of its photos are deleted with the recording. */
  unsentForm: ActivityForm | null;
  /** For each time that the app was closed for minutes: how many points the track had. */
  absences: number[];
  /** The total length of all finished pauses. */
  pausedMs: number;
  /** When they began and ended, in GPS time. */
  finishedPauses: { startMs: number; endMs: number }[];
  /** When the running pause began, on the phone's clock. */
  pauseStartMs: number | null;
  activityLabel: string | null;
  activityColor: string | null;
  plannedRouteDistM: number | null;
  plannedRoute: PlannedRoute | null;
  /** For the map, which opens it once and clears it. */
  pendingMapRoute: PendingMapRoute | null;
  activeActivityTypeKey: ActivityTypeKey | null;
  /** Only `setRecordingSessionActive` and the resets may change this. */
  isRecording: boolean;
  /** When the phone last delivered a position, accepted or not. */
  lastLocationTimeMs: number;
  lastBackgroundLocationTimeMs: number;
  /** How far the phone's clock is ahead of GPS time. */
  clockAheadMs: number | null;
  lastAcceptedLocationTimeMs: number;
  /** The next accepted fix starts a new section of track. */
  segmentBreakPending: boolean;
  diagnosticSessionId: string | null;
  /** Never written to disk. */
  diagnosticToken: string | null;
  lastDiagnosticHeartbeatMs: number;
  diagnosticAcceptedPoints: number;
  diagnosticRejectedPoints: number;
  /** Rejected fixes by reason. */
  diagnosticRejections: Record<string, number>;
  diagnosticBackgroundPermissionGranted: boolean | null;
  /** The newest 300. */
  debugEvents: RecordingDebugEvent[];
  summitedFells: LiveFell[];
  /** Called after each batch of fixes, to update the screens. */
  onUpdate: (() => void) | null;
  /** The newest usable altitudes. Their median is used. */
  _altBuffer: number[];
}

/** What a restart found: a running recording, a finished one that waits to be saved, or nothing. */
export type RecoveryStatus = 'live' | 'stopped' | 'none';
