import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createWalk } from '@/lib/recording/testing/walk';
import { setAppState } from '@/platform/appState.node';
import { fakeDisplay } from '@/platform/keepAwake.node';
import { deliverFixes, fakeLocation, location } from '@/platform/location.node';
import type { LocationPermission } from '@/platform/location.types';
import { locationSession as session } from './locationSession';
import { locationStore, resetStore, setRecordingSessionActive } from './locationStore';
import { LOCATION_TASK_NAME } from './locationTask';

const HIKING = { label: 'Hiking', color: '#10b981' };
const refused: LocationPermission = { granted: false, canAskAgain: false };
const given = fakeLocation.backgroundPermission;

let route: ReturnType<typeof createWalk>;
/** The calls that the phone has received. */
let asked: string[];

/** Lets time pass while the user walks on. The phone delivers each position unless it is silent. */
async function pass(seconds: number, { isSilent = false, accuracyM = 5 } = {}) {
  for (let second = 0; second < seconds; second++) {
    await vi.advanceTimersByTimeAsync(1000);
    route.go({ seconds: 1, accuracyM });
    if (!isSilent) deliverFixes(route.fixes.at(-1)!);
    session.checkSources();
  }
}

/** The phone keeps the task running, but delivers nothing to it. */
function silenceTask() {
  fakeLocation.tasks.set(LOCATION_TASK_NAME, async () => {});
}
const handler = fakeLocation.tasks.get(LOCATION_TASK_NAME)!;

const breaks = () => locationStore.points.filter((point) => point.segmentBreak).length;
const events = (event: string) => locationStore.debugEvents.filter((entry) => entry.event === event);

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 5, 6, 8) });
  fakeLocation.tasks.set(LOCATION_TASK_NAME, handler);
  fakeLocation.backgroundPermission = given;
  Object.assign(fakeLocation, { stuck: false, refuses: false, servicesEnabled: true });
  resetStore();
  locationStore.startWallMs = Date.now();
  setRecordingSessionActive(true);
  route = createWalk({ startMs: Date.now() });
  asked = [];
  const asking =
    <Arguments extends unknown[], Result>(what: string, work: (...given: Arguments) => Result) =>
    (...given: Arguments) => {
      asked.push(what);
      return work(...given);
    };
  const { updates, watch } = location;
  const { start, stop } = updates;
  vi.spyOn(updates, 'start').mockImplementation(asking('start', start));
  vi.spyOn(updates, 'stop').mockImplementation(asking('stop', stop));
  vi.spyOn(location, 'watch').mockImplementation(async (listener) =>
    asking('end watch', await asking('watch', watch)(listener)),
  );
});

