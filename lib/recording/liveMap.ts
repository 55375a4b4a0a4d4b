import type { Feature, FeatureCollection, LineString, Point } from 'geojson';
import type { LngLat } from '@/lib/geo';
import { collectFellClassTokens } from '@/lib/hills/classifications';
import { dedupePointFeatures } from '@/lib/maps/points';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import { normaliseLatLngPoint, safeLngLatLine, safeTrackPoints } from './points';
import type { LiveFell, TrackPoint } from './types';

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });

const lineOf = (coordinates: LngLat[]): Feature<LineString> => ({
  type: 'Feature',
  properties: {},
  geometry: { type: 'LineString', coordinates },
});

const pointAt = (coordinates: LngLat, properties: Feature['properties'] = {}): Feature<Point> => ({
  type: 'Feature',
  properties,
  geometry: { type: 'Point', coordinates },
});

/** A collection with one point, or an empty one if there is no place. */
export const placeGeoJson = (place: LngLat | null, properties?: Feature['properties']): FeatureCollection =>
  collection(place ? [pointAt(place, properties)] : []);

const resolveFellDisplayClassFromRecord = (fell: unknown): string => collectFellClassTokens(fell)[0] ?? '';

export function fellsGeoJson(fells: readonly LiveFell[]): FeatureCollection {
  const features = fells.map((fell) =>
    pointAt([fell.lng, fell.lat], {
      id: String(fell.id),
      name: fell.name,
      metres: fell.metres ?? 0,
      displayClass: resolveFellDisplayClassFromRecord(fell),
    }),
  );
  return collection(dedupePointFeatures(features, 4));
}

export function summitsGeoJson(fells: readonly LiveFell[]): FeatureCollection {
  const features = fells.map(({ id, lng, lat }) => pointAt([lng, lat], { id: String(id) }));
  return collection(dedupePointFeatures(features));
}

export function plannedLineGeoJson(route: PlannedRoute | null): FeatureCollection {
  const line = safeLngLatLine(route?.line);
  return collection(line.length < 2 ? [] : [lineOf(line)]);
}

export function waypointsGeoJson(route: PlannedRoute | null): FeatureCollection {
  const waypoints = (route?.waypoints ?? [])
    .map(normaliseLatLngPoint)
    .filter((waypoint) => waypoint !== null);
  const features = waypoints.map(({ lng, lat, name }, index) =>
    // On a circular route, the number keeps the end from being removed as a duplicate of the start.
    pointAt([lng, lat], { id: String(index), waylabel: `${index}: ${name || 'Waypoint'}`, name }),
  );
  return collection(dedupePointFeatures(features, 4, 'metres', 'waylabel'));
}

interface TrackLines {
  observed: FeatureCollection;
  estimated: FeatureCollection;
}

/** The track as lines. They stay open at a gap, but connect where an estimated part begins or ends. */
export function trackGeoJson(points: readonly TrackPoint[]): TrackLines {
  const runs: { isEstimated: boolean; line: LngLat[] }[] = [];
  for (const { lng, lat, estimated, segmentBreak } of safeTrackPoints(points)) {
    const isEstimated = estimated === true;
    const open = segmentBreak ? undefined : runs.at(-1);
    if (open?.isEstimated === isEstimated) open.line.push([lng, lat]);
    else if (!open) runs.push({ isEstimated, line: [[lng, lat]] });
    else runs.push({ isEstimated, line: [open.line.at(-1)!, [lng, lat]] });
  }
  const linesOf = (estimated: boolean) =>
    collection(
      runs
        .filter(({ isEstimated, line }) => isEstimated === estimated && line.length > 1)
        .map(({ line }) => lineOf(line)),
    );
  return { observed: linesOf(false), estimated: linesOf(true) };
}
