import type { LngLat } from '@/lib/geo';
import {
  fellsGeoJson,
  placeGeoJson,
  plannedLineGeoJson,
  summitsGeoJson,
  trackGeoJson,
  waypointsGeoJson,
} from '@/lib/recording/liveMap';
import type { LiveFell, TrackPoint } from '@/lib/recording/types';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import { MapSource } from '@/platform/mapView';
import {
  estimatedTrackLayers,
  FELL_LAYERS,
  HEADING_LAYERS,
  observedTrackLayers,
  PLANNED_LINE_LAYERS,
  positionLayers,
  SUMMIT_LAYERS,
  WAYPOINT_LAYERS,
} from './liveMapLayers';

/** The layers from bottom to top. The order stays the same whichever loads first, and in every map style. */
export const LIVE_MAP_ORDER = [
  'recording-fells',
  'recording-summited-fells',
  'recording-planned-route',
  'recording-planned-waypoints',
  'track-est-settled',
  'track-real-settled',
  'track-est-newest',
  'track-real-newest',
  'dot',
  'heading-arrow',
];

export function FellSource({ fells }: { fells: readonly LiveFell[] }) {
  return (
    fells.length > 0 && <MapSource id="recording-fells" data={fellsGeoJson(fells)} layers={FELL_LAYERS} />
  );
}

export function SummitSource({ fells }: { fells: readonly LiveFell[] }) {
  if (fells.length === 0) return null;
  return <MapSource id="recording-summited-fells" data={summitsGeoJson(fells)} layers={SUMMIT_LAYERS} />;
}

export function PlannedRouteSources({ route }: { route: PlannedRoute | null }) {
  const line = plannedLineGeoJson(route);
  const waypoints = waypointsGeoJson(route);
  return (
    <>
      {line.features.length > 0 && (
        <MapSource id="recording-planned-route" data={line} layers={PLANNED_LINE_LAYERS} />
      )}
      {waypoints.features.length > 0 && (
        <MapSource id="recording-planned-waypoints" data={waypoints} layers={WAYPOINT_LAYERS} />
      )}
    </>
  );
}

interface TrackProps {
  points: readonly TrackPoint[];
  pointCount: number;
  color: string;
}

const PIECE = 500;

/** There is a new point every second. To save work, the map gets only the newest part of the track again. */
export function TrackSources({ points, pointCount, color }: TrackProps) {
  const settled = pointCount - (pointCount % PIECE);
  return (
    <>
      <TrackPiece name="settled" points={points} from={0} to={settled + 1} color={color} />
      <TrackPiece name="newest" points={points} from={settled} to={pointCount} color={color} />
    </>
  );
}

interface PieceProps {
  name: string;
  points: readonly TrackPoint[];
  from: number;
  to: number;
  color: string;
}

function TrackPiece({ name, points, from, to, color }: PieceProps) {
  const { observed, estimated } = trackGeoJson(points.slice(from, to));
  const [estimatedId, observedId] = [`track-est-${name}`, `track-real-${name}`];
  return (
    <>
      <MapSource id={estimatedId} data={estimated} layers={estimatedTrackLayers(estimatedId)} />
      <MapSource id={observedId} data={observed} layers={observedTrackLayers(observedId, color)} />
    </>
  );
}

interface PositionProps {
  position: LngLat | null;
  headingBearing: number | null;
  color: string;
}

export function PositionSources({ position, headingBearing, color }: PositionProps) {
  return (
    <>
      <MapSource id="dot" data={placeGeoJson(position)} layers={positionLayers(color)} />
      {position && headingBearing !== null && (
        <MapSource
          id="heading-arrow"
          data={placeGeoJson(position, { heading: headingBearing })}
          layers={HEADING_LAYERS}
        />
      )}
    </>
  );
}
