import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { copyRecording } from '@/lib/recording/checkpoint';
import type { TrackPoint } from '@/lib/recording/types';
import { openDatabase } from '@/platform/database';
import type { Database } from '@/platform/database.types';
import { locationStore, resetStore } from './locationStore';
import { createRecordingLedger, type RecordingLedger } from './recordingLedger';

const START = Date.UTC(2026, 5, 6, 8);
const THREE_DAYS_MS = 259_200_000;

let ledger: RecordingLedger;
let database: Database;

const point = (sequence: number, more: Partial<TrackPoint> = {}): TrackPoint => ({
  ...{ lat: 54 + sequence / 1000, lng: -3, ele: null, time: START + sequence * 1000 },
  ...more,
});

function accept(...points: TrackPoint[]) {
  for (const accepted of points) {
    locationStore.distanceM += 10;
    ledger.appendAcceptedPointToRecordingLedger(accepted, locationStore.points.push(accepted) - 1);
  }
}

function start(recoverySessionId: string, ownerUserId: string) {
  resetStore();
  Object.assign(locationStore, { recoverySessionId, ownerUserId, startWallMs: START, isRecording: true });
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: START });
  database = await openDatabase('scarrowden-recordings.db');
  await database.script(`
    DROP TABLE IF EXISTS recording_points;
    DROP TABLE IF EXISTS recording_sessions;
  `);
  ledger = createRecordingLedger(openDatabase);
  start('rec-a', '42');
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('writes the totals that belong to the point, whatever happens to the recording next', async () => {
  accept(
    point(0, { ele: 300, accuracy: 4 }),
    point(1, { segmentBreak: true }),
    point(2, { estimated: true }),
  );
  const { points } = locationStore;
  resetStore();
  const session = await ledger.loadLatestRecordingLedger('42');
  expect(session).toMatchObject({ sessionId: 'rec-a', state: { distanceM: 30, isRecording: true } });
  expect(session?.points).toEqual(points);
});

it('writes what a full disk refused together with the next point', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isFull = true;
  ledger = createRecordingLedger(async (name) => {
    if (isFull) throw new Error('database or disk is full');
    return openDatabase(name);
  });
  accept(point(0), point(1));
  await ledger.written();
  expect(warn).toHaveBeenCalled();
  isFull = false;
  accept(point(2), { ...point(3), time: Number.NaN }, point(4));
  const session = await ledger.loadLatestRecordingLedger('42');
  expect(session?.points.map(({ time }) => (time - START) / 1000)).toEqual([0, 1, 2, 4]);
});

it('does not try all points anew for each one that a full disk refuses', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isFull = true;
  const tried = vi.fn();
  ledger = createRecordingLedger(async (name) => {
    const opened = await openDatabase(name);
    const transaction: Database['transaction'] = (work) =>
      opened.transaction(async (queries) => {
        const result = await work({ ...queries, run: tried.mockImplementation(queries.run) });
        if (isFull) throw new Error('database or disk is full');
        return result;
      });
    return { ...opened, transaction };
  });
  // First an hour of points at once, as after a restart, then one more.
  accept(...Array.from({ length: 3600 }, (_, sequence) => point(sequence)));
  await ledger.written();
  accept(point(3600));
  await ledger.written();
  expect(tried.mock.calls.length).toBeLessThan(500);
  isFull = false;
  accept(point(3601));
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(locationStore.points);
});

it('deletes a recording with its points, and no other', async () => {
  accept(point(0));
  start('rec-b', '7');
  accept(point(0), point(1));
  await ledger.clearRecordingLedger('7', 'rec-a');
  await ledger.clearRecordingLedger('7', 'rec-b');
  expect(await database.all('SELECT session_id FROM recording_points')).toEqual([{ session_id: 'rec-a' }]);
});

it('loads a recording for three days, then forgets it', async () => {
  accept(point(0));
  await ledger.persistRecordingLedgerSnapshot(copyRecording(locationStore, '42', START));
  vi.setSystemTime(START + THREE_DAYS_MS);
  await ledger.pruneExpiredRecordingLedgers();
  expect(await ledger.loadLatestRecordingLedger('42')).not.toBeNull();
  vi.setSystemTime(START + THREE_DAYS_MS + 1);
  expect(await ledger.loadLatestRecordingLedger('42')).toBeNull();
  await ledger.pruneExpiredRecordingLedgers();
  expect(await database.all('SELECT * FROM recording_points')).toEqual([]);
});

it('takes over a database from before points told of breaks, and a state that cannot be read', async () => {
  accept(point(0));
  await ledger.loadLatestRecordingLedger('42');
  await database.script(`
    ALTER TABLE recording_points DROP COLUMN segment_break;
    UPDATE recording_sessions SET state_json = '[1]', stopped_elapsed_secs = 0, is_recording = 0;
  `);
  ledger = createRecordingLedger(openDatabase);
  const session = await ledger.loadLatestRecordingLedger('42');
  expect(session).toMatchObject({ points: [point(0)], state: { stoppedElapsedSecs: 0, isRecording: false } });
});
