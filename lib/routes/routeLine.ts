import type { Feature, FeatureCollection, LineString, MultiLineString, Point, Position } from 'geojson';
import type { LngLat } from '@/lib/geo';
import {
  type AutoRouteAlternative,
  autoRouteDrawOrder,
  autoRouteLaneOffset,
  buildAutoRouteStartMarkers,
} from './generation';
import type { RouteOnShow } from './plannerState';
import { routeGeometryForDisplay } from './routePayload';
import { evenlySample, routeLineDistanceMetres } from './routePositions';

type DrawnLine = Feature<LineString | MultiLineString>;

/** More points make no visible difference, and cost at every movement of the map. */
const MOST_DRAWN_POINTS = 2000;

/** An end this close to the start is the start: two round caps would show as a blot. */
const SAME_PLACE_DEG = 0.00002;

const rounded = ([lng, lat]: LngLat): LngLat => [Math.round(lng * 1e6) / 1e6, Math.round(lat * 1e6) / 1e6];

const isSamePlace = (a: LngLat, b: LngLat) =>
  Math.abs(a[0] - b[0]) < SAME_PLACE_DEG && Math.abs(a[1] - b[1]) < SAME_PLACE_DEG;

/** Takes a step off the line's end, not its whole last piece: that may be one side of the round. */
function stopShort(line: LngLat[]): LngLat[] {
  const [before, end] = line.slice(-2) as [LngLat, LngLat];
  const [x, y] = [before[0] - end[0], before[1] - end[1]];
  const step = (2 * SAME_PLACE_DEG) / Math.hypot(x, y);
  const rest = line.slice(0, -1);
  return step < 1 ? [...rest, rounded([end[0] + x * step, end[1] + y * step])] : rest;
}

/** A line as the map is given it. */
export function simplifyLineForMap(line: LngLat[], most = MOST_DRAWN_POINTS): LngLat[] {
  const drawn = evenlySample(line, most).map(rounded);
  const isLoop = drawn.length >= 3 && isSamePlace(drawn[0]!, drawn.at(-1)!);
  return isLoop ? stopShort(drawn) : drawn;
}

const collect = <Drawn extends Feature>(features: Drawn[]) => ({
  type: 'FeatureCollection' as const,
  features,
});

/** The planned line; a track with gaps keeps them. Empty without a route. */
export function plannedRouteLineFeatures({
  line,
  recordedSegments,
}: Pick<RouteOnShow, 'line' | 'recordedSegments'>): FeatureCollection<LineString | MultiLineString> {
  if (line.length < 2) return collect([]);
  const share = Math.max(2, Math.floor(MOST_DRAWN_POINTS / Math.max(1, recordedSegments.length)));
  // A section of one point is no line that a map could draw.
  const parts = recordedSegments
    .map((section) => simplifyLineForMap(section, share))
    .filter((part) => part.length >= 2);
  const drawn: DrawnLine = {
    type: 'Feature',
    properties: {},
    geometry: routeGeometryForDisplay(simplifyLineForMap(line), parts),
  };
  return collect([drawn]);
}

/** The straight legs, which are drawn over the line in a colour of their own. */
export const directRouteLegFeatures = ({ directLines }: Pick<RouteOnShow, 'directLines'>) =>
  collect(
    directLines.map(
      (line): Feature<LineString> => ({
        type: 'Feature',
        properties: { routingMode: 'direct' },
        geometry: { type: 'LineString', coordinates: simplifyLineForMap(line) },
      }),
    ),
  );

const pointFeature = (id: string, coordinates: Position, properties: object): Feature<Point> => ({
  type: 'Feature',
  id,
  properties: { ...properties },
  geometry: { type: 'Point', coordinates },
});

/** Shares of a route's points at which its number may stand, the best first. */
const NUMBER_PLACES = [1 / 2, 1 / 3, 2 / 3, 1 / 5, 4 / 5];

/** Numbers closer than this share of the ground that all routes cover would lie on each other. */
const NUMBER_GAP = 1 / 10;

/** From corner to corner, in metres. */
function extentOf(alternatives: AutoRouteAlternative[]): number {
  const points = alternatives.flatMap(({ geometry }) => evenlySample(geometry.coordinates, 50));
  const [lngs, lats] = [points.map(([lng]) => lng), points.map(([, lat]) => lat)];
  return routeLineDistanceMetres([
    [Math.min(...lngs), Math.min(...lats)],
    [Math.max(...lngs), Math.max(...lats)],
  ]);
}

/** Half-way along each route, or as near to that as the numbers of the routes before it allow. */
function numberPlaces(alternatives: AutoRouteAlternative[]): LngLat[] {
  const gap = extentOf(alternatives) * NUMBER_GAP;
  const taken: LngLat[] = [];
  for (const { coordinates } of alternatives.map(({ geometry }) => geometry)) {
    const places = NUMBER_PLACES.map((share) => {
      const place = coordinates[Math.floor(coordinates.length * share)]!;
      return { place, room: Math.min(...taken.map((other) => routeLineDistanceMetres([place, other]))) };
    });
    const widest = Math.max(...places.map(({ room }) => room));
    taken.push(places.find(({ room }) => room >= Math.min(gap, widest))!.place);
  }
  return taken;
}

export function autoRouteNumberFeatures(alternatives: AutoRouteAlternative[], selectedId: string | null) {
  const places = numberPlaces(alternatives);
  return collect(
    alternatives.map(({ id, colour }, i) =>
      pointFeature(id, places[i]!, {
        routeId: id,
        colour,
        selected: id === selectedId,
        number: i + 1,
        drawOrder: autoRouteDrawOrder(i, alternatives.length),
      }),
    ),
  );
}

export const autoRouteStartFeatures = (alternatives: AutoRouteAlternative[]) =>
  collect(
    buildAutoRouteStartMarkers(alternatives).map(({ id, coordinates, label, colour, drawOrder }) =>
      pointFeature(id, coordinates, { label, colour, drawOrder }),
    ),
  );

/** The suggested routes from the bottom up, each moved aside by its own width. */
export const autoRouteLanes = (alternatives: AutoRouteAlternative[]) =>
  alternatives
    .map((route, i) => ({
      route,
      routeNumber: i + 1,
      laneOffset: autoRouteLaneOffset(i, alternatives.length),
    }))
    .reverse();
