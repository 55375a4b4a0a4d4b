import { fieldsOf, lazy, readLines } from './data';
import { type Position, positionOf } from './grid';
import { listsOf } from './lists';
import { makeUpHills } from './madeUpHills';
import { plainText } from './plainText';

export interface Hill {
  /** The hill's number in the catalogue, from 1. */
  id: number;
  slug: string;
  name: string;
  position: Position;
  metres: number;
  prominence: number;
  gridRef: string | null;
  lists: ReturnType<typeof listsOf>;
  region: string;
  regionName: string;
  country: string;
  area: string;
  range: string;
  rock: string;
  text: string[];
  facts: string[];
}

const CHOSEN_LISTS = new Map([
  ['W', 'wainwright'],
  ['M', 'munro'],
  ['D', 'donald'],
  ['E', 'ethel'],
  ['Y', 'dales30'],
  ['P', 'dartmoor300'],
  ['T', 'trail100'],
]);

/** "Sgùrr a' Mhàim" gives "sgurr-a-mhaim". */
const slugOf = (name: string) =>
  plainText(name)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

export type KnownHill = Omit<Hill, 'id'>;

export const knownHills = lazy(() => {
  const hills: KnownHill[] = [];
  let region = { region: '', regionName: '', country: '' };
  let place = { area: '', range: '', rock: '' };
  for (const line of readLines('hills.txt')) {
    const fields = fieldsOf(line.replace(/^[=\- *]+/, ''));
    if (line.startsWith('=')) {
      const [slug = '', regionName = '', country = ''] = fields;
      region = { region: slug, regionName, country };
    } else if (line.startsWith('-')) {
      const [area = '', range = '', rock = ''] = fields;
      place = { area, range, rock };
    } else if (line.startsWith('  *')) {
      hills.at(-1)!.facts.push(fields[0]!);
    } else if (line.startsWith(' ')) {
      hills.at(-1)!.text.push(fields[0]!);
    } else {
      const [name = '', gridRef = '', metres, prominence, letters = ''] = fields;
      const measures = {
        country: region.country,
        region: region.region,
        metres: Number(metres),
        prominence: Number(prominence),
        chosen: letters.split(' ').flatMap((letter) => CHOSEN_LISTS.get(letter) ?? []),
      };
      hills.push({
        ...region,
        ...place,
        slug: slugOf(name),
        name,
        position: positionOf(gridRef),
        metres: measures.metres,
        prominence: measures.prominence,
        gridRef,
        lists: listsOf(measures),
        text: [],
        facts: [],
      });
    }
  }
  return hills;
});

export interface Catalogue {
  hills: Hill[];
  bySlug: Map<string, Hill>;
  /** Activities refer to hills by name. */
  byName: Map<string, Hill>;
}

/** All known hills, or the first `count` of them. If `count` is larger, made-up hills fill the rest. */
export function catalogueOf(count = knownHills().length): Catalogue {
  const known = knownHills();
  const hills = [...known.slice(0, count), ...makeUpHills(known, count - known.length)].map((hill, at) => ({
    ...hill,
    id: at + 1,
  }));
  return {
    hills,
    bySlug: new Map(hills.map((hill) => [hill.slug, hill])),
    byName: new Map(hills.map((hill) => [hill.name, hill])),
  };
}
