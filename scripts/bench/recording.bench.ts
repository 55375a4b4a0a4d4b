import { readFileSync } from 'node:fs';
import { createWalk } from '@/lib/recording/testing/walk';
import { secureStore } from '@/platform/secureStore';
import { locationStore, resetStore, setRecordingSessionActive } from '@/tasks/locationStore';
import { handleLocationBatch } from '@/tasks/locationTask';
import {
  clearRecordingCheckpoint,
  scheduleRecordingCheckpoint,
  waitForRecordingSaves,
} from '@/tasks/recordingPersistence';

const TEN_HOURS = 36_000;
const HALF_AN_HOUR = 1800;
const DAYS = 3;

const walk = createWalk();
for (let hour = 0; hour < 10; hour++)
  walk.go({ seconds: 3600, bearingDeg: hour * 36, climbM: hour % 2 ? -300 : 300 });

let now = walk.fixes[0]!.timestamp - 1000;
Date.now = () => now;

/** Records a part of the walk. Returns how many milliseconds this took, with everything written to disk. */
async function record(from: number, to: number): Promise<number> {
  const start = performance.now();
  for (const fix of walk.fixes.slice(from, to)) {
    now = fix.timestamp;
    handleLocationBatch({ fixes: [fix] });
    // On a phone, a second passes between two fixes, so each is written before the next one comes.
    await waitForRecordingSaves();
  }
  return performance.now() - start;
}

/** Bytes that this process has written so far. Only Linux counts them. */
function writtenBytes(): number | null {
  try {
    return Number(/^wchar: (\d+)/m.exec(readFileSync('/proc/self/io', 'utf8'))![1]);
  } catch {
    return null;
  }
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

await secureStore.set('user_id', '42');
const ratios: number[] = [];
const speeds: number[] = [];
const writtenBefore = writtenBytes();
for (let day = 0; day < DAYS; day++) {
  now = walk.fixes[0]!.timestamp - 1000;
  resetStore();
  const recording = { ownerUserId: '42', recoverySessionId: `rec-${day}`, startWallMs: now };
  Object.assign(locationStore, recording, { activeActivityTypeKey: 'hiking' });
  setRecordingSessionActive(true);
  scheduleRecordingCheckpoint(true);
  const first = await record(0, 1000);
  const early = await record(1000, 1000 + HALF_AN_HOUR);
  const between = await record(1000 + HALF_AN_HOUR, TEN_HOURS - HALF_AN_HOUR);
  const late = await record(TEN_HOURS - HALF_AN_HOUR, TEN_HOURS);
  ratios.push(late / early);
  speeds.push((TEN_HOURS * 1000) / (first + early + between + late));
  await clearRecordingCheckpoint();
}
console.log(
  `a GPS fix after ten hours takes ${median(ratios).toFixed(2)} times as long as an early one (aim: under 1.2)`,
);
if (writtenBefore !== null) {
  const perFix = (writtenBytes()! - writtenBefore) / (DAYS * TEN_HOURS) / 1000;
  console.log(`a GPS fix writes ${perFix.toFixed(1)} kB to disk (aim: under 8 kB)`);
}
console.log(
  `a recording of ten hours replays at ${Math.round(median(speeds)).toLocaleString('en-GB')} fixes a second`,
);
