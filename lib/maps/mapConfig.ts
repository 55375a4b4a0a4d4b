import {
  asObject,
  boundedObjectArray,
  isObject,
  type JsonObject,
  readNumber,
  readText,
} from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/geo';

const MAX_MAP_STYLES = 100;
const MAX_MANAGED_MAP_LAYERS = 500;
export const MAX_MAP_STYLE_JSON_CHARS = 8 * 1024 * 1024;
const MAX_PRIVACY_ZONES = 1000;

const MAX_PRIVACY_RADIUS_M = 100_000;

/** An overlay that a map style switches on or off by default. */
interface ManagedMapLayer {
  slug: string;
  enabled?: boolean;
}

export interface PublishedMapStyle {
  id: string;
  name: string;
  thumbnail: string | null;
  /** The style document as text. Absent if the service sent none, or one that is too large. */
  styleJson?: string;
  managedLayers: ManagedMapLayer[];
}

export interface MapConfig {
  mapboxToken: string | null;
  vectorStyleUrl: string | null;
  rasterUrl: string | null;
  osApiKey: string | null;
  mapPreference?: string;
  styles: PublishedMapStyle[];
}

export interface PrivacyZone {
  id: number;
  label: string;
  lat: number;
  lng: number;
  radiusMetres: number;
}

function readStyleJson(value: unknown): string | undefined {
  let text = value;
  if (isObject(value)) {
    try {
      text = JSON.stringify(value);
    } catch {
      return undefined;
    }
  }
  return typeof text === 'string' && text && text.length <= MAX_MAP_STYLE_JSON_CHARS ? text : undefined;
}

function readManagedLayers(value: unknown): ManagedMapLayer[] {
  return boundedObjectArray(value, MAX_MANAGED_MAP_LAYERS).flatMap((layer) => {
    const slug = readText(layer.slug, 200);
    if (!slug) return [];
    return typeof layer.enabled === 'boolean' ? [{ slug, enabled: layer.enabled }] : [{ slug }];
  });
}

function normalisePublishedMapStyles(value: unknown): PublishedMapStyle[] {
  return boundedObjectArray(value, MAX_MAP_STYLES).flatMap((style) => {
    const id = readText(style.id, 200);
    const name = readText(style.name, 200);
    if (!id || !name) return [];
    const styleJson = readStyleJson(style.styleJson);
    return {
      id,
      name,
      thumbnail: readText(style.thumbnail, 2048),
      ...(styleJson !== undefined && { styleJson }),
      managedLayers: readManagedLayers(style.managedLayers),
    };
  });
}

export function normaliseMapConfig(value: unknown): MapConfig {
  const config = asObject(value);
  const mapPreference = readText(config.mapPreference, 100);
  return {
    mapboxToken: readText(config.mapboxToken, 8192),
    vectorStyleUrl: readText(config.vectorStyleUrl, 4096),
    rasterUrl: readText(config.rasterUrl, 4096),
    osApiKey: readText(config.osApiKey, 8192),
    ...(mapPreference !== null && { mapPreference }),
    styles: normalisePublishedMapStyles(config.styles),
  };
}

function readPrivacyZone(zone: JsonObject, position: number): PrivacyZone[] {
  const lat = readNumber(zone.lat);
  const lng = readNumber(zone.lng);
  const radius = readNumber(zone.radiusMetres ?? zone.radius);
  if (!isLatitude(lat) || !isLongitude(lng) || radius === undefined || radius <= 0) return [];
  const id = readNumber(zone.id);
  return [
    {
      id: Number.isSafeInteger(id) ? (id as number) : position,
      label: readText(zone.label, 200) ?? 'Privacy zone',
      lat,
      lng,
      radiusMetres: Math.min(radius, MAX_PRIVACY_RADIUS_M),
    },
  ];
}

export const normalisePrivacyZones = (value: unknown): PrivacyZone[] =>
  boundedObjectArray(value, MAX_PRIVACY_ZONES).flatMap(readPrivacyZone);
