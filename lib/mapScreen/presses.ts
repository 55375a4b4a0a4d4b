import type { LatLng } from '@/lib/geo';
import {
  classificationDisplayLabel,
  classificationLabelColor,
  hillListsOf,
} from '@/lib/hills/classifications';
import { busStopDisplayName, readBusStop } from '@/lib/maps/busStops';
import { carParkWaypointName, readCarPark } from '@/lib/maps/carParks';
import { hillsWithin } from '@/lib/maps/catalogue';
import { type MapFellFeature, readLngLat } from '@/lib/maps/features';
import { readLake } from '@/lib/maps/lakes';
import { mapData } from '@/lib/maps/mapData';
import { mapOverlays } from '@/lib/maps/overlays';
import { nearestPressedPointFeature } from '@/lib/maps/points';
import type { NewWaypoint } from '@/lib/routes/plannerEdits';
import type { PlannerPlace } from '@/lib/routes/plannerSheet';
import { plannerState } from '@/lib/routes/plannerState';
import { type AutoRoutePoint, routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner } from '@/lib/routes/routePlanner';
import { coordLabel, nameWaypoint } from '@/lib/routes/waypointNames';
import { extractFellWaypointMeta } from '@/lib/routes/waypoints';
import type { MapFeaturePress, MapPress } from '@/platform/mapView.types';
import { flyTo, mapCamera } from './mapCamera';
import { mapScreen, openOverlay, pressGuard } from './mapScreen';

let plannerPlace: PlannerPlace = { top: Infinity, right: null };

/** Stores which part of the map the planner's sheet covers. */
export function setPlannerPlace(place: PlannerPlace) {
  plannerPlace = place;
}

const PLANNER_MARGIN_PX = 2;

/** Whether something is open over the map or covers this point. The press isn't meant for the map then. */
function isCovered([x, y]: MapPress['point']): boolean {
  const { overlay, square } = mapScreen.getState();
  if (overlay !== null || square !== null) return true;
  const { top, right } = plannerPlace;
  const isBeside = right !== null && x > right + PLANNER_MARGIN_PX;
  return plannerState.getState().isOpen && y >= top - PLANNER_MARGIN_PX && !isBeside;
}

const isMeantForMap = ({ point }: MapPress) => !isCovered(point) && pressGuard.recordFeaturePress(point);

const isPlanning = () => plannerState.getState().planningActive;

function hillsAround({ lng, lat }: LatLng, degrees: number): MapFellFeature[] {
  const { fells } = mapData.getState();
  return fells ? hillsWithin(fells, [lng - degrees, lat - degrees, lng + degrees, lat + degrees]) : [];
}

/** A point is only named after a hill that is closer than this. */
const NEAR_DEG = 0.01;

const nameOf = (place: LatLng): Promise<string> =>
  nameWaypoint(place, {
    token: mapData.getState().config?.mapboxToken,
    fells: { features: hillsAround(place, NEAR_DEG) },
    lakes: mapOverlays.getState().lakes,
  });

/** Adds a waypoint at once. Its coordinates serve as its name until the real one is found. */
const addTappedWaypoint = (place: LatLng) =>
  routePlanner.appendRouteWaypoint({ ...place, name: coordLabel(place) }, nameOf(place));

/** Whether the next press on the map chooses a point for a generated route. */
export const isPickingPoint = () => routeGenerator.state.getState().autoRoutePickTarget !== null;

/** Whether the map shows suggested routes. Until the user has chosen one, all other presses are ignored. */
export const areRoutesSuggested = (generator = routeGenerator.state.getState()) =>
  generator.autoRoutePickTarget === null && generator.alternatives.length > 0;

const PICKED = 'Map point · ';

function pickTappedPoint(place: LatLng) {
  const naming = nameOf(place).then((name) => PICKED + name);
  routeGenerator.finishAutoRoutePick({ ...place, name: PICKED + coordLabel(place) }, naming);
}

export function handleMapPress({ point, lngLat: [lng, lat] }: MapPress) {
  if (isCovered(point)) return;
  pressGuard.mapPressed({
    point,
    isPlanning: isPlanning(),
    act() {
      if (isPickingPoint()) return pickTappedPoint({ lng, lat });
      if (areRoutesSuggested()) return;
      if (plannerPlace.right === null && plannerState.getState().isOpen) routePlanner.setOpen(false);
      if (isPlanning()) addTappedWaypoint({ lng, lat });
    },
  });
}

/** Starts a route at the pressed point, or adds the point to the current route. */
export function handleMapLongPress({ point, lngLat: [lng, lat] }: MapPress) {
  if (isCovered(point) || isPickingPoint() || areRoutesSuggested() || !pressGuard.longPressed(point)) return;
  const isFirst = plannerState.getState().waypoints.length === 0;
  if (addTappedWaypoint({ lng, lat }) && isFirst) routePlanner.setPlanning(true);
}

