import type { Geometry, Position } from 'geojson';
import { boundedObjectArray, isObject, readNumber, readText } from '@/lib/api/read';
import { isLatitude, isLongitude, type LngLat } from '@/lib/geo';

export const MAX_MAP_FELL_FEATURES = 100_000;
const MAX_MAP_FEATURES = 100_000;
const MAX_MAP_COORDINATE_PAIRS = 1_000_000;

const MAX_PROPERTIES = 256;
const MAX_KEY_CHARS = 200;
const MAX_VALUE_CHARS = 2048;
const MAX_LIST_VALUES = 100;
const MAX_NAME_CHARS = 500;

type Scalar = string | number | boolean | null;
type MapProperties = Record<string, Scalar | Scalar[]>;

export interface MapFeature {
  type: 'Feature';
  id?: string | number;
  geometry: Geometry;
  properties: MapProperties;
}

export interface MapFeatureCollection {
  type: 'FeatureCollection';
  features: MapFeature[];
}

/** One hill of the catalogue as a point on the map. */
export interface MapFellFeature {
  type: 'Feature';
  id?: string | number;
  geometry: { type: 'Point'; coordinates: LngLat };
  properties: MapProperties & { name: string };
}

export interface MapFellFeatureCollection {
  type: 'FeatureCollection';
  features: MapFellFeature[];
}

const readScalar = (value: unknown): Scalar | undefined => {
  if (typeof value === 'string')
    return value.length > MAX_VALUE_CHARS ? value.slice(0, MAX_VALUE_CHARS) : value;
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined;
  return typeof value === 'boolean' || value === null ? value : undefined;
};

function readValue(value: unknown): Scalar | Scalar[] | undefined {
  if (!Array.isArray(value)) return readScalar(value);
  const list: Scalar[] = [];
  for (const entry of value) {
    if (list.length === MAX_LIST_VALUES) break;
    const scalar = readScalar(entry);
    if (scalar !== undefined) list.push(scalar);
  }
  return list;
}

/** The property must stay writable: another key may have the same name once it's trimmed. */
const STORED = { enumerable: true, writable: true, configurable: true };

/**
 * Copies a feature's properties without nested objects, and limits their number and length. Null if the value isn't an
 * object.
 */
export function normaliseMapFeatureProperties(value: unknown): MapProperties | null {
  if (!isObject(value)) return null;
  const properties: MapProperties = {};
  let seen = 0;
  for (const key in value) {
    if (!Object.hasOwn(value, key)) continue;
    if (++seen > MAX_PROPERTIES) break;
    const name = key.trim().slice(0, MAX_KEY_CHARS);
    const kept = name && readValue(value[key]);
    if (!name || kept === undefined) continue;
    // Assigning to "__proto__" would change the object's prototype instead of storing the value.
    if (name === '__proto__') Object.defineProperty(properties, name, { ...STORED, value: kept });
    else properties[name] = kept;
  }
  return properties;
}

const readFeatureId = (id: unknown) =>
  typeof id === 'string' || Number.isFinite(id) ? { id: id as string } : {};

/** Reads a position, whose numbers may be sent as text. Null if it isn't a valid longitude and latitude. */
export function readLngLat(value: unknown): LngLat | null {
  if (!Array.isArray(value)) return null;
  const lng = readNumber(value[0]);
  const lat = readNumber(value[1]);
  return isLongitude(lng) && isLatitude(lat) ? [lng, lat] : null;
}

export function normaliseMapFellFeatureCollection(
  value: unknown,
  maxFeatures = MAX_MAP_FELL_FEATURES,
): MapFellFeatureCollection {
  const features: MapFellFeature[] = [];
  if (isObject(value) && value.type === 'FeatureCollection') {
    for (const feature of boundedObjectArray(value.features, maxFeatures)) {
      const geometry = feature.geometry;
      const coordinates =
        isObject(geometry) && geometry.type === 'Point' ? readLngLat(geometry.coordinates) : null;
      const properties = coordinates && normaliseMapFeatureProperties(feature.properties);
      const name = properties && readText(properties.name, MAX_NAME_CHARS);
      if (!coordinates || !name) continue;
      properties.name = name;
      features.push({
        type: 'Feature',
        ...readFeatureId(feature.id),
        geometry: { type: 'Point', coordinates },
        properties: properties as MapFellFeature['properties'],
      });
    }
  }
  return { type: 'FeatureCollection', features };
}

/** Reads coordinates, up to a limit for the whole collection. The methods return null for invalid geometry. */
class CoordinateReader {
  constructor(private left: number) {}

  position = (value: unknown): Position | null => {
    const lngLat = readLngLat(value);
    if (!lngLat || this.left === 0) return null;
    this.left--;
    const altitude = readNumber((value as unknown[])[2]);
    return altitude === undefined ? lngLat : [...lngLat, altitude];
  };

  positions(value: unknown, least: number): Position[] | null {
    if (!Array.isArray(value)) return null;
    const positions: Position[] = [];
    for (const entry of value) {
      const position = this.position(entry);
      if (!position) return null;
      positions.push(position);
    }
    return positions.length >= least ? positions : null;
  }

  /** Reads all parts before it checks them, so that each of them counts towards the limit. */
  parts<Part>(value: unknown, read: (part: unknown) => Part | null): Part[] | null {
    if (!Array.isArray(value) || value.length === 0) return null;
    const parts = value.map(read);
    return parts.every((part) => part !== null) ? (parts as Part[]) : null;
  }

  line = (value: unknown) => this.positions(value, 2);
  ring = (value: unknown) => this.positions(value, 4);
  polygon = (value: unknown) => this.parts(value, this.ring);

  geometry(value: unknown): Geometry | null {
    if (!isObject(value)) return null;
    const { type, coordinates } = value;
    const readers: Record<string, () => unknown> = {
      Point: () => this.position(coordinates),
      MultiPoint: () => this.positions(coordinates, 1),
      LineString: () => this.line(coordinates),
      MultiLineString: () => this.parts(coordinates, this.line),
      Polygon: () => this.polygon(coordinates),
      MultiPolygon: () => this.parts(coordinates, this.polygon),
    };
    const read = typeof type === 'string' && Object.hasOwn(readers, type) ? readers[type]?.() : null;
    return read ? ({ type, coordinates: read } as Geometry) : null;
  }
}

const limitOf = (value: number | undefined, ceiling: number) =>
  value === undefined ? ceiling : Math.min(ceiling, Math.max(0, Math.floor(value)));

export function normaliseMapFeatureCollection(
  value: unknown,
  options: { maxFeatures?: number; maxCoordinatePairs?: number } = {},
): MapFeatureCollection {
  const features: MapFeature[] = [];
  if (isObject(value) && value.type === 'FeatureCollection') {
    const reader = new CoordinateReader(limitOf(options.maxCoordinatePairs, MAX_MAP_COORDINATE_PAIRS));
    for (const feature of boundedObjectArray(
      value.features,
      limitOf(options.maxFeatures, MAX_MAP_FEATURES),
    )) {
      const geometry = reader.geometry(feature.geometry);
      if (!geometry) continue;
      const properties = normaliseMapFeatureProperties(feature.properties) ?? {};
      features.push({ type: 'Feature', ...readFeatureId(feature.id), geometry, properties });
    }
  }
  return { type: 'FeatureCollection', features };
}
