import { expect, it } from 'vitest';
import { debugLogText, recorderDebugExport } from './debugLog';
import { startedRecording } from './testing/recorder';
import type { RecordingDebugEvent } from './types';

const START = Date.UTC(2026, 5, 6, 8);

const debugEvents: RecordingDebugEvent[] = [
  { ts: START, event: 'recording-start', message: 'Recording session active', level: 'info' },
  {
    ts: START + 1,
    event: 'location-error',
    message: 'Location task failed',
    level: 'error',
    detail: { at: 2 },
  },
];

it('writes an event a line', () => {
  expect(debugLogText(debugEvents)).toBe(
    '2026-06-06T08:00:00.000Z [INFO] recording-start: Recording session active\n' +
      '2026-06-06T08:00:00.001Z [ERROR] location-error: Location task failed {"at":2}',
  );
});

it('exports the log with its circumstances, but not the session’s token', () => {
  const live = startedRecording(START, { plannedRoute: null, plannedRouteDistM: null });
  const shown = {
    ...{ phase: 'recording', activityTypeKey: 'hiking', elapsedSec: 60, distanceM: 80 },
    ...{ elevationGainM: 3, elevationLossM: 0, bgFallback: false, gpsLost: true },
    ...{ foregroundGranted: true, backgroundGranted: false, token: 'secret', summitedFells: [], debugEvents },
  };
  const text = recorderDebugExport(live, shown);
  expect(text).not.toContain('secret');
  expect(JSON.parse(text)).toMatchObject({
    session: { isRecording: true, startWallMs: START, route: { hasRoute: false } },
    runtime: { gpsLost: true, hasToken: true, routeName: null },
    events: debugEvents,
  });
});
