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
/** Many hills are on the same lists, and those share one array. */
const sharedLists = new Map<string, readonly string[]>();

function share(lists: readonly string[]): readonly string[] {
  const key = lists.join();
  const shared = sharedLists.get(key) ?? lists;
  sharedLists.set(key, shared);
  return shared;
}

/** Working these out for 20,000 hills takes a while, so it is done once, as the catalogue is read. */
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

/** Hills that share their name and place with another, as catalogues of several sources have them. */
const repeated = new WeakSet<MapFellFeature>();
export const isRepeated = (hill: MapFellFeature) => repeated.has(hill);

export const fellMatchesClassification = (hill: MapFellFeature, list: string): boolean =>
  getFeatureLayerClassTokens(hill).includes(normalizeClassificationInput(list));

const indexes = new WeakMap<
  MapFellFeatureCollection,
  ReturnType<typeof buildGeoPointIndex<MapFellFeature>>
>();

/** The hills inside a box. Every press and every move of the map asks for some, and looking at all takes too long. */
export function hillsWithin(
  fells: MapFellFeatureCollection,
  [west, south, east, north]: Bounds,
): MapFellFeature[] {
  const index = indexes.get(fells) ?? buildGeoPointIndex(fells.features);
  indexes.set(fells, index);
  return queryGeoPointIndex(index, [west, south], [east, north]);
}

/** Some catalogues name the height otherwise, and a hill without one belongs to no zoom of the map. */
function fillHeight({ properties }: MapFellFeature) {
  properties.metres = readNumber(properties.metres ?? properties.height ?? properties.heightM) ?? 0;
}

const catalogues = new WeakSet<object>();
/** Whether `readFellCatalogue` has made this. */
export const isFellCatalogue = (value: unknown): value is MapFellFeatureCollection =>
  isObject(value) && catalogues.has(value);

/** Reads a catalogue in pieces, so that the map can be moved meanwhile. */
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
