import { isObject } from '@/lib/api/read';
import { wait } from '@/lib/async';
import {
  MAX_MAP_FELL_FEATURES,
  type MapFellFeature,
  type MapFellFeatureCollection,
  normaliseMapFellFeatureCollection,
} from './features';

const HILLS_AT_ONCE = 1000;

/** Reads a catalogue in pieces, so that the map can be moved meanwhile. */
export async function readFellCatalogue(value: unknown): Promise<MapFellFeatureCollection> {
  const features: MapFellFeature[] = [];
  const listed = isObject(value) && Array.isArray(value.features) ? value.features : [];
  for (let at = 0; at < Math.min(listed.length, MAX_MAP_FELL_FEATURES); at += HILLS_AT_ONCE) {
    const piece = { ...(value as object), features: listed.slice(at, at + HILLS_AT_ONCE) };
    features.push(...normaliseMapFellFeatureCollection(piece).features);
    await wait(0);
  }
  return { type: 'FeatureCollection', features };
}
