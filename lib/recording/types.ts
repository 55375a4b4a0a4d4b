import type { ActivityTypeKey } from '@/lib/activityTypes';
import type { LatLng } from '@/lib/geo';
import type { PendingMapRoute, PlannedRoute } from '@/lib/routes/plannedRoute';

/** One accepted fix. The ledger keeps it, and the saved activity carries it. */
export interface TrackPoint {
  /** Smoothed. */
  lat: number;
  lng: number;
  /** The fix's own altitude in metres, or null when it was too vague to use. */
  ele: number | null;
  /** Milliseconds since the epoch. */
  time: number;
  /** Metres, horizontal. */
  accuracy?: number;
  /** Begins a new section after an unrecorded gap: no line joins it to the point before. */
  segmentBreak?: true;
  /** Not observed. Only stored data may hold such points. */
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

export interface LateFixes {
  /** When the first of them came, by the phone's clock. */
  sinceMs: number;
  /** When the newest came. */
  heardMs: number;
  /** The stamps of the first and the newest. */
  firstTimeMs: number;
  lastTimeMs: number;
}

/** Where the walker was some seconds ago, and for how long at a vehicle's speed by then, less the slower times since. */
export interface Pace extends LatLng {
  time: number;
  rideSeconds: number;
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

/** What the walker says about the walk before it is saved. */
export interface ActivityForm {
  name: string;
  isPrivate: boolean;
  /** Otherwise the account's own setting counts, which may only be known at the next try. */
  privacyChosen?: boolean;
  journal: string;
  /** Addresses on the phone. */
  photos: readonly string[];
  /** Left as suggested, the name may be bettered by the service. */
  nameEdited: boolean;
}

/**
 * The recording in progress, or the finished one that waits to be saved. The names of the fields are also the keys
 * of the copies on disk. Times are milliseconds since the epoch, lengths and heights metres.
 */
export interface LiveRecordingState {
  ownerUserId: string | null;
  /** Names this recording on disk and towards the service. */
  recoverySessionId: string | null;
  /** Only ever grows at its end. */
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
  /** The smoothed altitude up to which ascent and descent are counted. */
  elevationReferenceM: number | null;
  /** The newest plausible fix before smoothing, whether or not it became a point. */
  lastRawLat: number | null;
  lastRawLng: number | null;
  lastRawLocationTimeMs: number;
  /** Whole kilometres that have a split. */
  lastKm: number;
  /** A recording exists only while this is set. */
  startWallMs: number | null;
  /** Set once stopped; 0 is a value. */
  stoppedElapsedSecs: number | null;
  /** Only so many of the track's first points belong to the walk; a copy may have more. Null when all do. */
  keptPoints: number | null;
  /** What is to be posted with the walk, as far as it is written. Its photos' copies go with the recording. */
  unsentForm: ActivityForm | null;
  /** Each time that the app was closed for minutes: the track's points by then. */
  absences: number[];
  /** Length of all finished pauses. */
  pausedMs: number;
  /** As each pause ended: that length, and the track's points by then. */
  pauses: { at: number; pausedMs: number }[];
  pauseStartMs: number | null;
  activityLabel: string | null;
  activityColor: string | null;
  plannedRouteDistM: number | null;
  plannedRoute: PlannedRoute | null;
  /** For the map, which opens it once and clears it. */
  pendingMapRoute: PendingMapRoute | null;
  pendingMapRegion: string | null;
  activeActivityTypeKey: ActivityTypeKey | null;
  /** Read it anywhere; only `setRecordingSessionActive` and the resets change it. */
  isRecording: boolean;
  /** When the phone last called back with a position, accepted or not. */
  lastLocationTimeMs: number;
  lastBackgroundLocationTimeMs: number;
  /** How far the phone's clock is ahead of the positions' own time. */
  clockAheadMs: number | null;
  lastAcceptedLocationTimeMs: number;
  /** Positions that came one after another although their stamps say that they are old. */
  lateFixes: LateFixes | null;
  /** Tells a ride from a walk. */
  pace: Pace | null;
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
  /** Installed by the record screen, so that it shows a batch of fixes at once. */
  onUpdate: (() => void) | null;
  /** The newest usable altitudes, of which the median counts. */
  _altBuffer: number[];
}

/** What a restart found: a running recording, a finished one that waits to be saved, or nothing. */
export type RecoveryStatus = 'live' | 'stopped' | 'none';
