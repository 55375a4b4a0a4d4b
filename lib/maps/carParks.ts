import { readNumber, readText } from '@/lib/api/read';
import { distanceM, type LatLng } from '@/lib/geo';
import { type MapFeature, type MapFeatureCollection, readLngLat } from './features';

export const CAR_PARK_FEES = {
  free: { label: 'Free', colour: '#22c55e' },
  paid: { label: 'Paid', colour: '#f59e0b' },
  unknown: { label: 'Fee unknown', colour: '#94a3b8' },
};

export type CarParkFilter = 'all' | keyof typeof CAR_PARK_FEES;

export interface CarPark extends LatLng {
  name: string | null;
  operator: string | null;
  operatorType: string | null;
  fee: string | null;
}

const OPERATORS = new Map([
  ['national_park', 'National Park'],
  ['national_trust', 'National Trust'],
  ['forestry', 'Forestry England'],
  ['water_company', 'Water Company'],
  ['wildlife', 'Wildlife Trust'],
  ['local_authority', 'Local Authority'],
]);

export function readCarPark({
  geometry,
  properties,
}: Pick<MapFeature, 'geometry' | 'properties'>): CarPark | null {
  const place = geometry?.type === 'Point' ? readLngLat(geometry.coordinates) : null;
  if (!place) return null;
  return {
    name: readText(properties?.name, 500),
    operator: readText(properties?.operator, 500),
    operatorType: readText(properties?.operatorType, 100),
    fee: readText(properties?.fee, 100),
    lng: place[0],
    lat: place[1],
  };
}

export const carParkOperator = ({ operator, operatorType }: CarPark): string =>
  OPERATORS.get(operatorType ?? '') ?? operator ?? 'Car Park';

export const carParkFee = ({ fee }: CarPark) =>
  CAR_PARK_FEES[fee === 'free' || fee === 'paid' ? fee : 'unknown'];

const NAMES_BY_FEE = new Map([
  ['free', 'Free Car Park'],
  ['paid', 'Paid Car Park'],
  ['yes', 'Paid Car Park'],
]);

/** The name of a waypoint at this car park. */
export const carParkWaypointName = ({ name, operator, fee }: CarPark): string =>
  name ?? (operator ? `${operator} Car Park` : (NAMES_BY_FEE.get(fee ?? '') ?? 'Car Park'));

export const carParksOfFee = (carParks: MapFeatureCollection, filter: CarParkFilter): MapFeatureCollection =>
  filter === 'all'
    ? carParks
    : { ...carParks, features: carParks.features.filter(({ properties }) => properties.fee === filter) };

const NEAR_STOP_M = 75;

/** The nearest car park within `NEAR_STOP_M` of a bus stop, with its distance in metres. */
export function nearestCarParkToStop(
  stop: LatLng,
  carParks: MapFeatureCollection,
): { carPark: CarPark; metres: number } | null {
  let best: { carPark: CarPark; metres: number } | null = null;
  for (const feature of carParks.features) {
    const place = feature.geometry.type === 'Point' ? feature.geometry.coordinates : null;
    const lat = readNumber(place?.[1]);
    // Comparing latitudes is quick and rules out most car parks.
    if (lat === undefined || Math.abs(lat - stop.lat) > 0.001) continue;
    const carPark = readCarPark(feature);
    const metres = carPark ? distanceM(stop, carPark) : Infinity;
    if (carPark && metres <= NEAR_STOP_M && metres < (best?.metres ?? Infinity)) best = { carPark, metres };
  }
  return best;
}
