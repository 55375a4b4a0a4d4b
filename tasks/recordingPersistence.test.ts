import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { applyFix, filterFix } from '@/lib/recording/fixFilter';
import { createWalk } from '@/lib/recording/testing/walk';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { setAppState } from '@/platform/appState.node';
import { openDatabase } from '@/platform/database';
import type { Database } from '@/platform/database.types';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import {
  appendRecordingDebugEvent,
  locationStore,
  resetAccountScopedStore,
  setRecordingSessionActive,
} from './locationStore';
import { recordingFilesForOwner } from './recordingCopies';
import { createRecordingLedger } from './recordingLedger';
import { createRecordingPersistence } from './recordingPersistence';

const START = Date.UTC(2026, 5, 6, 8);

let ledger: ReturnType<typeof createRecordingLedger>;
let app: ReturnType<typeof createRecordingPersistence>;

/** Starts the app again: it knows only what is on disk. */
function restart() {
  resetAccountScopedStore();
  ledger = createRecordingLedger(openDatabase);
  app = createRecordingPersistence(ledger, [1, 1]);
}

function start(recoverySessionId = 'rec-a', ownerUserId = '42') {
  resetAccountScopedStore();
  const known = { activityLabel: 'Hiking', activeActivityTypeKey: 'hiking' } as const;
  Object.assign(locationStore, { ownerUserId, recoverySessionId, startWallMs: Date.now(), ...known });
  setRecordingSessionActive(true);
  app.scheduleRecordingCheckpoint(true);
}

async function settled() {
  await app.waitForRecordingSaves();
  await ledger.written();
}

/** Walks on from the current time, with one fix a second. */
async function walk(seconds: number, lat = 54.45 + locationStore.points.length * 1e-5) {
  for (const fix of createWalk({ startMs: Date.now(), lat }).go({ seconds, climbM: seconds / 4 }).fixes) {
    vi.setSystemTime(fix.timestamp);
    const filtered = filterFix(locationStore, fix, fix.timestamp);
    applyFix(locationStore, filtered);
    if (!filtered.point) continue;
    ledger.appendAcceptedPointToRecordingLedger(filtered.point, locationStore.points.length - 1);
    app.scheduleRecordingCheckpoint();
  }
  await settled();
}

/** Everything that the user sees of the recording. */
const shown = () => {
  const { recoverySessionId, ownerUserId, startWallMs, stoppedElapsedSecs, isRecording, points } =
    locationStore;
  const { distanceM, elevGainM, elevLossM, altitudeM, elvSamples, splits, summitedFells } = locationStore;
  const { activityLabel, activeActivityTypeKey, pausedMs, pauseStartMs } = locationStore;
  return structuredClone({
    ...{ recoverySessionId, ownerUserId, startWallMs, stoppedElapsedSecs, isRecording, points },
    ...{ distanceM, elevGainM, elevLossM, altitudeM, elvSamples, splits, summitedFells },
    ...{ activityLabel, activeActivityTypeKey, pausedMs, pauseStartMs },
  });
};

const copiesOnDisk = async () => (await files.list(files.documents)).filter((name) => name.endsWith('.json'));

const fails = async () => {
  throw new Error('The disk gave no answer.');
};

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: START });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await secureStore.set('user_id', '42');
  restart();
});

afterEach(async () => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  for (const name of await files.list(files.documents)) await files.remove(files.documents + name);
});

it('brings the route back that the walk follows, though only the file has it', async () => {
  start();
  const line: [number, number][] = [
    [-3.2, 54.45],
    [-3.2, 54.46],
  ];
  locationStore.plannedRoute = {
    name: 'North',
    line,
    waypoints: [],
    distanceM: 1112,
    source: 'planned-route',
  };
  await app.flushRecordingCheckpoint();
  await walk(60);
  restart();
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('live');
  expect(locationStore.plannedRoute?.line).toEqual(line);
  expect((await ledger.loadLatestRecordingLedger('42'))?.state.plannedRoute).toBeUndefined();
});

it('brings a walk back as it was, though the last checkpoint is older than its last points', async () => {
  start();
  await walk(1500);
  locationStore.summitedFells = [{ id: 7, name: 'Great Gable', lat: 54.48, lng: -3.22 }];
  await app.flushRecordingCheckpoint();
  await walk(8);
  const before = shown();
  expect(before.splits).not.toEqual([]);

  restart();
  expect(await app.startRecordingRecovery()).toBe('live');
  expect(shown()).toEqual(before);
});

