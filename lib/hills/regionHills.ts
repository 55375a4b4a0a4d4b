import { ApiError } from '@/lib/api/client';
import { asObject, asText, isObject, readRecords, readText } from '@/lib/api/read';
import { requestAsVisitor } from '@/lib/session/asUser';
import { type HillListFell, hillArea, readHillListFell } from './hillRow';
import { searchText } from './searchText';
import { matchesSummitMode, type SummitMode } from './summitMode';

export interface RegionHills {
  title: string;
  description: string;
  hills: HillListFell[];
  regionName: string;
  regionImage: string | null;
}

const MAX_HILLS = 50_000;

/** Loads a region's hills, with the region's name and picture. The category is a hill list, an area, or "all". */
export async function loadRegionHills(
  slug: string,
  category: string,
  signal: AbortSignal,
): Promise<RegionHills> {
  if (!slug || !category) throw new ApiError('Region not found');
  const ask = async (path: string): Promise<unknown> => {
    const reply = await requestAsVisitor(path, { signal, redirectOnUnauthorized: false });
    return reply.json();
  };
  const path = `/regions/${encodeURIComponent(slug)}`;
  const [list, page] = await Promise.all([ask(`${path}/${encodeURIComponent(category)}`), ask(path)]);
  if (!isObject(list)) throw new ApiError('Invalid region hills response');
  const region = asObject(asObject(page).region);
  return {
    title: readText(list.title, 500) ?? category,
    description: asText(list.description, 20_000) ?? '',
    hills: readRecords(list.fells, MAX_HILLS, readHillListFell),
    regionName: readText(region.name, 500) ?? slug,
    regionImage: asText(region.image),
  };
}

const OTHER_ACCENT = '#38bdf8';

/** The accent colours of the regions' hill lists. The map and the regions' own pages use other colours. */
const ACCENTS: Record<string, string | undefined> = {
  scotland: '#a78bfa',
  wales: '#34d399',
  'peak-district': '#fb923c',
  'yorkshire-dales-and-moors': '#fbbf24',
  'dartmoor-and-exmoor': '#f87171',
  northumberland: '#60a5fa',
  'northern-ireland': '#4ade80',
  'north-pennines': '#e879f9',
  'isle-of-man': '#f97316',
  'republic-of-ireland': '#86efac',
};

export const regionHillsAccent = (slug: string): string => ACCENTS[slug] ?? OTHER_ACCENT;

export type HillSort = 'height' | 'name' | 'climbed';

const byName = new Intl.Collator('en-GB');

const ORDERS: Record<HillSort, (a: HillListFell, b: HillListFell) => number> = {
  height: (a, b) => a.metres - b.metres,
  name: (a, b) => byName.compare(a.name, b.name),
  climbed: (a, b) => Number(b.isBagged) - Number(a.isBagged) || b.metres - a.metres,
};

/** Sorting by "climbed" puts summited hills first in either direction. */
export function sortHills(
  hills: readonly HillListFell[],
  sort: HillSort,
  isDescending: boolean,
): HillListFell[] {
  const order = ORDERS[sort];
  return [...hills].sort(isDescending && sort !== 'climbed' ? (a, b) => order(b, a) : order);
}

export interface HillFilter {
  search: string;
  /** "All", or one of the areas. */
  area: string;
  status: SummitMode;
}

export const ALL_AREAS = 'All';

/** The hills that match the filters, in the same order. This runs at every keystroke, so it must be fast. */
export function filterHills(
  hills: readonly HillListFell[],
  { search, area, status }: HillFilter,
): HillListFell[] {
  const wanted = search.trim() ? searchText(search) : '';
  return hills.filter(
    (hill) =>
      matchesSummitMode(status, hill.isBagged) &&
      (!wanted || hill.searchName.includes(wanted)) &&
      (area === ALL_AREAS || hillArea(hill) === area),
  );
}

/** The areas to filter by. Empty if all hills are in the same one. */
export function areaOptions(hills: readonly HillListFell[]): string[] {
  const areas = [...new Set(hills.map(hillArea))].sort();
  return areas.length > 1 ? [ALL_AREAS, ...areas] : [];
}
