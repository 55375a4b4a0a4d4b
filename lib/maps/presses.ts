import { savedAreas } from '@/lib/offline/savedAreas';
import type { NewWaypoint } from '@/lib/routes/plannerEdits';
import { routePlanner } from '@/lib/routes/routePlanner';
import { coordLabel, nameWaypoint } from '@/lib/routes/waypointNames';
import { extractFellWaypointMeta } from '@/lib/routes/waypoints';
import type { MapFeaturePress, MapPress } from '@/platform/mapView.types';
import { busStopDisplayName, readBusStop } from './busStops';
import { carParkWaypointName, readCarPark } from './carParks';
import type { MapFellFeature } from './features';
import { readLngLat } from './features';
import type { LatLng } from './geo';
import { readLake } from './lakes';
import { flyTo, mapCamera } from './mapCamera';
import { mapData } from './mapData';
import { mapScreen, openOver, pressGuard } from './mapScreen';
import { mapOverlays } from './overlays';
import { nearestPressedPointFeature } from './points';

let plannerTop = Infinity;

/** Where the planner's sheet begins, in pixels from the top of the map. */
export function placePlannerSheet(top: number) {
  plannerTop = top;
}

const PLANNER_MARGIN_PX = 2;

/** What lies over the map has its own buttons: nothing under it is meant. */
function isCovered([, y]: MapPress['point']): boolean {
  if (mapScreen.getState().over !== null || savedAreas.getState().square !== null) return true;
  return routePlanner.state.getState().isOpen && y >= plannerTop - PLANNER_MARGIN_PX;
}

const isMeant = ({ point }: MapPress) => !isCovered(point) && pressGuard.featurePressed(point);

const isPlanning = () => routePlanner.state.getState().planningActive;

/** The point is there at once; its name may take a while. */
function addTapped(place: LatLng) {
  const { config, fells } = mapData.getState();
  const { lakes } = mapOverlays.getState();
  const naming = nameWaypoint(place, { token: config?.mapboxToken, fells, lakes });
  return routePlanner.appendRouteWaypoint({ ...place, name: coordLabel(place) }, naming);
}

export function mapPressed({ point, lngLat: [lng, lat] }: MapPress) {
  if (isCovered(point)) return;
  pressGuard.mapPressed({
    point,
    isPlanning: isPlanning(),
    act() {
      if (routePlanner.state.getState().isOpen) routePlanner.setOpen(false);
      if (isPlanning()) addTapped({ lng, lat });
    },
  });
}

/** Begins a route where the finger rests, or goes on with the one that there is. */
export function mapLongPressed({ point, lngLat: [lng, lat] }: MapPress) {
  if (isCovered(point) || !pressGuard.longPressed(point)) return;
  const isFirst = routePlanner.state.getState().waypoints.length === 0;
  if (addTapped({ lng, lat }) && isFirst) routePlanner.setPlanning(true);
}

/** While a route is planned, whatever is pressed becomes its next point. */
function addInstead(point: NewWaypoint): boolean {
  if (!isPlanning()) return false;
  routePlanner.appendRouteWaypoint(point);
  return true;
}

/** Opens a group of marks, as far as it takes to see them apart. */
function zoomInto({ features: [cluster] }: MapFeaturePress): boolean {
  const place = cluster?.geometry.type === 'Point' ? readLngLat(cluster.geometry.coordinates) : null;
  if (!place || !(cluster?.properties?.cluster || cluster?.properties?.point_count)) return false;
  const { zoom } = mapCamera.getState();
  flyTo(place, Math.min(16, Math.max(zoom + 2, 14)), 350);
  return true;
}

export const hillBySlug = (slug: unknown): MapFellFeature | undefined =>
  mapData.getState().fells?.features.find(({ properties }) => properties.slug === slug);

export function openHill(hill: MapFellFeature) {
  const [lng, lat] = hill.geometry.coordinates;
  openOver({ kind: 'hill', hill: { ...hill.properties, lng, lat } });
}

export function hillPressed(press: MapFeaturePress) {
  const pressed = nearestPressedPointFeature(press.features, press.lngLat);
  if (!pressed || !isMeant(press)) return;
  const hill = hillBySlug(pressed.properties?.slug);
  if (!hill) return;
  const { geometry, properties } = hill;
  const [lng, lat] = geometry.coordinates;
  const point = { ...extractFellWaypointMeta(properties), name: properties.name, lng, lat, isFell: true };
  if (!addInstead(point)) openHill(hill);
}

export function carParkPressed(press: MapFeaturePress) {
  if (!isMeant(press) || zoomInto(press)) return;
  const carPark = readCarPark(press.features[0] as never);
  if (!carPark) return;
  const { lng, lat } = carPark;
  if (!addInstead({ name: carParkWaypointName(carPark), lng, lat })) openOver({ kind: 'carPark', carPark });
}

export function busStopPressed(press: MapFeaturePress) {
  if (!isMeant(press) || zoomInto(press)) return;
  const busStop = readBusStop(press.features[0]);
  if (!busStop) return;
  const { lng, lat } = busStop;
  if (!addInstead({ name: busStopDisplayName(busStop), lng, lat })) openOver({ kind: 'busStop', busStop });
}

export function lakePressed(press: MapFeaturePress) {
  const lake = press.features[0] && readLake(press.features[0]);
  if (lake && isMeant(press)) openOver({ kind: 'lake', lake });
}
