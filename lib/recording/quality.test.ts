import { expect, it } from 'vitest';
import { largestTrackGapSeconds, locationRecoveryDelayMs, splitObservedTrackSegments } from './quality';
import type { TrackPoint } from './types';

const point = (second: number, more: Partial<TrackPoint> = {}): TrackPoint => ({
  ...{ lat: 54, lng: -3, ele: null, time: second * 1000 },
  ...more,
});

it('waits longer after each restart that brought nothing, up to five minutes', () => {
  const seconds = [-1, 0, 1, 2, 3, 4, 40].map((attempt) => locationRecoveryDelayMs(attempt) / 1000);
  expect(seconds).toEqual([30, 30, 60, 120, 240, 300, 300]);
});

it('cuts a track where it was not observed', () => {
  const [a, c] = [point(1), point(3)];
  const [b, e] = [point(2, { segmentBreak: true }), point(200, { segmentBreak: true })];
  const track = [a, b, c, point(4, { estimated: true }), e];
  expect(splitObservedTrackSegments(track)).toEqual([[a], [b, c], [e]]);
  expect(splitObservedTrackSegments([b, c])).toEqual([[b, c]]);
  expect(largestTrackGapSeconds(track)).toBe(196);
  expect(largestTrackGapSeconds([a])).toBe(0);
});
