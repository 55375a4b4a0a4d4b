import { createStore } from 'zustand/vanilla';
import {
  type Bounds,
  boundsOf,
  expandRenderBounds,
  type LatLng,
  type LngLat,
  mapBoundsNearlyEqual,
} from '@/lib/geo';
import { getNationalPark, type NationalPark } from '@/lib/maps/nationalParks';
import type { MapHandle, MapPadding, MapRegion } from '@/platform/mapView.types';
import { mapStyle, maxZoomOf } from './mapStyle';

export const MAP_START: { center: LngLat; zoom: number } = { center: [-3.088, 54.46], zoom: 11 };
export const MAP_MIN_ZOOM = 5;
/** The camera can't leave this box. */
export const MAP_LIMITS: Bounds = [-12.5, 49.5, 2, 61.5];

const START_VIEW: Bounds = [-3.75, 54.1, -2.6, 54.9];

interface Viewport {
  bounds: Bounds;
  /** With a margin, so that hills don't come and go at the edges. */
  renderBounds: Bounds;
  zoom: number;
}

interface MapCamera {
  zoom: number;
  /** What is seen; stays the same while the map hardly moves. */
  viewport: Viewport;
  park: NationalPark | null;
  /** North isn't up, and the compass is there to say so. */
  isTurned: boolean;
}

export const mapCamera = createStore<MapCamera>(() => ({
  zoom: MAP_START.zoom,
  viewport: { bounds: START_VIEW, renderBounds: expandRenderBounds(START_VIEW), zoom: MAP_START.zoom },
  park: getNationalPark(MAP_START.center),
  isTurned: false,
}));

let map: MapHandle | null = null;
/** Room that the screen's own parts take at the top and at the foot of the map. */
let frame = { top: 0, bottom: 0 };

export function holdMap(handle: MapHandle | null) {
  map = handle;
}
export function frameMap(room: typeof frame) {
  frame = room;
}

const oneDecimal = (zoom: number) => Math.round(zoom * 10) / 10;

export function handleRegionDidChange({ zoom: exactZoom, center, bearing, bounds }: MapRegion) {
  const zoom = oneDecimal(exactZoom);
  const { viewport } = mapCamera.getState();
  const isSame = viewport.zoom === zoom && mapBoundsNearlyEqual(viewport.bounds, bounds);
  mapCamera.setState({
    zoom,
    park: getNationalPark(center),
    isTurned: Math.min(bearing, 360 - bearing) > 1,
    ...(!isSame && { viewport: { bounds, renderBounds: expandRenderBounds(bounds), zoom } }),
  });
}

/** Where the camera is going; the label beside the buttons says so at once. */
function headFor(zoom: number): number {
  mapCamera.setState({ zoom: oneDecimal(zoom) });
  return zoom;
}

export function zoomBy(step: number) {
  const { zoom } = mapCamera.getState();
  const to = Math.min(maxZoomOf(mapStyle.getState().activeStyleId), Math.max(MAP_MIN_ZOOM, zoom + step));
  map?.move({ zoom: headFor(to), durationMs: 300 });
}

export function flyTo(center: LngLat, zoom: number, durationMs: number) {
  map?.move({ center, zoom: headFor(zoom), durationMs, fly: true });
}

/** Shows all of the points between the screen's own parts; a single one gets `closest` for a zoom. */
export function fitToCoordinates(
  points: Iterable<LngLat>,
  padding: MapPadding,
  { durationMs = 700, closest = 14, fly = false } = {},
) {
  const bounds = boundsOf(points);
  if (!bounds) return;
  const [west, south, east, north] = bounds;
  if (west === east && south === north) return flyTo([west, south], closest, 500);
  const { top = 0, bottom = 0 } = padding;
  map?.fitBounds(bounds, {
    padding: { ...padding, top: frame.top + top, bottom: frame.bottom + bottom },
    durationMs,
    fly,
  });
}

/** As on paper: north is up, and the map is seen from straight above. */
export const lieFlat = () => map?.move({ bearing: 0, pitch: 0, durationMs: 300 });

/** Sheets take the lower half of the map. */
const ABOVE_SHEETS = 0.42;

/** Brings a place up from where a sheet is about to cover it. */
export const keepAboveSheets = ({ lng, lat }: LatLng) =>
  void map?.keepAbove([lng, lat], ABOVE_SHEETS).catch(() => {});

export const visibleRegion = async (): Promise<MapRegion | null> =>
  (await map?.region().catch(() => null)) ?? null;
