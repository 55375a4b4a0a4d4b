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
  /** The visible part plus a margin, so that hills don't appear and disappear at the edges. */
  renderBounds: Bounds;
  zoom: number;
}

interface MapCamera {
  zoom: number;
  /** The visible part of the map. Tiny movements don't change it. */
  viewport: Viewport;
  park: NationalPark | null;
  /** True if north isn't up. The map then shows its compass. */
  isRotated: boolean;
}

export const mapCamera = createStore<MapCamera>(() => ({
  zoom: MAP_START.zoom,
  viewport: { bounds: START_VIEW, renderBounds: expandRenderBounds(START_VIEW), zoom: MAP_START.zoom },
  park: getNationalPark(MAP_START.center),
  isRotated: false,
}));

/** The open maps, the newest last. The page of an activity can open a second one above the first. */
const maps = new Set<MapHandle>();
let map: MapHandle | undefined;
/** How many pixels are covered at the top and at the bottom of the map. */
let insets = { top: 0, bottom: 0 };

/** For the `ref` of a map. React calls the returned function when the map closes. */
export function setMapHandle(handle: MapHandle) {
  maps.add(handle);
  map = handle;
  return () => {
    maps.delete(handle);
    map = [...maps].at(-1);
  };
}

export function setMapInsets(room: typeof insets) {
  insets = room;
}

const oneDecimal = (zoom: number) => Math.round(zoom * 10) / 10;

export function handleRegionDidChange({ zoom: exactZoom, center, bearing, bounds }: MapRegion) {
  const zoom = oneDecimal(exactZoom);
  const { viewport } = mapCamera.getState();
  const isSame = viewport.zoom === zoom && mapBoundsNearlyEqual(viewport.bounds, bounds);
  mapCamera.setState({
    zoom,
    park: getNationalPark(center),
    isRotated: Math.min(bearing, 360 - bearing) > 1,
    ...(!isSame && { viewport: { bounds, renderBounds: expandRenderBounds(bounds), zoom } }),
  });
}

/** Stores the zoom to which the camera is moving, so that the zoom label shows it at once. */
function showTargetZoom(zoom: number): number {
  mapCamera.setState({ zoom: oneDecimal(zoom) });
  return zoom;
}

const ZOOM_MS = 300;
/** Where the last press on a zoom button leads. Until then, the map reports the zooms on the way. */
let zooming = { to: 0, until: 0 };

export function zoomBy(step: number) {
  const from = performance.now() < zooming.until ? zooming.to : mapCamera.getState().zoom;
  const to = Math.min(maxZoomOf(mapStyle.getState().activeStyleId), Math.max(MAP_MIN_ZOOM, from + step));
  zooming = { to, until: performance.now() + ZOOM_MS };
  map?.move({ zoom: showTargetZoom(to), durationMs: ZOOM_MS });
}

let journeys = 0;
/** How often the app has taken the map to another place. A late answer can tell from it that the map has moved on. */
export const countJourneys = () => journeys;

export function flyTo(center: LngLat, zoom: number, durationMs: number) {
  journeys += 1;
  map?.move({ center, zoom: showTargetZoom(zoom), durationMs, fly: true });
}

/** Moves the map so that all points are visible between the controls. A single point is shown at the zoom `closest`. */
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
  journeys += 1;
  map?.fitBounds(bounds, {
    padding: { ...padding, top: insets.top + top, bottom: insets.bottom + bottom },
    durationMs,
    fly,
  });
}

/** Turns north up and removes the tilt. */
export const resetRotation = () => map?.move({ bearing: 0, pitch: 0, durationMs: 300 });

/** Sheets cover the lower half of the map. Places should stay above this share of its height. */
const ABOVE_SHEETS = 0.42;

/** Moves the map if a sheet would cover the place. */
export const moveAboveSheets = ({ lng, lat }: LatLng) =>
  void map?.keepAbove([lng, lat], ABOVE_SHEETS).catch(() => {});

export const visibleRegion = async (): Promise<MapRegion | null> =>
  (await map?.region().catch(() => null)) ?? null;

/**
 * Takes over where the map is. Call this when a map comes to the front: another one may have been there since, and
 * phones report only the moves of a map.
 */
export async function readCamera() {
  const region = await visibleRegion();
  if (region) handleRegionDidChange(region);
}