const AFTER_PICK_MS = 800;

/**
 * Handles a press on a place. The place becomes a point for a generated route, the next waypoint of the planned route,
 * or its details open.
 */
function handlePlacePress(
  point: NewWaypoint,
  open: () => void,
  picked: AutoRoutePoint = point as AutoRoutePoint,
) {
  if (isPickingPoint()) {
    pressGuard.suppressMapPresses(AFTER_PICK_MS);
    routeGenerator.finishAutoRoutePick(picked);
  } else if (areRoutesSuggested()) return;
  else if (isPlanning()) routePlanner.appendRouteWaypoint(point);
  else open();
}

/** Zooms in on a cluster to separate its marks. Returns false if the feature isn't a cluster. */
function zoomInto({ features: [cluster] }: MapFeaturePress): boolean {
  const place = cluster?.geometry.type === 'Point' ? readLngLat(cluster.geometry.coordinates) : null;
  if (!place || !(cluster?.properties?.cluster || cluster?.properties?.point_count)) return false;
  const { zoom } = mapCamera.getState();
  flyTo(place, Math.min(16, Math.max(zoom + 2, 14)), 350);
  return true;
}

/** How far a hill's position on the map or in a route may differ from the catalogue. */
const SAME_PLACE_DEG = 0.001;

interface NamedHill extends LatLng {
  slug?: unknown;
  name?: unknown;
}

/**
 * Finds a hill from the map or a route in the catalogue. Some hills have no slug and many share their name, so this
 * also searches by position.
 */
export function findHill({ slug, name, ...place }: NamedHill): MapFellFeature | undefined {
  const hills = mapData.getState().fells?.features;
  const known = slug ? hills?.find(({ properties }) => properties.slug === slug) : undefined;
  if (known) return known;
  const there = hillsAround(place, SAME_PLACE_DEG);
  return there.find(({ properties }) => properties.name === name) ?? there[0];
}

function openHill(hill: MapFellFeature) {
  const [lng, lat] = hill.geometry.coordinates;
  openOverlay({ kind: 'hill', hill: { ...hill.properties, lng, lat } });
}

export function handleHillChoice(hill: MapFellFeature) {
  const { geometry, properties } = hill;
  const [lng, lat] = geometry.coordinates;
  const place = { name: properties.name, lng, lat, isFell: true as const };
  handlePlacePress({ ...extractFellWaypointMeta(properties), ...place }, () => openHill(hill), {
    ...place,
    ...pickedFacts(properties),
  });
}

export function handleFellPress(press: MapFeaturePress) {
  const pressed = nearestPressedPointFeature(press.features, press.lngLat);
  const place = pressed?.geometry.type === 'Point' && readLngLat(pressed.geometry.coordinates);
  if (!place || !isMeantForMap(press)) return;
  const hill = findHill({ ...pressed?.properties, lng: place[0], lat: place[1] });
  if (hill) handleHillChoice(hill);
}

/** The details of a hill that the service needs to generate a route from or to it. */
function pickedFacts(hill: MapFellFeature['properties']): Partial<AutoRoutePoint> {
  const [list] = hillListsOf(hill);
  return {
    ...(hill.metres ? { fellHeight: Number(hill.metres) } : {}),
    ...(typeof hill.slug === 'string' && { fellSlug: hill.slug }),
    ...(list && {
      fellClassification: {
        key: list,
        slug: list,
        label: classificationDisplayLabel(list),
        color: classificationLabelColor(list),
      },
    }),
  };
}

export function handleParkingPress(press: MapFeaturePress) {
  if (!isMeantForMap(press) || zoomInto(press)) return;
  const carPark = readCarPark(press.features[0] as never);
  if (!carPark) return;
  const { lng, lat } = carPark;
  handlePlacePress({ name: carParkWaypointName(carPark), lng, lat }, () =>
    openOverlay({ kind: 'carPark', carPark }),
  );
}

export function handleBusStopPress(press: MapFeaturePress) {
  if (!isMeantForMap(press) || zoomInto(press)) return;
  const busStop = readBusStop(press.features[0]);
  if (!busStop) return;
  const { lng, lat } = busStop;
  handlePlacePress({ name: busStopDisplayName(busStop), lng, lat }, () =>
    openOverlay({ kind: 'busStop', busStop }),
  );
}

export function handleLakePress(press: MapFeaturePress) {
  const lake = press.features[0] && readLake(press.features[0]);
  if (lake && isMeantForMap(press)) openOverlay({ kind: 'lake', lake });
}

export function handleSuggestedRoutePress({ features, point }: MapFeaturePress) {
  const id = features[0]?.properties?.routeId;
  if (typeof id !== 'string' || !pressGuard.recordFeaturePress(point)) return;
  pressGuard.suppressMapPresses(AFTER_PICK_MS);
  routeGenerator.selectAutoRouteAlternative(id);
  routeGenerator.openGenerateRouteModal();
}
