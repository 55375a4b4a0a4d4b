import type { LiveRecordingState, RecordingDebugEvent } from './types';

/** One line for each event. */
export const debugLogText = (events: readonly RecordingDebugEvent[]): string =>
  events
    .map(({ ts, event, message, level, detail }) => {
      const line = `${new Date(ts).toISOString()} [${level.toUpperCase()}] ${event}: ${message}`;
      return detail ? `${line} ${JSON.stringify(detail)}` : line;
    })
    .join('\n');

/** What the recorder's screens show at the moment. */
interface Shown {
  phase: string;
  activityTypeKey: string;
  elapsedSec: number;
  distanceM: number;
  elevationGainM: number;
  elevationLossM: number;
  bgFallback: boolean;
  gpsLost: boolean;
  foregroundGranted: boolean;
  backgroundGranted: boolean;
  token: string | null;
  debugEvents: readonly RecordingDebugEvent[];
  summitedFells: readonly unknown[];
}

/** The recording's log, with details of the walk and of the app when the log was copied. */
interface RecorderDebugExport {
  session: object;
  runtime: object;
  events: readonly RecordingDebugEvent[];
}

/** The log as text, for the user to send when reporting a problem. */
export function recorderDebugExport(live: LiveRecordingState, shown: Shown): string {
  const { plannedRoute: route } = live;
  const { phase, elapsedSec, distanceM, elevationGainM, elevationLossM, bgFallback } = shown;
  const { foregroundGranted, backgroundGranted } = shown;
  const report: RecorderDebugExport = {
    session: {
      phase,
      isRecording: live.isRecording,
      activityType: shown.activityTypeKey,
      startWallMs: live.startWallMs,
      elapsedSec,
      distanceM,
      elevationGainM,
      elevationLossM,
      bgFallback,
      locationPermission: { foregroundGranted, backgroundGranted },
      route: route
        ? {
            hasRoute: true,
            name: route.name,
            source: route.source,
            distanceM: route.distanceM,
            pointCount: route.line.length,
            waypointCount: route.waypoints.length,
          }
        : { hasRoute: false },
    },
    runtime: {
      exportedAt: new Date().toISOString(),
      appPhase: phase,
      routeName: route?.name ?? null,
      plannedRouteDistM: live.plannedRouteDistM,
      plannedRouteSource: route?.source ?? null,
      lastLocationTimeMs: live.lastLocationTimeMs,
      gpsLost: shown.gpsLost,
      activeFellsTracked: shown.summitedFells.length,
      hasToken: shown.token !== null,
    },
    events: shown.debugEvents,
  };
  return JSON.stringify(report, null, 2);
}
