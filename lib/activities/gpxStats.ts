import { cutText, type JsonObject, readAmount, readFigure, readNumber, readRecords } from '@/lib/api/read';
import { type RouteLine, readInnerRoute, readRouteLine } from './activityDetail';
import { type ActivityFell, type ActivityWaypoint, readFells, readWaypoints } from './activityPlaces';
import { readerOf } from './fields';

export interface ActivitySplit {
  km: number;
  paceSeconds: number;
  /** Since the start, as the service writes it. */
  elapsed: string;
  elevGain: number;
  elevLoss: number;
  avgHr: number;
}

export interface ElevationPoint {
  distKm: number;
  ele: number;
}

export interface ActivityElevation {
  points: ElevationPoint[];
  minEle: number;
  maxEle: number;
  totalAscent: number;
  totalDescent: number;
  totalDistKm: number;
}

export interface ActivityHeartRate {
  avg: number;
  min: number;
  max: number;
  /** Where the highest was reached. */
  maxDistKm: number;
  chartPts: number[];
}

/** What the service has worked out from the track. */
export interface ActivityGpxStats {
  mapPoints: RouteLine | null;
  waypoints: ActivityWaypoint[];
  route: { waypoints: ActivityWaypoint[] } | null;
  baggedFells: ActivityFell[];
  splits: ActivitySplit[];
  elevation: ActivityElevation | null;
  heartRate: ActivityHeartRate | null;
  /** Percent of the time by zone. */
  hrZones: Record<string, number> | null;
  movingTimeSec: number;
  maxSpeedKmh: number;
  vam: number;
  estimatedCalories: number;
}

const MOST_SPLITS = 1000;
const MOST_POINTS = 10_000;

function readSplit(split: JsonObject): ActivitySplit | null {
  const paceSeconds = readAmount(split.paceSeconds);
  if (paceSeconds === 0) return null;
  return {
    km: readAmount(split.km),
    paceSeconds,
    elapsed: cutText(split.elapsed, 100) ?? '',
    elevGain: readAmount(split.elevGain),
    elevLoss: readAmount(split.elevLoss),
    avgHr: readAmount(split.avgHr),
  };
}

const readElevation = readerOf((elevation): ActivityElevation | null => {
  const points = readRecords(elevation.points, MOST_POINTS, ({ distKm, ele }) => {
    const [distance, height] = [readFigure(distKm) ?? -1, readFigure(ele)];
    return distance >= 0 && height !== null ? { distKm: distance, ele: height } : null;
  });
  if (points.length === 0) return null;
  return {
    points,
    minEle: readAmount(elevation.minEle),
    maxEle: readAmount(elevation.maxEle),
    totalAscent: readAmount(elevation.totalAscent),
    totalDescent: readAmount(elevation.totalDescent),
    totalDistKm: readAmount(elevation.totalDistKm),
  };
});

const readHeartRate = readerOf(
  (heartRate): ActivityHeartRate => ({
    avg: readAmount(heartRate.avg),
    min: readAmount(heartRate.min),
    max: readAmount(heartRate.max),
    maxDistKm: readAmount(heartRate.maxDistKm),
    chartPts: (Array.isArray(heartRate.chartPts) ? heartRate.chartPts : [])
      .map((beats) => readNumber(beats) ?? -1)
      .filter((beats) => beats >= 0)
      .slice(0, MOST_POINTS),
  }),
);

const readZones = readerOf((zones) =>
  Object.fromEntries(
    Object.entries(zones)
      .slice(0, 20)
      .map(([name, share]) => [name, Math.min(100, readAmount(share))]),
  ),
);

export const normaliseActivityGpxStats = readerOf(
  (raw): ActivityGpxStats => ({
    mapPoints: readRouteLine(raw.mapPoints),
    waypoints: readWaypoints(raw.waypoints),
    route: readInnerRoute(raw.route),
    baggedFells: readFells(raw.baggedFells),
    splits: readRecords(raw.splits, MOST_SPLITS, readSplit),
    elevation: readElevation(raw.elevation),
    heartRate: readHeartRate(raw.heartRate),
    hrZones: readZones(raw.hrZones),
    movingTimeSec: readAmount(raw.movingTimeSec),
    maxSpeedKmh: readAmount(raw.maxSpeedKmh),
    vam: readAmount(raw.vam),
    estimatedCalories: readAmount(raw.estimatedCalories),
  }),
);
