import type { Feature, FeatureCollection, LineString, MultiLineString, Point, Position } from 'geojson';
import type { LngLat } from '@/lib/geo';
import {
  type AutoRouteAlternative,
  autoRouteDrawOrder,
  autoRouteLaneOffset,
  buildAutoRouteStartMarkers,
} from './generation';
import type { DisplayedRoute } from './plannerState';
import { routeGeometryForDisplay } from './routePayload';
import { evenlySample } from './routePositions';

type DrawnLine = Feature<LineString | MultiLineString>;

/** More points make no visible difference, but slow down every movement of the map. */
const MAX_DRAWN_POINTS = 2000;

/** If a line ends this close to its start, it's a loop. Its two round ends would overlap and show as a blot. */
const SAME_PLACE_DEG = 0.00002;

const rounded = ([lng, lat]: LngLat): LngLat => [Math.round(lng * 1e6) / 1e6, Math.round(lat * 1e6) / 1e6];

const isSamePlace = (a: LngLat, b: LngLat) =>
  Math.abs(a[0] - b[0]) < SAME_PLACE_DEG && Math.abs(a[1] - b[1]) < SAME_PLACE_DEG;

/** Shortens the end of a loop slightly. Dropping its last point instead could remove a whole side of the loop. */
function stopShort(line: LngLat[]): LngLat[] {
  const [before, end] = line.slice(-2) as [LngLat, LngLat];
  const [x, y] = [before[0] - end[0], before[1] - end[1]];
  const step = (2 * SAME_PLACE_DEG) / Math.hypot(x, y);
  const rest = line.slice(0, -1);
  return step < 1 ? [...rest, rounded([end[0] + x * step, end[1] + y * step])] : rest;
}

/** Prepares a line for the map, with fewer points, rounded coordinates and a small gap where a loop closes. */
export function simplifyLineForMap(line: LngLat[], max = MAX_DRAWN_POINTS): LngLat[] {
  const drawn = evenlySample(line, max).map(rounded);
  const isLoop = drawn.length >= 3 && isSamePlace(drawn[0]!, drawn.at(-1)!);
  return isLoop ? stopShort(drawn) : drawn;
}

const collect = <Drawn extends Feature>(features: Drawn[]) => ({
  type: 'FeatureCollection' as const,
  features,
});

/** The geometry of a line for the map. A track that was recorded with gaps consists of its sections. */
export function mapGeometry(line: LngLat[], sections: LngLat[][], max = MAX_DRAWN_POINTS) {
  // The map can't draw a section with a single point.
  const drawable = sections.filter((section) => section.length >= 2);
  const parts = drawable.length > 0 ? drawable : [line];
  const total = parts.reduce((sum, { length }) => sum + length, 0);
  const shareOf = (part: LngLat[]) => Math.max(2, Math.floor((max * part.length) / total));
  const drawn = parts.map((part) => simplifyLineForMap(part, shareOf(part)));
  return routeGeometryForDisplay(drawn[0]!, drawn);
}

/** The planned line for the map, including the gaps in a recorded track. Empty without a route. */
export function plannedRouteLineFeatures({
  line,
  recordedSegments,
}: Pick<DisplayedRoute, 'line' | 'recordedSegments'>): FeatureCollection<LineString | MultiLineString> {
  if (line.length < 2) return collect([]);
  const drawn: DrawnLine = {
    type: 'Feature',
    properties: {},
    geometry: mapGeometry(line, recordedSegments),
  };
  return collect([drawn]);
}

/** The straight legs, which are drawn over the line in a different colour. */
export const directRouteLegFeatures = ({ directLines }: Pick<DisplayedRoute, 'directLines'>) =>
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

/** Each suggested route's number, halfway along it. */
export const autoRouteNumberFeatures = (alternatives: AutoRouteAlternative[], selectedId: string | null) =>
  collect(
    alternatives.map(({ id, colour, geometry: { coordinates } }, i) =>
      pointFeature(id, coordinates[Math.floor(coordinates.length / 2)]!, {
        routeId: id,
        colour,
        selected: id === selectedId,
        number: i + 1,
        drawOrder: autoRouteDrawOrder(i, alternatives.length),
      }),
    ),
  );

export const autoRouteStartFeatures = (alternatives: AutoRouteAlternative[]) =>
  collect(
    buildAutoRouteStartMarkers(alternatives).map(({ id, coordinates, label, colour, drawOrder }) =>
      pointFeature(id, coordinates, { label, colour, drawOrder }),
    ),
  );

/** The suggested routes in drawing order, bottom first, each with its sideways offset. */
export const autoRouteLanes = (alternatives: AutoRouteAlternative[]) =>
  alternatives
    .map((route, i) => ({
      route,
      routeNumber: i + 1,
      laneOffset: autoRouteLaneOffset(i, alternatives.length),
    }))
    .reverse();