it('does not bring a walk back paused that had gone on, though the app was killed before it wrote that down', async () => {
  start();
  await walk(20);
  locationStore.pauseStartMs = Date.now();
  await app.flushRecordingCheckpoint();
  restart();
  expect(await app.startRecordingRecovery()).toBe('live');
  expect(locationStore.pauseStartMs).toBe(START + 20_000);

  vi.setSystemTime(START + 80_000);
  Object.assign(locationStore, { pauseStartMs: null, pausedMs: 60_000 });
  vi.spyOn(app, 'scheduleRecordingCheckpoint').mockImplementation(() => {});
  await walk(8);
  restart();
  expect(await app.startRecordingRecovery()).toBe('live');
  expect(locationStore.pauseStartMs).toBeNull();
  expect(locationStore.pausedMs / 1000).toBeCloseTo(60, -1);
});

it('brings a stopped walk back to be saved, also one that took no time', async () => {
  start();
  await walk(20);
  locationStore.stoppedElapsedSecs = 0;
  setRecordingSessionActive(false);
  await app.flushRecordingCheckpoint();
  const before = shown();

  restart();
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('stopped');
  expect(shown()).toEqual(before);
});

it.each([
  [
    'the ledger',
    ['scarrowden-recordings.db', 'scarrowden-recordings.db-wal', 'scarrowden-recordings.db-shm'],
  ],
  ['the file', ['active-recording-42.json']],
])('restores a walk without %s, and then writes the missing copy again', async (_, lost) => {
  start();
  await walk(60);
  await app.flushRecordingCheckpoint();
  const before = shown();
  for (const name of lost) await files.remove(files.documents + name);

  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(shown()).toEqual(before);
  await settled();
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(before.points);
  expect(await copiesOnDisk()).toEqual(['active-recording-42.json']);
});

it('deletes nothing while something cannot be read, and looks again when the app returns', async () => {
  start();
  await walk(30);
  const before = shown();
  restart();
  const read = vi.spyOn(files, 'read').mockImplementation(fails);
  vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  expect(await app.hydrateRecordingCheckpoint()).toBe('none');
  expect(read).toHaveBeenCalledTimes(3);
  // There is no recording in memory, so this must delete nothing.
  await app.clearRecordingCheckpoint();
  expect(await copiesOnDisk()).toEqual(['active-recording-42.json']);

  vi.restoreAllMocks();
  setAppState('active');
  await vi.waitFor(() => expect(shown()).toEqual(before));
});

it('brings no walk back whose account has left meanwhile', async () => {
  start();
  await walk(30);
  restart();
  vi.spyOn(files, 'read').mockImplementation(fails);
  vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('none');
  vi.restoreAllMocks();
  await secureStore.set('user_id', '7');
  setAppState('active');
  expect(await app.hydrateRecordingCheckpoint()).toBe('none');
  expect(locationStore.ownerUserId).toBeNull();
});

it('writes the file at the next checkpoint when it could not be written at the start', async () => {
  start('rec-long');
  await walk(300);
  await app.flushRecordingCheckpoint();
  await app.clearRecordingCheckpoint();
  const write = vi.spyOn(files, 'write').mockImplementation(fails);
  start('rec-next');
  await settled();
  write.mockRestore();
  await walk(15);
  expect(await copiesOnDisk()).toEqual(['active-recording-42.json']);
});

it('answers with the recording before its copies are written again, and although they cannot be', async () => {
  start();
  await walk(30);
  await files.remove(recordingFilesForOwner('42').checkpoint);
  restart();
  let giveUp = () => {};
  const write = vi.spyOn(files, 'write').mockImplementation(
    () =>
      new Promise((_, reject) => {
        giveUp = () => reject(new Error('No space left on device'));
      }),
  );
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  await vi.waitFor(() => expect(write).toHaveBeenCalled());
  giveUp();
  await settled();
  expect(await copiesOnDisk()).toEqual([]);
});

/** Records a minute and restarts the app. Only the ledger has all of it, the file has the first half. */
async function walkHalfInLedger() {
  start();
  await walk(30);
  await app.flushRecordingCheckpoint();
  const inFile = locationStore.points.length;
  vi.spyOn(files, 'write').mockImplementation(fails);
  await walk(30);
  const before = structuredClone(locationStore.points);
  expect(before.length).toBeGreaterThan(inFile);
  vi.restoreAllMocks();
  restart();
  return { before, inFile };
}

