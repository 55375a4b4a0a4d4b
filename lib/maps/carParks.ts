import { readNumber, readText } from '@/lib/api/read';
import { distanceM, type LatLng } from '@/lib/geo';
import { type MapFeature, type MapFeatureCollection, readLngLat } from './features';

type CarParkFee = 'free' | 'paid' | 'unknown';
export type CarParkFilter = 'all' | CarParkFee;

export const CAR_PARK_FEES: Record<CarParkFee, { label: string; colour: string }> = {
  free: { label: 'Free', colour: '#22c55e' },
  paid: { label: 'Paid', colour: '#f59e0b' },
  unknown: { label: 'Fee unknown', colour: '#94a3b8' },
};

export interface CarPark extends LatLng {
  name: string | null;
  operator: string | null;
  operatorType: string | null;
  fee: CarParkFee;
}

const OPERATORS = new Map([
  ['national_park', 'National Park'],
  ['national_trust', 'National Trust'],
  ['forestry', 'Forestry England'],
  ['water_company', 'Water Company'],
  ['wildlife', 'Wildlife Trust'],
  ['local_authority', 'Local Authority'],
]);

/** The service uses several words for the same fee. Anything else counts as unknown. */
const readCarParkFee = (fee: unknown): CarParkFee =>
  fee === 'free' || fee === 'no' ? 'free' : fee === 'paid' || fee === 'yes' ? 'paid' : 'unknown';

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
    fee: readCarParkFee(properties?.fee),
    lng: place[0],
    lat: place[1],
  };
}

export const carParkOperator = ({ operator, operatorType }: CarPark): string =>
  OPERATORS.get(operatorType ?? '') ?? operator ?? 'Car Park';

/** The name of a waypoint at this car park. */
export const carParkWaypointName = ({ name, operator, fee }: CarPark): string =>
  name ??
  (operator
    ? `${operator} Car Park`
    : ({ free: 'Free Car Park', paid: 'Paid Car Park', unknown: 'Car Park' } as const)[fee]);

/** Sets each car park's `fee` to free, paid or unknown. The map draws, counts and filters car parks by it. */
export const normaliseFees = ({ features, ...rest }: MapFeatureCollection): MapFeatureCollection => ({
  ...rest,
  features: features.map((feature) => ({
    ...feature,
    properties: { ...feature.properties, fee: readCarParkFee(feature.properties.fee) },
  })),
});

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
