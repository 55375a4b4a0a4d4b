import { seededRandom } from './data';
import type { KnownHill } from './hills';
import { isOnLand } from './land';
import { listsOf } from './lists';

const FIRST = [
  'Black',
  'Long',
  'High',
  'Raven',
  'Great',
  'Little',
  'White',
  'Red',
  'Grey',
  'Stony',
  'Wether',
];
const MIDDLE = ['', '', ' Moss', ' Cairn', ' Gill', ' Burn', ' Stone', ' Birk', ' Hart', ' Goat', ' Wind'];
const LAST = [
  'Fell',
  'Hill',
  'Pike',
  'Knott',
  'Law',
  'Edge',
  'Top',
  'Seat',
  'How',
  'Crag',
  'Brae',
  'Rigg',
  'Dodd',
];

/**
 * Makes up hills, to try the map with a catalogue of realistic size. They are the same in every run. They lie
 * around the known hills, are lower, and have realistic names and lists.
 */
export function makeUpHills(known: KnownHill[], count: number): KnownHill[] {
  const random = seededRandom(1865);
  const pick = <Item>(items: Item[]) => items[Math.floor(random() * items.length)]!;
  const hills: KnownHill[] = [];
  while (hills.length < count) {
    const near = pick(known);
    const distance = 0.55 * random() ** 1.5;
    const bearing = random() * 2 * Math.PI;
    const lng = near.position[0] + distance * 1.7 * Math.cos(bearing);
    const lat = near.position[1] + distance * Math.sin(bearing);
    const lower = 0.25 + 0.7 * random() * (1 - distance);
    const metres = Math.max(110, Math.round(near.metres * lower));
    const prominence = Math.round(15 + Math.min(metres - 20, 260) * random() ** 3);
    const name = `${pick(FIRST)}${pick(MIDDLE)} ${pick(LAST)}`;
    if (!isOnLand([lng, lat])) continue;

    const { region, regionName, country, area, range, rock } = near;
    hills.push({
      slug: `${name.toLowerCase().replaceAll(' ', '-')}-${hills.length + 1}`,
      name,
      position: [Number(lng.toFixed(5)), Number(lat.toFixed(5))],
      metres,
      prominence,
      gridRef: null,
      lists: listsOf({ country, region, metres, prominence, chosen: [] }),
      region,
      regionName,
      country,
      area,
      range,
      rock,
      text: [],
      facts: [],
    });
  }
  return hills;
}
