import { expect, it } from 'vitest';
import { recalculateFigures } from './figures';
import { endPause } from './pauses';
import { largestTrackGapSeconds, splitObservedTrackSegments } from './quality';
import { record, startedRecording } from './testing/recorder';
import { createWalk } from './testing/walk';
import type { LiveRecordingState } from './types';

const START = Date.UTC(2026, 5, 6, 8);

const tens = (value: number) => Math.round(value / 10) * 10;

/** The figures that the user sees, rounded to what matters on a walk. */
function summary(state: LiveRecordingState) {
  // After a restart, the figures are recalculated from the points. The result must be the same.
  expect(state).toMatchObject(recalculateFigures(state.points, state));
  return {
    km: Math.round(state.distanceM / 100) / 10,
    ascentM: tens(state.elevGainM),
    descentM: tens(state.elevLossM),
    minutesPerKm: state.splits.map(({ paceSecPerKm }) => Math.round(paceSecPerKm / 60)),
    sections: splitObservedTrackSegments(state.points).length,
    rejected: state.diagnosticRejections,
  };
}

it('follows a steep descent in fog', () => {
  const walk = createWalk()
    .go({ seconds: 1000, speedMps: 1, climbM: -300, accuracyM: 18, noiseM: 4 })
    .go({ seconds: 20, speedMps: 1, climbM: -10, accuracyM: 65 })
    .go({ seconds: 1000, speedMps: 1, bearingDeg: 70, climbM: -290, accuracyM: 18, noiseM: 4 });
  const state = startedRecording(START);
  record(state, walk.fixes);
  expect(summary(state)).toEqual({
    km: 2.1,
    ascentM: 0,
    descentM: 600,
    minutesPerKm: [16, 16],
    sections: 1,
    rejected: { accuracy: 20, 'minimum-movement': 505 },
  });
});

it('leaves a pause in a hut out of time and track', () => {
  const state = startedRecording(START);
  const walk = createWalk().go({ seconds: 1600, speedMps: 1.3, climbM: 200 });
  record(state, walk.fixes.splice(0));
  const { distanceM, debugEvents } = state;

  state.pauseStartMs = START + 1_600_001;
  record(state, walk.go({ seconds: 1500, speedMps: 0.1, accuracyM: 30 }).fixes.splice(0));
  expect(state).toMatchObject({ distanceM, debugEvents });

  Object.assign(state, endPause(state, START + 3_100_001));
  record(state, walk.go({ seconds: 1600, speedMps: 1.3, bearingDeg: 180, climbM: -200 }).fixes);
  expect(summary(state)).toEqual({
    km: 4.2,
    ascentM: 200,
    descentM: 200,
    minutesPerKm: [13, 13, 13, 13],
    sections: 2,
    rejected: { 'minimum-movement': 39 },
  });
});

it('bridges a short tunnel and leaves a long one open', () => {
  const walk = createWalk()
    .go({ seconds: 600, speedMps: 1.5 })
    .go({ seconds: 60, speedMps: 1.5, isSilent: true })
    .go({ seconds: 600, speedMps: 1.5 })
    .go({ seconds: 400, speedMps: 1.5, climbM: 90, isSilent: true })
    .go({ seconds: 600, speedMps: 1.5 });
  const state = startedRecording(START);
  record(state, walk.fixes);
  expect(summary(state)).toEqual({
    km: 2.8,
    ascentM: 20,
    descentM: 10,
    minutesPerKm: [11, 18],
    sections: 2,
    rejected: { 'minimum-movement': 5 },
  });
});

it('counts nothing for a phone that lies still for an hour', () => {
  const state = startedRecording(START);
  record(state, createWalk().go({ seconds: 3600, speedMps: 0, noiseM: 0.5 }).fixes);
  expect(summary(state)).toEqual({
    km: 0,
    ascentM: 0,
    descentM: 0,
    minutesPerKm: [],
    sections: 1,
    rejected: { 'minimum-movement': 3569 },
  });
});

