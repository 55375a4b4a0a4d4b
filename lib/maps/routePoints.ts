import { type Bounds, boundsContain, distanceM, isOnEarth, type LngLat } from '@/lib/geo';

const stepM = (from: LngLat, to: LngLat) =>
  distanceM({ lng: from[0], lat: from[1] }, { lng: to[0], lat: to[1] });

const stepsOf = (points: LngLat[]) => points.slice(1).map((point, i) => stepM(points[i] as LngLat, point));

const ascending = (values: number[]) => [...values].sort((a, b) => a - b);

/** The quantile of the values, interpolated between neighbours. A share of 0.5 gives the median. */
function quantile(values: number[], share: number): number {
  if (values.length === 0) return 0;
  const sorted = ascending(values);
  const position = share * (sorted.length - 1);
  const below = sorted[Math.floor(position)] as number;
  const above = sorted[Math.min(sorted.length - 1, Math.floor(position) + 1)] as number;
  return below + (above - below) * (position - Math.floor(position));
}

/** Britain and Ireland with their islands. */
const HOME: Bounds = [-12, 49, 2.5, 61.5];

/** Some sources put the latitude first. Swaps the coordinates if only that places the route in Britain or Ireland. */
function normalisePointOrder(points: LngLat[]): LngLat[] {
  const middle = [0, 1].map((at) =>
    quantile(
      points.map((point) => point[at]!),
      0.5,
    ),
  ) as LngLat;
  const swap = ([lng, lat]: LngLat): LngLat => [lat, lng];
  return boundsContain(HOME, swap(middle)) && !boundsContain(HOME, middle) ? points.map(swap) : points;
}

function dropSpikes(points: LngLat[], steps: number[], limitM: number): LngLat[] {
  return points.filter((_, i) => {
    const isEnd = i === 0 || i === points.length - 1;
    return isEnd || !((steps[i - 1] as number) > limitM && (steps[i] as number) > limitM);
  });
}

function trimOutliers(points: LngLat[]): LngLat[] {
  if (points.length < 12) return points;
  const lngs = points.map(([lng]) => lng);
  const lats = points.map(([, lat]) => lat);
  const [west, east] = [quantile(lngs, 0.02), quantile(lngs, 0.98)];
  const [south, north] = [quantile(lats, 0.02), quantile(lats, 0.98)];
  const inside = points.filter(([lng, lat]) => lng >= west && lng <= east && lat >= south && lat <= north);
  return inside.length >= Math.max(3, Math.ceil(0.85 * points.length)) ? inside : points;
}

function dropStrayEnds(points: LngLat[], limitM: number): LngLat[] {
  if (points.length <= 3) return points;
  const steps = stepsOf(points);
  const isStray = (step = 0, neighbour = 0) => step > limitM && neighbour > 0 && step / neighbour > 8;
  return points.slice(
    isStray(steps[0], steps[1]) ? 1 : 0,
    isStray(steps.at(-1), steps.at(-2)) ? -1 : undefined,
  );
}

/** Removes stray GPS fixes. With them, the actual route would be tiny in its picture. */
export function sanitizeRoutePoints(route: LngLat[]): LngLat[] {
  if (route.length < 3) return route;
  const points = normalisePointOrder(route.filter(isOnEarth));
  if (points.length < 3) return points;
  const steps = stepsOf(points);
  const sorted = ascending(steps);
  const usual = quantile(steps, 0.5);
  const long = sorted[Math.max(0, Math.floor(0.95 * steps.length) - 1)] as number;
  const calm = trimOutliers(dropSpikes(points, steps, Math.max(3000, 16 * long, 18 * usual)));
  return dropStrayEnds(calm, Math.max(8000, 20 * usual));
}

/** Returns at least two points for a picture, unless the route is empty. */
export function previewPoints(route: LngLat[]): LngLat[] {
  const clean = sanitizeRoutePoints(route).filter(isOnEarth);
  if (clean.length >= 2) return clean;
  const usable = route.filter(isOnEarth);
  if (usable.length >= 2) return usable;
  const first = usable[0] ?? route[0];
  return first ? [first, first] : [];
}
