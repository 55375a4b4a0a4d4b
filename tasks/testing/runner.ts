// Plays the app on a phone: records a run until the test kills this process. See kill.test.ts.
import { writeSync } from 'node:fs';
import { deliverFixes, location } from '@/platform/location.node';
import type { LocationFix } from '@/platform/location.types';
import { secureStore } from '@/platform/secureStore';
import { locationStore, setRecordingSessionActive } from '../locationStore';
import { LOCATION_TASK_NAME } from '../locationTask';
import { scheduleRecordingCheckpoint, startRecordingRecovery } from '../recordingPersistence';

const START = Date.UTC(2026, 5, 6, 8);

// Time is simulated: a run of hours takes a second, including its checkpoints.
let second = Number(process.env.SECOND);
const satelliteTime = () => START + second * 1000;
// The phone's clock may differ from GPS time.
Date.now = () => satelliteTime() + Number(process.env.CLOCK_OFFSET_MS);

const nextFix = (): LocationFix => {
  second++;
  const coords = { latitude: 54 + second * 3e-5, longitude: -3, altitude: 300 + 60 * Math.sin(second / 90) };
  return { timestamp: satelliteTime(), coords: { ...coords, accuracy: 5, altitudeAccuracy: 3 } };
};

const tell = (message: object) => writeSync(1, `${JSON.stringify(message)}\n`);

await secureStore.set('user_id', '42');
const status = await startRecordingRecovery();
if (status === 'none') {
  const recording = { ownerUserId: '42', recoverySessionId: 'rec-run', startWallMs: START };
  Object.assign(locationStore, recording, { activeActivityTypeKey: 'running' });
  setRecordingSessionActive(true);
  scheduleRecordingCheckpoint(true);
}
const { points, distanceM, splits } = locationStore;
tell({ status, points, distanceM, splits });

await location.updates.start(LOCATION_TASK_NAME);
while (true) {
  deliverFixes(...Array.from({ length: 1 + (second % 3) }, nextFix));
  await new Promise(setImmediate);
  tell({ accepted: locationStore.points.length, second });
}
