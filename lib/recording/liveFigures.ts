import { elapsedSeconds } from './figures';
import {
  bearingFromRecentMovement,
  deriveRouteProgress,
  HEADING_LOOKBACK_POINTS,
  type RouteProgress,
} from './guidance';
import { lastSafeTrackPoint, safeTrackPoints } from './points';
import type { LiveRecordingState } from './types';

type CopiedLists = Pick<LiveRecordingState, 'splits' | 'summitedFells' | 'debugEvents'>;

/** The live recording as the screens show it: a new object every second, which reuses unchanged parts. */
export interface LiveFigures extends Readonly<CopiedLists> {
  paused: boolean;
  elapsedSec: number;
  distanceM: number;
  elevationGainM: number;
  elevationLossM: number;
  altitudeM: number | null;
  elevationSamples: LiveRecordingState['elvSamples'];
  lastKm: number;
  /** The live track itself, which is too long to copy. It grows in place: `pointCount` shows changes. */
  points: LiveRecordingState['points'];
  pointCount: number;
  plannedRoute: LiveRecordingState['plannedRoute'];
  headingBearing: number | null;
  routeProgress: RouteProgress | null;
}

/** The live lists only grow or drop their first entries. So equal length and last entry mean equal lists. */
function copyIfChanged<Entry>(copy: Entry[] | undefined, live: Entry[]): Entry[] {
  return copy && copy.length === live.length && copy.at(-1) === live.at(-1) ? copy : [...live];
}

export function liveFigures(live: LiveRecordingState, before: Partial<LiveFigures> = {}): LiveFigures {
  const { points, plannedRoute } = live;
  const heading = bearingFromRecentMovement(safeTrackPoints(points.slice(-HEADING_LOOKBACK_POINTS)));
  return {
    paused: live.pauseStartMs !== null,
    elapsedSec: live.stoppedElapsedSecs ?? elapsedSeconds(live, Date.now()),
    distanceM: live.distanceM,
    elevationGainM: live.elevGainM,
    elevationLossM: live.elevLossM,
    altitudeM: live.altitudeM,
    elevationSamples: copyIfChanged(before.elevationSamples, live.elvSamples),
    splits: copyIfChanged(before.splits, live.splits),
    summitedFells: copyIfChanged(before.summitedFells, live.summitedFells),
    debugEvents: copyIfChanged(before.debugEvents, live.debugEvents),
    lastKm: live.lastKm,
    points,
    pointCount: points.length,
    plannedRoute,
    headingBearing: heading,
    routeProgress: plannedRoute && deriveRouteProgress(plannedRoute, lastSafeTrackPoint(points), heading),
  };
}