it('joins the points of a ledger that was locked at the start to those since, and overwrites none', async () => {
  const { before, inFile } = await walkHalfInLedger();
  const load = vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(locationStore.points).toHaveLength(inFile);
  vi.setSystemTime(Date.now() + 5000);
  await walk(3, 54.5);
  const since = locationStore.points.slice(inFile);
  load.mockRestore();
  await walk(12, 54.501);
  const joined = [...before, ...since];
  expect(locationStore.points.slice(0, joined.length)).toEqual(joined);
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(locationStore.points);
});

it('puts a walk aside with the points that only the ledger had, which was locked until then', async () => {
  const { before, inFile } = await walkHalfInLedger();
  const load = vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  await app.hydrateRecordingCheckpoint();
  expect(locationStore.points).toHaveLength(inFile);
  locationStore.stoppedElapsedSecs = 60;
  setRecordingSessionActive(false);
  load.mockRestore();
  await app.postponeRecording();
  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('stopped');
  expect(locationStore.points).toEqual(before);
});

it('leaves out what came after a walk’s end, also when the ledger was locked until then', async () => {
  start();
  await walk(30);
  await app.flushRecordingCheckpoint();
  restart();
  const load = vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  await app.hydrateRecordingCheckpoint();
  const points = locationStore.points.slice(0, 10);
  Object.assign(locationStore, { points, keptPoints: 10, stoppedElapsedSecs: 10 });
  setRecordingSessionActive(false);
  load.mockRestore();
  await app.flushRecordingCheckpoint();
  expect(locationStore.points).toEqual(points);
});

it('brings a walk back that was put aside, though another account had none meanwhile', async () => {
  for (const id of ['rec-a', 'rec-b']) {
    start(id);
    await walk(30);
    locationStore.stoppedElapsedSecs = 30;
    setRecordingSessionActive(false);
    await (id === 'rec-a' ? app.postponeRecording() : app.flushRecordingCheckpoint());
  }
  resetAccountScopedStore();
  expect(await app.hydrateRecordingCheckpoint('7')).toBe('none');
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('stopped');
  await app.clearRecordingCheckpoint();
  resetAccountScopedStore();
  await app.restorePostponedRecording();
  expect(locationStore.recoverySessionId).toBe('rec-a');
});

it('loses no point to a kill while the ledger is still locked, and doubles none', async () => {
  const { before, inFile } = await walkHalfInLedger();
  vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  await app.hydrateRecordingCheckpoint();
  expect(locationStore.points).toHaveLength(inFile);
  await walk(20, 54.5);
  await app.flushRecordingCheckpoint();
  const whole = [...before, ...locationStore.points.slice(inFile)];

  // Another user signs in, and out again.
  vi.restoreAllMocks();
  resetAccountScopedStore();
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('live');
  expect(locationStore.points).toEqual(whole);
  await app.flushRecordingCheckpoint();
  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(locationStore.points).toEqual(whole);
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(whole);
});

it('writes all of the next walk to a ledger that was locked while it began', async () => {
  start();
  await walk(30);
  restart();
  const load = vi.spyOn(ledger, 'loadLatestRecordingLedger').mockImplementation(fails);
  await app.hydrateRecordingCheckpoint();
  await secureStore.set('user_id', '7');
  start('rec-b', '7');
  await walk(5);
  load.mockRestore();
  await walk(15);
  expect((await ledger.loadLatestRecordingLedger('7'))?.points).toEqual(locationStore.points);
});

it('does not hand a walk that comes back late to the account that has signed in meanwhile', async () => {
  start();
  await walk(30);
  restart();
  const late = app.startRecordingRecovery();
  forgetAccount();
  await secureStore.set('user_id', '7');
  expect(await late).toBe('none');
  expect(await app.hydrateRecordingCheckpoint('7')).toBe('none');
  expect(locationStore.ownerUserId).toBeNull();
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('live');
});

it.each([
  ['is empty', 30],
  ['has its first half, as still running', 15],
])('leaves a stopped walk stopped, wherever the next kill comes, when the ledger %s', async (_, missed) => {
  start();
  await walk(30 - missed);
  if (missed === 30) await ledger.clearRecordingLedger('42', 'rec-a');
  vi.spyOn(ledger, 'appendAcceptedPointToRecordingLedger').mockImplementation(() => {});
  vi.spyOn(ledger, 'persistRecordingLedgerSnapshot').mockImplementation(fails);
  await walk(missed);
  locationStore.stoppedElapsedSecs = 30;
  setRecordingSessionActive(false);
  await app.flushRecordingCheckpoint();
  const before = shown();
  restart();
  // The app is killed after writing the points, but before the rest of the state.
  vi.spyOn(ledger, 'persistRecordingLedgerSnapshot').mockImplementation(fails);
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('stopped');
  await settled();
  restart();
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('stopped');
  expect(shown()).toEqual(before);
});

