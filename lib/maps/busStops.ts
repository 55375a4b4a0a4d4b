import type { Feature } from 'geojson';
import { asObject } from '@/lib/api/read';
import type { LatLng, LngLat } from '@/lib/geo';
import { readLngLat } from './features';

/** Bus stops are hidden below this zoom, because there would be too many. */
export const BUS_STOP_MIN_ZOOM = 12;

export interface BusStop {
  name?: unknown;
  indicator?: unknown;
  locality?: unknown;
  street?: unknown;
}

/** The address that returns the stops in view. Null if the map is zoomed out too far to show any. */
export function buildBusStopRequestUrl(
  webBase: string,
  [northEast, southWest]: [northEast: LngLat, southWest: LngLat],
  zoom: number,
): string | null {
  if (!(zoom >= BUS_STOP_MIN_ZOOM) || !Number.isFinite(zoom)) return null;
  const [west, south, east, north] = [...southWest, ...northEast] as [number, number, number, number];
  if (![west, south, east, north].every(Number.isFinite) || west >= east || south >= north) return null;
  return `${webBase.replace(/\/$/, '')}/api/map/bus-stops?west=${west}&south=${south}&east=${east}&north=${north}`;
}

const textOf = (value: unknown) => String(value ?? '').trim();

export function busStopDisplayName({ name, indicator, locality }: BusStop): string {
  const place = textOf(locality);
  return textOf(name) || textOf(indicator) || (place ? `${place} bus stop` : 'Bus stop');
}

export function busStopLocationLine({ street, locality }: BusStop): string {
  return [...new Set([textOf(street), textOf(locality)])].filter(Boolean).join(' · ');
}

export function readBusStop(feature: Feature | undefined): (BusStop & LatLng) | null {
  const { geometry, properties } = feature ?? {};
  const place = geometry?.type === 'Point' ? readLngLat(geometry.coordinates) : null;
  if (!place) return null;
  const { name, indicator, locality, street } = asObject(properties);
  return { name, indicator, locality, street, lng: place[0], lat: place[1] };
}
