import { expect, it } from 'vitest';
import type { LocationFix } from '@/platform/location.types';
import { newSplits } from './figures';
import { applyFix, filterFix } from './fixFilter';
import { record, startedRecording } from './testing/recorder';
import type { LiveRecordingState } from './types';

const START = Date.UTC(2026, 5, 6, 8);
const METRES_PER_DEGREE = (12_742_000 * Math.PI) / 360;

/** A fix this many seconds after the start and this many metres north of it. */
const fix = (seconds: number, northM: number, coords: Partial<LocationFix['coords']> = {}): LocationFix => ({
  timestamp: START + seconds * 1000,
  coords: { latitude: 54 + northM / METRES_PER_DEGREE, longitude: -3, accuracy: 5, ...coords },
});

function recorded(fixes: LocationFix[], more?: Partial<LiveRecordingState>) {
  const state = startedRecording(START, more);
  const last = record(state, fixes);
  return { state, last, reason: last?.heartbeat?.lastRejectedReason ?? null };
}

const way = [fix(1, 0), fix(2, 10)];

it.each([
  ['a first fix from just before the start', [fix(-5, 0)], null],
  ['a first fix from before that', [fix(-5.001, 0)], 'pre-session-fix'],
  ['an accuracy of 50 m', [fix(1, 0, { accuracy: 50 })], null],
  ['a vaguer one', [fix(1, 0, { accuracy: 50.5 })], 'accuracy'],
  ['a second fix on the spot', [fix(1, 0), fix(2, 0)], null],
  ['a third one on the spot', [fix(1, 0), fix(2, 0), fix(3, 0)], 'minimum-movement'],
  ['the time of the fix before', [...way, fix(2, 20)], 'stale-timestamp'],
  ['the time of a rejected fix', [...way, fix(3, 200), fix(3, 20)], 'stale-timestamp'],
  ['a far jump after a long gap', [...way, fix(4000, 100_050)], 'extreme-relocation'],
  ['a far place where the user stays', [...way, fix(4000, 100_050), fix(4120, 100_050)], null],
  [
    'a far place while vague fixes are near',
    [...way, fix(10, 100_050), fix(60, 10, { accuracy: 80 }), fix(200, 100_050)],
    'extreme-relocation',
  ],
  ['a jump just short of that', [...way, fix(4000, 99_990)], null],
  ['13 m/s on foot', [...way, fix(3, 23)], 'speed'],
  ['13 m/s over two minutes', [...way, fix(122, 1570)], null],
  ['no coordinates', [{ timestamp: START } as LocationFix], 'missing-location'],
  ['a latitude that is no number', [fix(1, Number.NaN)], 'invalid-coordinates'],
])('judges %s', (_, fixes, reason) => {
  expect(recorded(fixes).reason).toBe(reason);
});

it('counts the rejections that tell of the signal, by reason', () => {
  const { state } = recorded([...way, fix(2, 20), fix(3, 0, { accuracy: 80 }), fix(4, 0, { accuracy: 90 })]);
  expect(state.diagnosticRejections).toEqual({ accuracy: 2 });
  expect(state.diagnosticRejectedPoints).toBe(2);
});

it('lets a runner be as fast as a walker may not', () => {
  expect(recorded([...way, fix(3, 23)], { activeActivityTypeKey: 'running' }).reason).toBeNull();
});

it.each([
  ['120 s and 150 m', 122, 160, { isMissing: true, distanceM: 2 }],
  ['119 s', 121, 160, { isMissing: false, distanceM: 25 }],
  ['120 s but 100 m', 122, 109.9, { isMissing: false, distanceM: 18 }],
])('after a gap of %s knows whether a section is missing', (_, seconds, northM, expected) => {
  const high = { altitude: 900 };
  const { state } = recorded([...way, fix(seconds, northM, high)], { elevGainM: 7, smoothedAlt: 500 });
  const point = state.points.at(-1);
  expect({ isMissing: point?.segmentBreak ?? false, distanceM: Math.round(state.distanceM) }).toEqual(
    expected,
  );
  // A new section begins exactly at the fix and its altitude, without smoothing.
  expect(point?.lat === fix(0, northM).coords.latitude).toBe(expected.isMissing);
  expect(state.altitudeM).toBe(expected.isMissing ? 900 : 600);
  expect(state.elevGainM).toBe(7);
});

