import { elevationGradeColour } from '@/lib/routes/elevationChart';
import { evenlySample } from '@/lib/routes/routePositions';
import { roundHalfUp } from '@/lib/ui/format';
import { buildDistanceAxisTicks } from './distanceTicks';
import type { ActivityElevation, ElevationPoint } from './gpxStats';

const MARGIN = { top: 10, right: 10, bottom: 28, left: 38 };
export const ELEVATION_HEIGHT = 120;
const PLOT_HEIGHT = ELEVATION_HEIGHT - MARGIN.top - MARGIN.bottom;
const FLOOR = MARGIN.top + PLOT_HEIGHT;

// About three per pixel of the chart's width. More can't be seen, and a long walk has ten thousand.
const MAX_POINTS = 1000;

type Place = [x: number, y: number];

const write = ([x, y]: Place) => `${x.toFixed(1)},${y.toFixed(1)}`;

/** The gradient between two points of a profile, in percent. */
function gradeOf(from: ElevationPoint, to: ElevationPoint): number {
  const run = (to.distKm - from.distKm) * 1000;
  return run > 0 ? ((to.ele - from.ele) / run) * 100 : 0;
}

/** The lowest height of the track. `minEle` is never below 0, but a track can go below sea level. */
export const lowestOf = ({ minEle, points }: ActivityElevation) =>
  points.reduce((lowest, { ele }) => Math.min(lowest, ele), minEle);

/** Everything that the elevation chart draws: a smooth curve through the points, coloured by gradient. */
export function drawElevation(elevation: ActivityElevation, width: number) {
  const points = evenlySample(elevation.points, MAX_POINTS);
  const low = lowestOf(elevation);
  const high = Math.max(elevation.maxEle || 1, low + 1);
  const length = points.at(-1)!.distKm || 1;
  const x = (km: number) => MARGIN.left + (km / length) * (width - MARGIN.left - MARGIN.right);
  const y = (ele: number) => FLOOR - ((ele - low) / (high - low)) * PLOT_HEIGHT;
  const places = points.map(({ distKm, ele }): Place => [x(distKm), y(ele)]);
  const at = (index: number) => places[Math.max(0, Math.min(index, places.length - 1))] as Place;

  /** The points before and after each piece shape it, too, so that the curve has no corners. */
  const pieces = places.slice(1).map((to, i) => {
    const from = at(i);
    const [before, after] = [at(i - 1), at(i + 2)];
    const leaving: Place = [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6];
    const arriving: Place = [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6];
    return `C${write(leaving)} ${write(arriving)} ${write(to)}`;
  });
  const byColour = new Map<string, string[]>();
  pieces.forEach((piece, i) => {
    const colour = elevationGradeColour(
      gradeOf(points[i] as ElevationPoint, points[i + 1] as ElevationPoint),
    );
    const drawn = byColour.get(colour) ?? [];
    drawn.push(`M${write(at(i))}${piece}`);
    byColour.set(colour, drawn);
  });

  return {
    left: MARGIN.left,
    right: width - MARGIN.right,
    area: `M${write(at(0))}${pieces.join('')}L${write([at(Infinity)[0], FLOOR])} ${write([at(0)[0], FLOOR])}Z`,
    lines: Array.from(byColour, ([colour, drawn]) => ({ colour, path: drawn.join(' ') })),
    // On level ground the middle height equals one of the ends. The set removes the duplicate.
    heights: Array.from(new Set([low, roundHalfUp((low + high) / 2), high]), (ele) => ({
      y: y(ele),
      label: `${roundHalfUp(ele)}m`,
    })),
    // From 3 km on, whole kilometres are enough.
    distances: buildDistanceAxisTicks(length, 7).map(({ value }) => ({
      x: x(value),
      label: value.toFixed(length < 3 ? 1 : 0).replace(/\.0$/, ''),
    })),
  };
}
