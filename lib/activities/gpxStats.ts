import { isObject, readNonNegative, readNumber, readOptionalNumber } from '@/lib/api/read';
import { listOf, type Read, recordReader, text } from '@/lib/api/record';
import { normaliseRoutePayload, readInnerRoute } from './activityDetail';
import { readFells, readWaypoints } from './activityPlaces';

const MAX_SPLITS = 1000;
const MAX_POINTS = 10_000;

const readSplit = recordReader(
  {
    km: readNonNegative,
    paceSeconds: (value) => readNonNegative(value) || null,
    /** The time since the start, as the service formats it. */
    elapsed: text(100, ''),
    elevGain: readNonNegative,
    elevLoss: readNonNegative,
    avgHr: readNonNegative,
  },
  'paceSeconds',
);

export type ActivitySplit = Read<typeof readSplit>;

function readDistance(value: unknown): number | null {
  const distance = readOptionalNumber(value) ?? -1;
  return distance >= 0 ? distance : null;
}

const readPoint = recordReader({ distKm: readDistance, ele: readOptionalNumber }, 'distKm', 'ele');

export type ElevationPoint = Read<typeof readPoint>;

const readPoints = listOf(MAX_POINTS, readPoint);

const readElevation = recordReader(
  {
    points(value) {
      const points = readPoints(value);
      return points.length > 0 ? points : null;
    },
    minEle: readNonNegative,
    maxEle: readNonNegative,
    totalAscent: readNonNegative,
    totalDescent: readNonNegative,
    totalDistKm: readNonNegative,
  },
  'points',
);

export type ActivityElevation = Read<typeof readElevation>;

const readHeartRate = recordReader({
  avg: readNonNegative,
  min: readNonNegative,
  max: readNonNegative,
  /** Where the highest rate was reached. */
  maxDistKm: readNonNegative,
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
          .map(([name, share]) => [name, Math.min(100, readNonNegative(share))]),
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
  movingTimeSec: readNonNegative,
  maxSpeedKmh: readNonNegative,
  vam: readNonNegative,
  estimatedCalories: readNonNegative,
});

export type ActivityGpxStats = Read<typeof normaliseActivityGpxStats>;