it('measures speed from the newest fix, also from one it rejected', () => {
  // 50 m in a second is no walk, so the third fix is rejected. The fourth is near it and starts a section.
  const { state, reason } = recorded([...way, fix(3, 60), fix(4, 62)]);
  expect(reason).toBeNull();
  expect(state.points.at(-1)).toMatchObject({ segmentBreak: true, lat: fix(0, 62).coords.latitude });
});

it('lets a phone at rest drift without adding points, and forgets a break that led nowhere', () => {
  const { state } = recorded([...way, fix(3, 10)]);
  state.segmentBreakPending = true;
  const { lat } = state.points.at(-1)!;
  const onTheSpot = { ...fix(4, 0), coords: { latitude: lat, longitude: -3 } };
  record(state, [onTheSpot]);
  expect(state).toMatchObject({ segmentBreakPending: false, smoothedLat: lat });
});

it('leaves no trace of a fix during a pause', () => {
  const { state, last } = recorded([fix(1, 0), fix(2, 10, { accuracy: 90 })], { pauseStartMs: START });
  expect(last).toEqual({ changes: {}, events: [] });
  expect(state).toEqual(startedRecording(START, { pauseStartMs: START }));
});

it('counts ascent once the altitude has left the noise, then all of it', () => {
  const altitudes = [100, 104, 104, 104];
  const state = startedRecording(START);
  const shown = altitudes.map((altitude, index) => {
    record(state, [fix(index + 1, index * 10, { altitude })]);
    return [state.altitudeM, state.elevGainM];
  });
  expect(shown).toEqual([
    [100, 0],
    [101, 0],
    [102, 0],
    [102, 2.3125],
  ]);
  record(state, [fix(9, 60, { altitude: 500, altitudeAccuracy: 50 })]);
  expect(state.points.at(-1)?.ele).toBeNull();
  expect(state.altitudeM).toBe(102);
});

it('splits a step over several kilometres', () => {
  const before = { km: 1, paceSecPerKm: 600, distAtSplitM: 1000, elapsedAtSplit: 600 };
  expect(newSplits(4001, { lastKm: 1, splits: [before] }, 900)).toEqual([
    { km: 2, paceSecPerKm: 300, distAtSplitM: 2000, elapsedAtSplit: 900 },
    { km: 3, paceSecPerKm: 0, distAtSplitM: 3000, elapsedAtSplit: 900 },
    { km: 4, paceSecPerKm: 0, distAtSplitM: 4000, elapsedAtSplit: 900 },
  ]);
});

it('gives no kilometre a negative time, even if the phone’s clock was set back', () => {
  const before = { km: 1, paceSecPerKm: 700, distAtSplitM: 1000, elapsedAtSplit: 700 };
  const [split] = newSplits(2001, { lastKm: 1, splits: [before] }, 100);
  expect(split).toMatchObject({ paceSecPerKm: 0, elapsedAtSplit: 700 });
});

it.each([
  ['leaves out a fix an hour ahead', null, [fix(1, 0), fix(3602, 10), fix(3, 20)], [1, 3]],
  ['leaves it out if it is the first', null, [fix(3601, 0), fix(2, 10), fix(3, 20)], [2, 3]],
  ['loses nothing when the phone’s clock is set back', 0, [fix(3600, 0), fix(3601, 10)], [3600, 3601]],
  ['leaves out a late fix if the phone is slow', null, [fix(301, 0), fix(303, 20), fix(302, 10)], [301, 303]],
  ['loses nothing when the phone delivers no position', null, [fix(301, 0), fix(302, 10), null], [301, 302]],
  ['records from the start if the phone is fast', 300_000, [fix(-299, 0), fix(-298, 10)], [-299, -298]],
])('%s', (_, clockAheadMs, fixes, seconds) => {
  const state = startedRecording(START, { clockAheadMs });
  fixes.forEach((each, second) => {
    applyFix(state, filterFix(state, each, START + second * 1000));
  });
  expect(state.points.map(({ time }) => (time - START) / 1000)).toEqual(seconds);
});
