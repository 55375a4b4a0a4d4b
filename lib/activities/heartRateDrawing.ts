import { HEART_RATE_ZONES } from '@/lib/ui/dataColours';
import { buildDistanceAxisTicks } from './distanceTicks';
import type { ActivityHeartRate } from './gpxStats';

const MARGIN = { top: 12, right: 12, bottom: 28, left: 38 };
export const HEART_RATE_HEIGHT = 140;
const PLOT_HEIGHT = HEART_RATE_HEIGHT - MARGIN.top - MARGIN.bottom;
const FLOOR = MARGIN.top + PLOT_HEIGHT;
const MIN_BPM = 60;
const GRID_BPM = 20;

/** Everything that the heart-rate chart draws, or null if there are fewer than two readings. */
export function drawHeartRate(
  { avg, min, max, chartPts }: ActivityHeartRate,
  distanceKm: number,
  width: number,
) {
  const lower = Math.max(MIN_BPM, min - 10);
  // Some devices send no highest rate with their curve.
  const upper = Math.max(max + 8, lower + GRID_BPM);
  const right = width - MARGIN.right;
  const x = (km: number) => MARGIN.left + (km / distanceKm) * (right - MARGIN.left);
  const y = (bpm: number) => FLOOR - ((bpm - lower) / (upper - lower)) * PLOT_HEIGHT;
  const held = (bpm: number) => y(Math.min(upper, Math.max(lower, bpm)));
  const last = Math.max(chartPts.length - 1, 1);
  // A reading of 0 means that the sensor had no contact.
  const places = chartPts.flatMap((bpm, k) =>
    bpm > 0 ? `${x((distanceKm * k) / last).toFixed(1)},${held(bpm).toFixed(1)}` : [],
  );
  if (places.length < 2) return null;
  const [first, end] = [places[0]!.split(',')[0], places.at(-1)!.split(',')[0]];
  const firstGrid = Math.ceil(lower / GRID_BPM) * GRID_BPM;
  return {
    left: MARGIN.left,
    right,
    top: MARGIN.top,
    floor: FLOOR,
    line: `M${places.join('L')}`,
    area: `M${places.join('L')}L${end},${FLOOR}L${first},${FLOOR}Z`,
    bands: HEART_RATE_ZONES.flatMap(({ key, background, maxBpm }, k) => {
      const from = held(HEART_RATE_ZONES[k - 1]?.maxBpm ?? lower);
      const to = held(maxBpm);
      return from > to ? { key, background, y: to, height: from - to } : [];
    }),
    grid: Array.from({ length: Math.floor((upper - firstGrid) / GRID_BPM) + 1 }, (_, k) => {
      const bpm = firstGrid + k * GRID_BPM;
      return { bpm, y: y(bpm) };
    }),
    average: avg >= lower && avg <= upper ? { bpm: avg, y: y(avg) } : null,
    distances: buildDistanceAxisTicks(distanceKm).map(({ value, label }) => ({ x: x(value), label })),
  };
}
