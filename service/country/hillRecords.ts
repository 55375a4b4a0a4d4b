import type { Position } from './grid';
import { places } from './ground';
import type { Catalogue, Hill } from './hills';

const METRES_PER_FOOT = 0.3048;
const NEARBY_HILLS = 8;

export const feetOf = ({ metres }: Hill) => Math.round(metres / METRES_PER_FOOT);

/** The hill catalogue as GeoJSON for the map. */
export const hillCollection = ({ hills }: Catalogue) => ({
  type: 'FeatureCollection',
  features: hills.map((hill) => {
    const [first, second, third] = hill.lists;
    return {
      type: 'Feature',
      id: hill.slug,
      geometry: { type: 'Point', coordinates: hill.position },
      properties: {
        slug: hill.slug,
        name: hill.name,
        metres: hill.metres,
        feet: feetOf(hill),
        prominence: hill.prominence,
        area: hill.area,
        parentRange: hill.range,
        region: hill.regionName,
        gridRef: hill.gridRef,
        displayClass: first?.token ?? '',
        primaryClass: first?.label ?? '',
        class2: second?.token ?? '',
        class3: third?.token ?? '',
        classifications: hill.lists.map(({ label }) => label),
        ...Object.fromEntries(hill.lists.map(({ flag }) => [flag, true])),
      },
    };
  }),
});

interface Placed {
  position: Position;
}

/** The squared distance in degrees, which is enough to compare distances. */
function apart([lng, lat]: Position, { position }: Placed) {
  const east = (position[0] - lng) * Math.cos((lat * Math.PI) / 180);
  return east ** 2 + (position[1] - lat) ** 2;
}

function nearest<Thing extends Placed>(things: Thing[], from: Placed, count: number) {
  const best: { thing: Thing; distance: number }[] = [];
  for (const thing of things) {
    const distance = apart(from.position, thing);
    const isFar = best.length === count && distance >= best.at(-1)!.distance;
    if (isFar || thing === from) continue;
    best.push({ thing, distance });
    best.sort((a, b) => a.distance - b.distance).splice(count);
  }
  return best.map(({ thing }) => thing);
}

export function hillPage({ hills }: Catalogue, hill: Hill) {
  const [lng, lat] = hill.position;
  const towns = places().filter(({ kind }) => kind === 'town' || kind === 'city');
  return {
    slug: hill.slug,
    name: hill.name,
    lat,
    lng,
    metres: hill.metres,
    feet: feetOf(hill),
    prominence: hill.prominence,
    description: hill.text.join('\n\n'),
    classifications: hill.lists.map(({ label }) => label),
    nearbyFells: nearest(hills, hill, NEARBY_HILLS).map(({ name }) => name),
    trivia: hill.facts,
    area: hill.area,
    region: hill.regionName,
    parentRange: hill.range,
    nearestTown: nearest(towns, hill, 1)[0]!.name,
    geology: hill.rock,
    gridRef: hill.gridRef,
    imageUrl: `/practice/pictures/${hill.slug}.jpg?w=560&h=420`,
    imageCredit: 'Painted by Scarrowden',
    rank: null,
  };
}
