import { wait } from '@/lib/async';
import { CLASSIFICATION_COLOURS } from '@/lib/hills/classificationColours';
import { getFeatureLayerClassTokens, isHillSummited } from '@/lib/maps/catalogue';
import type { MapFellFeature, MapFellFeatureCollection } from '@/lib/maps/features';
import type { NationalPark } from '@/lib/maps/nationalParks';
import { formatCount, roundHalfUp } from '@/lib/ui/format';

export interface HillListRow {
  /** The list's token. */
  key: string;
  label: string;
  /** How many hills the list has in total. */
  count: number;
  colour: string;
}

const row = (key: string, label: string, count: number, colour?: string): HillListRow => ({
  key,
  label,
  count,
  colour: colour ?? CLASSIFICATION_COLOURS.get(key)!,
});

/** The hill lists that users can choose from, the best known first. */
export const PANEL_HILL_LISTS: readonly HillListRow[] = [
  row('wainwright', 'Wainwrights', 214, '#cc7c2e'),
  row('munro', 'Munros', 282),
  row('corbett', 'Corbetts', 222),
  row('graham', 'Grahams', 231),
  row('marilyn', 'Marilyns', 1998),
  row('hewitt', 'Hewitts', 521),
  row('fellranger', 'Fellrangers', 230, '#6466e1'),
  row('birkett', 'Birketts', 541),
  row('synge', 'Synges', 671),
  row('nuttall', 'Nuttalls', 440),
  row('donald', 'Donalds', 89),
  row('dales30', 'Dales 30', 28, '#94ca42'),
  row('simm', 'Simms', 2753, '#a28cf3'),
  row('dewey', 'Deweys', 418, '#68d1bf'),
  row('ethel', 'Ethels', 92, '#da7ff2'),
  row('arderin', 'Arderins', 409, '#9fecb1'),
  row('vandeleurlynam', 'Vandeleur-Lynams', 275, '#418c64'),
  row('sib', 'SIBs', 843, '#c1b6f8'),
  row('highland5', 'Highland 5s', 713, '#97a2b6'),
  row('wainwrightoutlying', 'Wainwright Outlying', 119, '#bb5c37'),
  row('munrotop', 'Munro Tops', 230, '#b86b58'),
  row('corbetttop', 'Corbett Tops', 453, '#438c50'),
  row('dartmoor300', 'Dartmoor 300', 27, '#be8861'),
  row('hump', 'Humps', 3784, '#db8146'),
  row('murdo', 'Murdos', 441, '#d05965'),
  row('tump', 'Tumps', 19_729, '#45736e'),
  row('buxtonlewis', 'Buxton & Lewis', 421, '#44549c'),
  row('manxmarilyn', 'Manx Marilyns', 5, '#9b665a'),
  row('trail100', 'Trail 100', 99, '#3a8467'),
];

/** A list is suggested for a national park if at least this many of its hills are there. */
const MIN_LOCAL_HILLS = 3;
const POPULAR = 8;

/** Splits the hill lists into those to suggest for the park in view, and the others. */
export function hillListSections(park: NationalPark | null) {
  const isLocal = ({ key }: HillListRow) => (park?.listCounts[key] ?? 0) >= MIN_LOCAL_HILLS;
  const local = PANEL_HILL_LISTS.filter(isLocal);
  if (local.length === 0) {
    return {
      isLocal: false,
      suggested: PANEL_HILL_LISTS.slice(0, POPULAR),
      more: PANEL_HILL_LISTS.slice(POPULAR),
    };
  }
  return { isLocal: true, suggested: local, more: PANEL_HILL_LISTS.filter((list) => !isLocal(list)) };
}

interface ListCount {
  total: number;
  summited: number;
}

export type HillListCounts = ReadonlyMap<string, ListCount>;

const HILLS_AT_ONCE = 4000;

/**
 * Counts the hills on every list, and how many of them the user has climbed. It goes through the 20,000 hills in
 * batches, so that the screen stays responsive.
 */
export async function countHillLists(
  { features }: MapFellFeatureCollection,
  summits: ReadonlySet<string> | null,
): Promise<HillListCounts> {
  // Count the hills by combination of lists first. There are only a few hundred combinations.
  const alike = new Map<readonly string[], ListCount>();
  for (const [at, hill] of features.entries()) {
    if (at % HILLS_AT_ONCE === 0) await wait(0);
    const lists = getFeatureLayerClassTokens(hill);
    const count = alike.get(lists) ?? { total: 0, summited: 0 };
    if (count.total === 0) alike.set(lists, count);
    count.total += 1;
    if (isHillSummited(hill, summits)) count.summited += 1;
  }
  const counts = new Map<string, ListCount>();
  for (const [lists, { total, summited }] of alike) {
    for (const list of lists) {
      const sum = counts.get(list) ?? { total: 0, summited: 0 };
      counts.set(list, { total: sum.total + total, summited: sum.summited + summited });
    }
  }
  return counts;
}

/** For example "12 / 282 (4%)". Null for a list without hills. `listTotal` is the service's own count. */
export function progressText(count: ListCount | undefined, listTotal: number | undefined): string | null {
  if (!count) return null;
  const total = listTotal || count.total;
  const percent = roundHalfUp((count.summited / total) * 100);
  return `${formatCount(count.summited)} / ${formatCount(total)} (${percent}%)`;
}

/** A list's hills, the highest first. */
export const hillsOfList = ({ features }: MapFellFeatureCollection, list: string): MapFellFeature[] =>
  features
    .filter((hill) => getFeatureLayerClassTokens(hill).includes(list))
    .sort((a, b) => Number(b.properties.metres) - Number(a.properties.metres));