it('replaces a damaged ledger, and keeps the old one until the walk is saved', async () => {
  start();
  await walk(60);
  await app.flushRecordingCheckpoint();
  const before = shown();
  const database = `${files.documents}scarrowden-recordings.db`;
  for (const part of ['-wal', '-shm']) await files.remove(database + part);
  await files.write(database, 'no database at all'.repeat(500));
  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(shown()).toEqual(before);
  await walk(10);
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(locationStore.points);
  expect((await files.info(`${database}.damaged`)).exists).toBe(true);
  await app.clearRecordingCheckpoint();
  expect((await files.info(`${database}.damaged`)).exists).toBe(false);
});

it('goes on in a new ledger when the old one is damaged in the middle of a walk', async () => {
  const damaged = new Set<Database>();
  let opened: Database | undefined;
  ledger = createRecordingLedger(async (name) => {
    const database = await openDatabase(name);
    const transaction: Database['transaction'] = async (work) => {
      if (damaged.has(database)) throw new Error('database disk image is malformed');
      return database.transaction(work);
    };
    opened = database;
    return { ...database, transaction };
  });
  app = createRecordingPersistence(ledger, [1, 1]);
  start('rec-damaged');
  await walk(60);
  damaged.add(opened!);
  await walk(25);
  expect(damaged).not.toContain(opened);
  expect((await ledger.loadLatestRecordingLedger('42'))?.points).toEqual(locationStore.points);
  const before = shown();
  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(shown()).toEqual(before);
});

it('says once that nothing is kept, and again when it happens anew', async () => {
  const tell = vi.fn();
  app.subscribeStorageFailure(tell);
  start();
  await walk(20);
  const refuse = () => {
    vi.spyOn(files, 'write').mockImplementation(fails);
    vi.spyOn(ledger, 'persistRecordingLedgerSnapshot').mockImplementation(fails);
  };
  refuse();
  await walk(45);
  expect(tell).toHaveBeenCalledTimes(1);
  vi.restoreAllMocks();
  await walk(15);
  refuse();
  await walk(15);
  expect(tell).toHaveBeenCalledTimes(2);
});

it('does not bring back a walk whose copies could not be deleted', async () => {
  start();
  await walk(30);
  vi.spyOn(files, 'remove').mockImplementation(fails);
  vi.spyOn(ledger, 'clearRecordingLedger').mockImplementation(fails);
  await expect(app.clearRecordingCheckpoint()).rejects.toThrow('no answer');
  vi.restoreAllMocks();

  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('none');
  expect(await copiesOnDisk()).toEqual([]);
  expect(await ledger.loadLatestRecordingLedger('42')).toBeNull();
});

it('keeps the order of a clear and the writes around it', async () => {
  start('rec-saved');
  await walk(30);
  const early = app.flushRecordingCheckpoint();
  const cleared = app.clearRecordingCheckpoint();
  // The saved walk is still in memory, but writing it now must not bring it back.
  const late = app.flushRecordingCheckpoint();
  app.scheduleRecordingCheckpoint(true);
  await Promise.all([early, cleared, late]);
  expect(await copiesOnDisk()).toEqual([]);

  start('rec-next');
  await walk(5);
  restart();
  expect(await app.hydrateRecordingCheckpoint()).toBe('live');
  expect(locationStore.recoverySessionId).toBe('rec-next');
});

it('writes what was there at the call, however soon the account signs out', async () => {
  start();
  await walk(30);
  const before = shown();
  const written = app.flushRecordingCheckpoint();
  resetAccountScopedStore();
  await ledger.loadLatestRecordingLedger('42');

  restart();
  expect(await app.hydrateRecordingCheckpoint('7')).toBe('none');
  expect(await app.hydrateRecordingCheckpoint('42')).toBe('live');
  expect(shown()).toEqual(before);
  await written;
});

it('writes at most every ten seconds unless asked to, and once for all that asked meanwhile', async () => {
  start();
  await app.flushRecordingCheckpoint();
  const writes = vi.spyOn(ledger, 'persistRecordingLedgerSnapshot');
  const ask = async (atMs: number, ...requests: boolean[]) => {
    vi.setSystemTime(START + atMs);
    writes.mockClear();
    for (const force of requests) app.scheduleRecordingCheckpoint(force);
    for (let turn = 0; turn < 3; turn++) await settled();
    return writes.mock.calls.length;
  };
  expect(await ask(9_999, false)).toBe(0);
  expect(await ask(10_000, false, false, true, true)).toBe(2);
  // A clock set back must not silence the writer.
  expect(await ask(-3_600_000, false)).toBe(1);
});

