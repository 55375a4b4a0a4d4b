import { isObject, readNumber } from '@/lib/api/read';
import { wait } from '@/lib/async';
import {
  collectFellClassTokens,
  KNOWN_CLASSIFICATION_KEYS,
  normalizeClassificationInput,
  orderFellClassificationTokens,
} from '@/lib/hills/classifications';
import {
  MAX_MAP_FELL_FEATURES,
  type MapFellFeature,
  type MapFellFeatureCollection,
  normaliseMapFellFeatureCollection,
} from './features';

const HILLS_AT_ONCE = 500;

const KNOWN = new Set(KNOWN_CLASSIFICATION_KEYS);
const listsOf = new WeakMap<MapFellFeature, readonly string[]>();

/** The tokens of the hill lists that a hill is on, the most important first. Working them out takes a while. */
export function getFeatureLayerClassTokens(hill: MapFellFeature): readonly string[] {
  let lists = listsOf.get(hill);
  if (!lists) {
    const found = collectFellClassTokens(hill.properties);
    lists = orderFellClassificationTokens(found).filter((token) => KNOWN.has(token));
    listsOf.set(hill, lists);
  }
  return lists;
}

export const fellMatchesClassification = (hill: MapFellFeature, list: string): boolean =>
  getFeatureLayerClassTokens(hill).includes(normalizeClassificationInput(list));

/** Some catalogues name the height otherwise, and a hill without one belongs to no zoom of the map. */
function fillHeight({ properties }: MapFellFeature) {
  properties.metres = readNumber(properties.metres ?? properties.height ?? properties.heightM) ?? 0;
}

/** Reads a catalogue in pieces, so that the map can be moved meanwhile. */
export async function readFellCatalogue(value: unknown): Promise<MapFellFeatureCollection> {
  const features: MapFellFeature[] = [];
  const listed = isObject(value) && Array.isArray(value.features) ? value.features : [];
  for (let at = 0; at < Math.min(listed.length, MAX_MAP_FELL_FEATURES); at += HILLS_AT_ONCE) {
    const piece = { ...(value as object), features: listed.slice(at, at + HILLS_AT_ONCE) };
    for (const hill of normaliseMapFellFeatureCollection(piece).features) {
      fillHeight(hill);
      getFeatureLayerClassTokens(hill);
      features.push(hill);
    }
    await wait(0);
  }
  return { type: 'FeatureCollection', features };
}
