import { readNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { ACTIVITY_DATA_COLOURS } from '@/lib/ui/dataColours';
import { formatCount, roundHalfUp } from '@/lib/ui/format';
import type { PlannedRouteFell } from './routeHills';

const USUAL_SAMPLES = 180;

interface ProfileSample {
  elevation: number;
  /** Index in the full profile. */
  sourceIndex: number;
}

interface ChartPoint extends ProfileSample {
  x: number;
  y: number;
}

const indexOfExtreme = (profile: number[], isBeyond: (height: number, extreme: number) => boolean) => {
  let found = 0;
  for (let i = 1; i < profile.length; i++) {
    if (isBeyond(profile[i] as number, profile[found] as number)) found = i;
  }
  return found;
};

/** Picks heights evenly along the profile. The lowest and the highest are always included. */
export function sampleElevationProfile(profile: unknown, max = USUAL_SAMPLES): ProfileSample[] {
  const heights = Array.isArray(profile) ? profile.map(readNumber) : [];
  if (!heights.every((height) => height !== undefined)) return [];
  const sampleAt = (sourceIndex: number) => ({ elevation: heights[sourceIndex] as number, sourceIndex });
  const limit = Math.min(2000, Math.max(2, Math.trunc(max || USUAL_SAMPLES)));
  if (heights.length <= limit) return heights.map((_, i) => sampleAt(i));
  const count = Math.max(2, limit - 2);
  const indexes = new Set(
    Array.from({ length: count }, (_, k) => roundHalfUp((k / (count - 1)) * (heights.length - 1))),
  );
  indexes.add(indexOfExtreme(heights, (height, lowest) => height < lowest));
  indexes.add(indexOfExtreme(heights, (height, highest) => height > highest));
  return [...indexes].sort((a, b) => a - b).map(sampleAt);
}

const { red, orange, yellow, neutral, mint, blue } = ACTIVITY_DATA_COLOURS;

export const ELEVATION_GRADE_COLOURS = {
  steepClimb: red,
  climb: orange,
  rise: yellow,
  level: neutral,
  descent: mint,
  steepDescent: blue,
} as const;

/** Each grade applies above this gradient in percent, steepest climb first. */
const GRADES = [
  [15, 'steepClimb'],
  [8, 'climb'],
  [3, 'rise'],
  [-3, 'level'],
  [-8, 'descent'],
] as const;

export const elevationGradeColour = (gradePercent: number): string =>
  ELEVATION_GRADE_COLOURS[GRADES.find(([above]) => gradePercent > above)?.[1] ?? 'steepDescent'];

interface ChartInput {
  /** Metres, evenly spaced along the route. */
  profile: number[];
  distanceM: number;
  width: number;
  height: number;
  paddingLeft?: number;
  paddingRight?: number;
  paddingTop?: number;
  paddingBottom?: number;
  /** The maximum number of heights to draw. */
  maxPoints?: number;
}

/** Everything needed to draw a profile. Null if there is nothing to draw, or no room for it. */
export function buildElevationChartModel({
  profile,
  distanceM,
  width,
  height,
  paddingLeft: plotLeft = 35,
  paddingRight = 12,
  paddingTop: plotTop = 46,
  paddingBottom = 29,
  maxPoints,
}: ChartInput) {
  const samples = sampleElevationProfile(profile, maxPoints);
  const [plotRight, plotBottom] = [width - paddingRight, height - paddingBottom];
  if (samples.length < 2 || plotRight <= plotLeft || plotBottom <= plotTop) return null;

  const heights = samples.map(({ elevation }) => elevation);
  const [minElevation, maxElevation] = [Math.min(...heights), Math.max(...heights)];
  const range = maxElevation - minElevation || 1;
  const lastIndex = profile.length - 1;
  const placeOf = (index: number, elevation: number) => ({
    x: plotLeft + (index / lastIndex) * (plotRight - plotLeft),
    y: plotBottom - ((elevation - minElevation) / range) * (plotBottom - plotTop),
  });
  const points: ChartPoint[] = samples.map((sample) => ({
    ...sample,
    ...placeOf(sample.sourceIndex, sample.elevation),
  }));
  const steps = points.map(({ x, y }) => `${x},${y}`);

  const pieces = new Map<string, string[]>();
  for (let i = 1; i < points.length; i++) {
    const [from, to] = [points[i - 1] as ChartPoint, points[i] as ChartPoint];
    const run = Math.max(1, (distanceM * (to.sourceIndex - from.sourceIndex)) / lastIndex);
    const colour = elevationGradeColour(((to.elevation - from.elevation) / run) * 100);
    const drawn = pieces.get(colour) ?? [];
    drawn.push(`M ${steps[i - 1]} L ${steps[i]}`);
    pieces.set(colour, drawn);
  }

  return {
    points,
    minElevation,
    maxElevation,
    plotLeft,
    plotRight,
    plotTop,
    plotBottom,
    linePath: `M ${steps.join(' L ')}`,
    areaPath: `M ${plotLeft},${plotBottom} L ${steps.join(' L ')} L ${plotRight},${plotBottom} Z`,
    gradePaths: Array.from(pieces, ([color, drawn]) => ({ color, path: drawn.join(' ') })),
    xTicks: [0, 1 / 3, 2 / 3, 1].map((share) => {
      const value = (Math.max(0, distanceM) / 1000) * share;
      return { value, x: plotLeft + (plotRight - plotLeft) * share, label: `${value.toFixed(1)}km` };
    }),
    yTicks: [0, 0.5, 1].map((share) => {
      const value = minElevation + range * share;
      return { value, y: plotBottom - (plotBottom - plotTop) * share, label: `${roundHalfUp(value)}m` };
    }),
    /** The position in the drawing of any height in the full profile. */
    placeAt: (index: number) => placeOf(index, profile[index] as number),
  };
}

function nearestRouteIndex({ lat, lng }: PlannedRouteFell, line: LngLat[]): number | null {
  if (lat === null || lng === null) return null;
  const squeeze = Math.cos((lat * Math.PI) / 180);
  let nearest: number | null = null;
  let least = Infinity;
  for (let i = 0; i < line.length; i++) {
    const [pointLng, pointLat] = line[i] as LngLat;
    const distance = (pointLat - lat) ** 2 + ((pointLng - lng) * squeeze) ** 2;
    if (distance >= least) continue;
    nearest = i;
    least = distance;
  }
  return nearest;
}

/** A hill with its position along the route. The members are null if that isn't known. */
export interface PlacedFell extends PlannedRouteFell {
  /** Index of the point where the route's line passes the hill. */
  resolvedRouteIndex: number | null;
  /** From 0 at the start to 1 at the end. */
  routeFraction: number | null;
  profileIndex: number | null;
}

/** The hills in the order in which the route passes them. Hills without a position come last. */
export function positionRouteFells(
  fells: PlannedRouteFell[],
  line: LngLat[],
  profileLength: number,
): PlacedFell[] {
  const last = line.length - 1;
  const placed = fells.map((fell): PlacedFell => {
    const index = fell.routeIndex === null ? nearestRouteIndex(fell, line) : roundHalfUp(fell.routeIndex);
    if (index === null || last < 1) {
      return { ...fell, resolvedRouteIndex: null, routeFraction: null, profileIndex: null };
    }
    const resolvedRouteIndex = Math.min(last, index);
    const routeFraction = resolvedRouteIndex / last;
    const profileIndex = roundHalfUp(routeFraction * Math.max(0, profileLength - 1));
    return { ...fell, resolvedRouteIndex, routeFraction, profileIndex };
  });
  return placed.sort((a, b) => (a.resolvedRouteIndex ?? Infinity) - (b.resolvedRouteIndex ?? Infinity) || 0);
}

const MARKER = { nearPx: 40, rows: 3, columnPx: 34, rowPx: 32, edgePx: 18, liftPx: 25 };

interface PeakPoint {
  pointX: number;
  pointY: number;
}

/** Places a marker above each peak without overlaps. Peaks that are close together get columns of up to three. */
export function layoutElevationPeakMarkers<Peak extends PeakPoint>(
  peaks: Peak[],
  width: number,
): (Peak & { markerX: number; markerY: number })[] {
  const groups: Peak[][] = [];
  for (const peak of [...peaks].sort((a, b) => a.pointX - b.pointX)) {
    const group = groups.at(-1);
    const before = group?.at(-1);
    if (group && before && peak.pointX - before.pointX < MARKER.nearPx) group.push(peak);
    else groups.push([peak]);
  }
  const places = new Map<Peak, { markerX: number; markerY: number }>();
  for (const group of groups) {
    const rows = Math.min(MARKER.rows, group.length);
    const spread = (Math.ceil(group.length / rows) - 1) * MARKER.columnPx;
    const mean = group.reduce((sum, { pointX }) => sum + pointX, 0) / group.length;
    const room = MARKER.edgePx + spread / 2;
    const centre = Math.max(room, Math.min(width - room, mean));
    const highest = Math.min(...group.map(({ pointY }) => pointY));
    const top = Math.max(MARKER.edgePx, highest - MARKER.liftPx - (rows - 1) * MARKER.rowPx);
    group.forEach((peak, i) => {
      places.set(peak, {
        markerX: centre - spread / 2 + Math.floor(i / rows) * MARKER.columnPx,
        markerY: top + (i % rows) * MARKER.rowPx,
      });
    });
  }
  return peaks.map((peak) => ({ ...peak, ...places.get(peak)! }));
}

/** "1,234m", or a dash for what isn't known. */
export function formatRouteElevationMetres(value: unknown): string {
  const metres = readNumber(value) ?? -1;
  return metres >= 0 ? `${formatCount(metres)}m` : '—';
}