it('takes no copy that is too old or of another account, and one from the future when there is no other', async () => {
  const state = { startWallMs: START, isRecording: true, points: [] };
  const file = (name: string, copy: object) =>
    files.write(`${files.documents}${name}.json`, JSON.stringify(copy));
  const recover = async (copy: object) => {
    vi.setSystemTime(START);
    restart();
    await file('active-recording-42', { version: 2, ownerUserId: '42', savedAt: START, state, ...copy });
    const status = await app.hydrateRecordingCheckpoint('42');
    if (status === 'live') await app.clearRecordingCheckpoint();
    return status;
  };
  const THREE_DAYS_MS = 259_200_000;
  expect(await recover({ savedAt: START - THREE_DAYS_MS })).toBe('live');
  expect(await recover({ savedAt: START - THREE_DAYS_MS - 1 })).toBe('none');
  expect(await recover({ savedAt: START + 1 })).toBe('live');
  // The phone's clock was five days slow, the satellites' was not.
  const points = [{ lat: 54, lng: -3, ele: null, time: START - 1000 }];
  expect(await recover({ savedAt: START - 5 * 86_400_000, state: { ...state, points } })).toBe('live');
  expect(await recover({ ownerUserId: '7' })).toBe('none');

  await file('active-recording', { version: 1, savedAt: START, state });
  restart();
  expect(await app.startRecordingRecovery()).toBe('live');
  expect(locationStore.ownerUserId).toBe('42');
  await settled();
  expect(await copiesOnDisk()).toEqual(['active-recording-42.json']);
});

it('keeps the newest hundred debug events and no token', async () => {
  start();
  await walk(2);
  for (let count = 0; count < 120; count++) appendRecordingDebugEvent('event', `Event ${count}`);
  locationStore.diagnosticToken = 'secret';
  await app.flushRecordingCheckpoint();
  const text = await files.read(recordingFilesForOwner('42').checkpoint);
  const { version, ownerUserId, savedAt, state } = JSON.parse(text);
  expect([version, ownerUserId, savedAt]).toEqual([2, '42', Date.now()]);
  expect(state.points).toEqual(locationStore.points);
  expect(state.debugEvents).toEqual(locationStore.debugEvents.slice(-100));
  expect(text).not.toContain('secret');
});

describe('a walk that nobody has come back to', () => {
  const DAY_MS = 86_400_000;

  it.each([
    ['stopped', 'both copies'],
    ['stopped', 'the ledger'],
    ['stopped', 'the file'],
    ['running', 'both copies'],
    ['running', 'the ledger'],
    ['running', 'the file'],
  ])('waits for a month to be saved, left %s, in %s', async (left, kept) => {
    start();
    await walk(40);
    if (left === 'stopped') {
      locationStore.stoppedElapsedSecs = 40;
      setRecordingSessionActive(false);
    }
    await app.flushRecordingCheckpoint();
    const { points } = shown();
    if (kept === 'the ledger') await files.remove(recordingFilesForOwner('42').checkpoint);
    if (kept === 'the file') await ledger.clearRecordingLedger('42', 'rec-a');

    // Meanwhile, another user has the phone. Restoring their walk deletes what has expired.
    vi.setSystemTime(START + 10 * DAY_MS);
    start('rec-b', '7');
    await app.flushRecordingCheckpoint();
    restart();
    expect(await app.hydrateRecordingCheckpoint('7')).toBe('live');
    await app.flushRecordingCheckpoint();

    vi.setSystemTime(START + 30 * DAY_MS);
    restart();
    expect(await app.hydrateRecordingCheckpoint('42')).toBe('stopped');
    expect(shown()).toMatchObject({ points, stoppedElapsedSecs: 40, isRecording: false });
  });

  it('goes on for three days after its last point, and no longer', async () => {
    start();
    await walk(40);
    await app.flushRecordingCheckpoint();
    const lastMs = locationStore.points.at(-1)!.time;
    for (const [ageMs, status] of [
      [3 * DAY_MS, 'live'],
      [3 * DAY_MS + 1, 'stopped'],
    ] as const) {
      vi.setSystemTime(lastMs + ageMs);
      restart();
      expect(await app.hydrateRecordingCheckpoint('42')).toBe(status);
    }
  });
});
