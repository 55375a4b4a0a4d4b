import { expect, test } from 'vitest';
import { buildDistanceAxisTicks, firstPositiveDistanceKm } from './distanceTicks';
import { drawElevation, lowestOf } from './elevationDrawing';
import { drawHeartRate } from './heartRateDrawing';
import { comingDays, weatherKind } from './weather';

test.each([
  [2.4, '0 1.2 2.4'],
  [10, '0 2 4 6 8 10'],
  [5.03, '0 1 2 3 4 5'],
  [0.5, '0 0.5'],
  [0, '0 1'],
])('%d km have marks at %s', (km, labels) => {
  expect(
    buildDistanceAxisTicks(km)
      .map(({ label }) => label)
      .join(' '),
  ).toBe(labels);
  expect(firstPositiveDistanceKm(undefined, 0, km || 1)).toBe(km || 1);
});

const profile = (heights: number[]) => ({
  points: heights.map((ele, at) => ({ distKm: at / 10, ele })),
  minEle: 0,
  maxEle: Math.max(...heights),
  totalAscent: 0,
  totalDescent: 0,
  totalDistKm: 0,
});

test('a track below the sea stays above the axis, and its low is named', () => {
  const drawing = drawElevation(profile([4, -12, 3]), 300);
  expect(lowestOf(profile([4, -12, 3]))).toBe(-12);
  expect(drawing.heights.map(({ label }) => label)).toEqual(['-12m', '-4m', '4m']);
  expect(drawing.heights[0]!.y).toBe(92);
});

test('each stretch has the colour of its gradient, one path for each colour', () => {
  const { lines } = drawElevation(profile([0, 20, 40, 40, 20]), 300);
  expect(lines.map(({ colour, path }) => [colour, path.split('M').length - 1])).toEqual([
    ['#ef4444', 2],
    ['#94a3b8', 1],
    ['#38bdf8', 1],
  ]);
  expect(drawElevation(profile([5]), 300).lines).toEqual([]);
});

test('moments without contact leave no dent in the heart rate', () => {
  const heartRate = { avg: 120, min: 100, max: 140, maxDistKm: 0, chartPts: [100, 0, 140] };
  const drawing = drawHeartRate(heartRate, 2, 250)!;
  expect(drawing.line.split('L')).toHaveLength(2);
  expect(drawing.bands.map(({ key }) => key)).toEqual(['z1', 'z2', 'z3']);
  expect(drawHeartRate({ ...heartRate, chartPts: [0, 120] }, 2, 250)).toBeNull();
  // Some devices send a curve without its highest rate.
  expect(drawHeartRate({ ...heartRate, max: 0 }, 2, 250)!.line).not.toMatch(/NaN|Infinity/);
});

test('a forecast that was kept on Monday says nothing of Monday on Wednesday', () => {
  const day = { weatherCode: 1, maxTemp: 9, minTemp: 2, precipProb: null };
  const days = ['2027-03-01', '2027-03-02', '2027-03-03', '2027-03-04', '2027-03-05'].map((date) => ({
    ...day,
    date,
  }));
  const names = (today: Date) => comingDays(days, today).map(({ name }) => name);
  expect(names(new Date(2027, 2, 1, 7))).toEqual(['Today', 'Tomorrow', 'Wed', 'Thu', 'Fri']);
  expect(names(new Date(2027, 2, 3, 23))).toEqual(['Today', 'Tomorrow', 'Fri']);
  expect(names(new Date(2027, 2, 9))).toEqual([]);
  expect([1, 2, 45, 80, 85, 95].map(weatherKind)).toEqual([
    'sun',
    'sunAndCloud',
    'cloud',
    'rain',
    'snow',
    'lightning',
  ]);
});
