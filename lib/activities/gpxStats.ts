import { isObject, readAmount, readFigure, readNumber } from '@/lib/api/read';
import { listOf, type Read, recordReader, text } from '@/lib/api/record';
import { normaliseRoutePayload, readInnerRoute } from './activityDetail';
import { readFells, readWaypoints } from './activityPlaces';

const MAX_SPLITS = 1000;
const MAX_POINTS = 10_000;

const readSplit = recordReader(
  {
    km: readAmount,
    paceSeconds: (value) => readAmount(value) || null,
    /** The time since the start, as the service formats it. */
    elapsed: text(100, ''),
    elevGain: readAmount,
    elevLoss: readAmount,
    avgHr: readAmount,
  },
  'paceSeconds',
);

export type ActivitySplit = Read<typeof readSplit>;

function readDistance(value: unknown): number | null {
  const distance = readFigure(value) ?? -1;
  return distance >= 0 ? distance : null;
}

const readPoint = recordReader({ distKm: readDistance, ele: readFigure }, 'distKm', 'ele');

export type ElevationPoint = Read<typeof readPoint>;

const readPoints = listOf(MAX_POINTS, readPoint);

const readElevation = recordReader(
  {
    points(value) {
      const points = readPoints(value);
      return points.length > 0 ? points : null;
    },
    minEle: readAmount,
    maxEle: readAmount,
    totalAscent: readAmount,
    totalDescent: readAmount,
    totalDistKm: readAmount,
  },
  'points',
);

export type ActivityElevation = Read<typeof readElevation>;

const readHeartRate = recordReader({
  avg: readAmount,
  min: readAmount,
  max: readAmount,
  /** Where the highest rate was reached. */
  maxDistKm: readAmount,
  chartPts: (value) =>
    (Array.isArray(value) ? value : [])
      .map((beats) => readNumber(beats) ?? -1)
      .filter((beats) => beats >= 0)
      .slice(0, MAX_POINTS),
});

export type ActivityHeartRate = Read<typeof readHeartRate>;

const readZones = (value: unknown): Record<string, number> | null =>
  isObject(value)
    ? Object.fromEntries(
        Object.entries(value)
          .slice(0, 20)
          .map(([name, share]) => [name, Math.min(100, readAmount(share))]),
      )
    : null;

/** What the service has computed from the track. */
export const normaliseActivityGpxStats = recordReader({
  mapPoints: normaliseRoutePayload,
  waypoints: readWaypoints,
  route: readInnerRoute,
  baggedFells: readFells,
  splits: listOf(MAX_SPLITS, readSplit),
  elevation: readElevation,
  heartRate: readHeartRate,
  /** The share of the time in each heart-rate zone, in percent. */
  hrZones: readZones,
  movingTimeSec: readAmount,
  maxSpeedKmh: readAmount,
  vam: readAmount,
  estimatedCalories: readAmount,
});

export type ActivityGpxStats = Read<typeof normaliseActivityGpxStats>;