it('leaves out a car that is faster than a walker can be', () => {
  const state = startedRecording(START);
  const walk = createWalk().go({ seconds: 600 });
  record(state, walk.fixes.splice(0));
  const { length } = state.points;
  record(state, walk.go({ seconds: 600, speedMps: 20 }).fixes.splice(0));
  expect(state.points).toHaveLength(length);

  record(state, walk.go({ seconds: 300 }).fixes);
  expect(state.points[length]).toMatchObject({ segmentBreak: true });
  expect(summary(state)).toMatchObject({ km: 1.1, sections: 2 });
});

it.each([1, 2, 3])('gives a day on the hill its length and climb within 3 per cent (day %i)', (seed) => {
  const walk = createWalk({ seed });
  const path = (minutes: number, climbM: number, phone = {}) => {
    for (let bend = 0; bend < minutes; bend++) {
      const bearingDeg = 50 * Math.sin(bend) + 90 * Math.floor(bend / 60);
      walk.go({ seconds: 60, speedMps: 1.2, bearingDeg, climbM: climbM / minutes, ...phone });
    }
  };
  const rest = (minutes: number) => walk.go({ seconds: minutes * 60, speedMps: 0 });
  path(60, 150);
  // A gorge, with a short tunnel at its end.
  path(15, 120, { accuracyM: 12 });
  path(1, 0, { isSilent: true });
  path(80, 600);
  rest(15);
  path(40, -90);
  path(40, 180);
  rest(30);
  path(110, -860);
  path(30, -100);

  const state = startedRecording(START);
  record(state, walk.fixes, 5);
  const { lengthM, ascentM, descentM } = walk.way;
  const shares = [state.distanceM / lengthM, state.elevGainM / ascentM, state.elevLossM / descentM];
  for (const share of shares) expect(Math.abs(share - 1)).toBeLessThan(0.03);
  expect(summary(state)).toMatchObject({ sections: 1 });
});

it('counts a quick descent, up to the speed limit of the activity', () => {
  const state = startedRecording(START);
  const walk = createWalk().go({ seconds: 600, speedMps: 11, noiseM: 0 });
  record(state, walk.fixes);
  expect(state.distanceM / walk.way.lengthM).toBeGreaterThan(0.97);
});

it('records most of a walk through a gorge, where positions jump about', () => {
  const state = startedRecording(START);
  const walk = createWalk();
  for (let view = 0; view < 60; view++) {
    walk.go({ seconds: 35 }).go({ seconds: 12, speedMps: 0 });
    for (const { coords } of walk.fixes.slice(-12)) coords.latitude += 0.003;
  }
  record(state, walk.fixes);
  expect(state.distanceM / walk.way.lengthM).toBeGreaterThan(0.75);
});

it('counts on after 90 seconds with a wrong time, even if they complete a kilometre', () => {
  const state = startedRecording(START);
  const { fixes } = createWalk().go({ seconds: 1600, noiseM: 0 });
  for (const fix of fixes.slice(765, 855)) fix.timestamp += 3_600_000;
  record(state, fixes);
  expect(summary(state)).toMatchObject({ km: 2.1, minutesPerKm: [14, 12], sections: 1 });
  expect(largestTrackGapSeconds(state.points)).toBeLessThan(95);
});

it.each([
  ['soon after the start', { 30: -60 }],
  ['by less than the walk has lasted', { 900: -10 }],
  ['twice, and then put right', { 600: -60, 900: -60, 1200: 120 }],
])('records on when the phone’s clock is set back and the positions follow it: %s', (_, changes) => {
  const state = startedRecording(START);
  const { fixes } = createWalk().go({ seconds: 1600, noiseM: 0 });
  for (const [second, minutes] of Object.entries(changes)) {
    for (const fix of fixes.slice(Number(second))) fix.timestamp += minutes * 60_000;
  }
  record(state, fixes);
  expect(summary(state)).toMatchObject({ km: 2.1, sections: 1 });
  const steps = state.points.slice(1).map(({ time }, index) => time - state.points[index]!.time);
  expect(Math.min(...steps)).toBeGreaterThan(0);
  expect(Math.max(...steps)).toBeLessThan(5000);
});

it('rejects a stray position, but not the good one after it', () => {
  const state = startedRecording(START);
  const { fixes } = createWalk().go({ seconds: 60, noiseM: 0 });
  fixes[30]!.coords.latitude += 0.0004;
  record(state, fixes);
  expect(state.diagnosticRejections.speed).toBe(1);
});