afterEach(async () => {
  fakeLocation.stuck = false;
  setAppState('active');
  await session.stopLocationRuntime();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('records with the screen off when it may, and ends all at the end', async () => {
  expect(await session.begin(HIKING)).toEqual({
    backgroundTaskStarted: true,
    backgroundPermissionGranted: true,
  });
  await pass(60);
  expect(fakeLocation.watchers.size).toBe(0);
  expect(session.status()).toEqual({ gpsLost: false, bgFallback: false });
  expect(fakeDisplay.isKeptOn).toBe(true);
  expect(await session.stopLocationRuntime()).toBe(true);
  expect({ started: fakeLocation.started.size, isKeptOn: fakeDisplay.isKeptOn }).toEqual({
    started: 0,
    isKeptOn: false,
  });
});

it('leaves a walk alone that the user records with the screen open', async () => {
  fakeLocation.backgroundPermission = refused;
  expect(await session.begin(HIKING)).toMatchObject({ backgroundTaskStarted: false });
  await pass(600);
  expect(asked).toEqual(['watch']);
  expect(breaks()).toBe(0);
  expect(session.status()).toEqual({ gpsLost: false, bgFallback: true });
  // The whole distance is there, so no fix was lost.
  expect(locationStore.distanceM).toBeGreaterThan(700);
});

it('tells that GPS is lost when its positions are too vague for the track', async () => {
  await session.begin(HIKING);
  await pass(20);
  const inGorge = (seconds: number) => pass(seconds, { accuracyM: 70 });
  await inGorge(59);
  expect(session.status().gpsLost).toBe(false);
  await inGorge(2);
  expect(session.status().gpsLost).toBe(true);
  expect(asked).toEqual(['start']);
  await pass(1);
  expect(session.status().gpsLost).toBe(false);
});

it('wakes a silent task ever more seldom, and takes the fixes from a watch meanwhile', async () => {
  await session.begin(HIKING);
  await pass(20);
  silenceTask();
  const restartsAfter = async (seconds: number) => {
    await pass(seconds);
    return asked.filter((step) => step === 'start').length - 1;
  };
  expect(await restartsAfter(14)).toBe(0);
  expect(session.status().gpsLost).toBe(false);
  expect(await restartsAfter(6)).toBe(0);
  expect(session.status().gpsLost).toBe(true);
  expect(await restartsAfter(15)).toBe(1);
  expect(fakeLocation.watchers.size).toBe(0);
  expect(await restartsAfter(62)).toBe(2);
  expect(session.status()).toEqual({ gpsLost: false, bgFallback: true });
  const before = breaks();
  expect(await restartsAfter(400)).toBe(4);
  // The watch keeps running during the restarts, so nothing is missing from the track.
  expect(breaks()).toBe(before);

  fakeLocation.tasks.set(LOCATION_TASK_NAME, handler);
  await pass(2);
  expect(fakeLocation.watchers.size).toBe(0);
  expect(session.status().bgFallback).toBe(false);
});

it('marks what was missed while no source was heard', async () => {
  await session.begin(HIKING);
  await pass(20);
  await pass(40, { isSilent: true });
  await pass(5);
  expect(breaks()).toBe(1);
});

it('keeps the display on again in the window that the app returns with', async () => {
  await session.begin(HIKING);
  setAppState('background');
  fakeDisplay.isKeptOn = false;
  setAppState('active');
  expect(fakeDisplay.isKeptOn).toBe(true);
});

it('leaves a silent task running while the app is away, and restarts it on return', async () => {
  await session.begin(HIKING);
  await pass(5);
  setAppState('background');
  await pass(200, { isSilent: true });
  expect(asked).toEqual(['start']);
  setAppState('active');
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual(['start', 'start']);
});

it('asks for nothing after a rest, or a tunnel with the display on', async () => {
  await session.begin(HIKING);
  await pass(5);
  setAppState('background');
  await vi.advanceTimersByTimeAsync(600_000);
  route = createWalk({ startMs: Date.now() });
  await pass(5);
  expect(locationStore.points.at(-1)!.time).toBeGreaterThan(Date.now() - 5000);
  setAppState('active');
  await pass(200, { isSilent: true });
  await pass(5);
  expect(session.status().bgFallback).toBe(false);
});

it.each(['task', 'watch'])(
  'leaves a %s alone that still looks for its satellites on return',
  async (source) => {
    if (source === 'watch') fakeLocation.backgroundPermission = refused;
    await session.begin(HIKING);
    await pass(10, { isSilent: true });
    setAppState('background');
    setAppState('active');
    await vi.advanceTimersByTimeAsync(1000);
    expect(asked).toEqual([source === 'watch' ? 'watch' : 'start']);
  },
);

it('takes over a walk from before a restart, and bridges the time until the phone reconnects', async () => {
  fakeLocation.started.add(LOCATION_TASK_NAME);
  void session.attachLiveSession(HIKING);
  void session.attachLiveSession(HIKING);
  await vi.advanceTimersByTimeAsync(2000);
  expect(asked).toEqual(['start', 'watch']);
  expect(session.status().bgFallback).toBe(false);
  expect(fakeDisplay.isKeptOn).toBe(true);
  await pass(2);
  expect(fakeLocation.watchers.size).toBe(0);
});

it('asks for the display when the phone never reconnects after a restart', async () => {
  fakeLocation.started.add(LOCATION_TASK_NAME);
  silenceTask();
  void session.attachLiveSession(HIKING);
  await pass(30);
  expect(session.status()).toEqual({ gpsLost: false, bgFallback: false });
  await pass(120);
  expect(session.status()).toEqual({ gpsLost: false, bgFallback: true });
});

it('hears that GPS is lost, and wakes it, also after the phone’s clock was set back', async () => {
  await session.begin(HIKING);
  await pass(20);
  vi.setSystemTime(Date.now() - 3_600_000);
  await pass(20);
  await pass(70, { isSilent: true });
  expect(session.status().gpsLost).toBe(true);
  expect(asked).toEqual(['start', 'start']);
});

it('takes over a walk with a watch where no task may run', async () => {
  fakeLocation.backgroundPermission = refused;
  await session.attachLiveSession(HIKING);
  expect(fakeLocation.watchers.size).toBe(1);
  expect(session.status().bgFallback).toBe(true);
});

it('repairs with a new watch, and says when there is no source', async () => {
  fakeLocation.backgroundPermission = refused;
  await session.begin(HIKING);
  expect(await session.repair()).toBe(true);
  expect(asked).toEqual(['watch', 'end watch', 'watch']);

  vi.spyOn(location, 'watch').mockImplementation(async () => {
    throw new Error('Location is off.');
  });
  expect(await session.repair()).toBe(false);
  expect(fakeLocation.watchers.size).toBe(0);
  await expect(session.begin(HIKING)).rejects.toThrow('Location is off.');
});

it('says when the phone keeps the task going', async () => {
  await session.begin(HIKING);
  fakeLocation.stuck = true;
  const ended = session.stopLocationRuntime();
  await vi.advanceTimersByTimeAsync(1000);
  expect(await ended).toBe(false);
  expect(events('recording-recovery')).toEqual([]);
});

it('ends a watch that the phone starts only after the recording has ended', async () => {
  fakeLocation.backgroundPermission = refused;
  const begun = session.begin(HIKING);
  const ended = session.stopLocationRuntime();
  await Promise.all([begun, ended]);
  expect(asked).toEqual(['watch', 'end watch']);
  expect(fakeLocation.watchers.size).toBe(0);
});
