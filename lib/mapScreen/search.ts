import { isObject, readNumber, readText } from '@/lib/api/read';
import type { LatLng } from '@/lib/geo';
import { searchText } from '@/lib/hills/searchText';
import { readLngLat } from '@/lib/maps/features';
import { roundHalfUp } from '@/lib/ui/format';

interface FellResult extends LatLng {
  kind: 'fell';
  name: string;
  searchName: string;
  /** Whole metres; 0 when it isn't known. */
  height: number;
}

interface PlaceResult extends LatLng {
  kind: 'place';
  name: string;
  subtext: string;
}

export type MapSearchResult = FellResult | PlaceResult;

const MAX_PARSED = 50_000;
const MAX_NAME_CHARS = 500;
const MAX_SUBTEXT_CHARS = 1000;
export const MAX_PLACES = 4;

const parsed = new WeakMap<object, FellResult[]>();

function parseFell(feature: unknown): FellResult[] {
  if (!isObject(feature) || !isObject(feature.properties) || !isObject(feature.geometry)) return [];
  const { name: rawName, metres, height } = feature.properties;
  const name = readText(rawName, MAX_NAME_CHARS);
  const place = readLngLat(feature.geometry.coordinates);
  if (!name || !place) return [];
  return [
    {
      kind: 'fell',
      name,
      searchName: searchText(name),
      height: roundHalfUp(readNumber(metres ?? height) ?? 0),
      lng: place[0],
      lat: place[1],
    },
  ];
}

/** The hills of a catalogue, the highest first. The result is cached for each catalogue. */
export function parseFellCatalogue(collection: unknown): FellResult[] {
  if (!isObject(collection) || !Array.isArray(collection.features)) return [];
  let fells = parsed.get(collection);
  if (!fells) {
    fells = collection.features.slice(0, MAX_PARSED).flatMap(parseFell);
    fells.sort((a, b) => b.height - a.height);
    parsed.set(collection, fells);
  }
  return fells;
}

/** Names that start with the query come before names that only contain it, and higher hills before lower ones. */
export function bestFellMatches(fells: readonly FellResult[], query: string, limit = 5): FellResult[] {
  const beginning: FellResult[] = [];
  const holding: FellResult[] = [];
  // The hills are sorted by height, so the first matches are the best ones.
  for (const fell of fells) {
    const at = fell.searchName.indexOf(query);
    if (at === 0) beginning.push(fell);
    else if (at > 0 && holding.length < limit) holding.push(fell);
    if (beginning.length === limit) break;
  }
  return [...beginning, ...holding].slice(0, limit);
}

/** Reads one place from a geocoder's reply. */
export function parsePlaceFeature(feature: unknown): PlaceResult | null {
  if (!isObject(feature)) return null;
  const name = readText(feature.text, MAX_NAME_CHARS);
  const center = Array.isArray(feature.center) ? feature.center : [];
  const place = center.slice(0, 2).every((degrees) => typeof degrees === 'number')
    ? readLngLat(center)
    : null;
  if (!name || !place) return null;
  const whole =
    typeof feature.place_name === 'string' ? feature.place_name.slice(0, MAX_SUBTEXT_CHARS) : name;
  const subtext = whole.replace(`${name}, `, () => '').slice(0, MAX_SUBTEXT_CHARS);
  return { kind: 'place', name, subtext, lng: place[0], lat: place[1] };
}
