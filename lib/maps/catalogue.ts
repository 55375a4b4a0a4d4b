import { isObject, readNumber } from '@/lib/api/read';
import { wait } from '@/lib/async';
import type { Bounds } from '@/lib/geo';
import { hillListsOf, normalizeClassificationInput } from '@/lib/hills/classifications';
import { isFellSummited, summitKeysOf } from '@/lib/hills/summitKeys';
import {
  MAX_MAP_FELL_FEATURES,
  type MapFellFeature,
  type MapFellFeatureCollection,
  normaliseMapFellFeatureCollection,
} from './features';
import { buildGeoPointIndex, queryGeoPointIndex } from './pointIndex';
import { pointKey } from './points';

const HILLS_AT_ONCE = 500;

interface HillFacts {
  lists: readonly string[];
  summitKeys: readonly string[];
}

const known = new WeakMap<MapFellFeature, HillFacts>();
/** Hills that are on the same lists share one array. */
const sharedLists = new Map<string, readonly string[]>();

function share(lists: readonly string[]): readonly string[] {
  const key = lists.join();
  const shared = sharedLists.get(key) ?? lists;
  sharedLists.set(key, shared);
  return shared;
}

/** Cached, because it takes a while for 20,000 hills. `readFellCatalogue` fills the cache. */
function factsOf(hill: MapFellFeature): HillFacts {
  let facts = known.get(hill);
  if (!facts) {
    facts = { lists: share(hillListsOf(hill.properties)), summitKeys: summitKeysOf(hill.properties) };
    known.set(hill, facts);
  }
  return facts;
}

/** The tokens of the hill lists that a hill is on, the most important first. */
export const getFeatureLayerClassTokens = (hill: MapFellFeature): readonly string[] => factsOf(hill).lists;

export const isHillSummited = (hill: MapFellFeature, summits: ReadonlySet<string> | null): boolean =>
  summits ? factsOf(hill).summitKeys.some((key) => summits.has(key)) : isFellSummited(hill.properties);

/** Hills with the same name and position as another. Catalogues that combine several sources have them. */
const repeated = new WeakSet<MapFellFeature>();
export const isDuplicateHill = (hill: MapFellFeature) => repeated.has(hill);

export const fellMatchesClassification = (hill: MapFellFeature, list: string): boolean =>
  getFeatureLayerClassTokens(hill).includes(normalizeClassificationInput(list));

const indexes = new WeakMap<
  MapFellFeatureCollection,
  ReturnType<typeof buildGeoPointIndex<MapFellFeature>>
>();

/** The hills inside a box. It uses an index, because it runs at every press and every move of the map. */
export function hillsWithin(
  fells: MapFellFeatureCollection,
  [west, south, east, north]: Bounds,
): MapFellFeature[] {
  const index = indexes.get(fells) ?? buildGeoPointIndex(fells.features);
  indexes.set(fells, index);
  return queryGeoPointIndex(index, [west, south], [east, north]);
}

/**
 * Some catalogues use another name for the height. A hill without one gets 0, because the map only draws hills that
 * have a height.
 */
function fillHeight({ properties }: MapFellFeature) {
  properties.metres = readNumber(properties.metres ?? properties.height ?? properties.heightM) ?? 0;
}

const catalogues = new WeakSet<object>();
/** Whether this is a result of `readFellCatalogue`. */
export const isFellCatalogue = (value: unknown): value is MapFellFeatureCollection =>
  isObject(value) && catalogues.has(value);

/** Reads a catalogue in batches, so that the map can be moved meanwhile. */
export async function readFellCatalogue(value: unknown): Promise<MapFellFeatureCollection> {
  const features: MapFellFeature[] = [];
  const places = new Map<string, MapFellFeature>();
  const listed = isObject(value) && Array.isArray(value.features) ? value.features : [];
  for (let at = 0; at < Math.min(listed.length, MAX_MAP_FELL_FEATURES); at += HILLS_AT_ONCE) {
    const piece = { ...(value as object), features: listed.slice(at, at + HILLS_AT_ONCE) };
    for (const hill of normaliseMapFellFeatureCollection(piece).features) {
      fillHeight(hill);
      factsOf(hill);
      const place = pointKey(hill.geometry.coordinates, hill.properties.name, 4);
      const twin = places.get(place);
      if (twin) repeated.add(hill).add(twin);
      places.set(place, hill);
      features.push(hill);
    }
    await wait(0);
  }
  const catalogue: MapFellFeatureCollection = { type: 'FeatureCollection', features };
  catalogues.add(catalogue);
  return catalogue;
}
