import type { Feature, MultiLineString, MultiPolygon } from 'geojson';
import { lazy, readJson } from './data';
import type { Position } from './grid';
import { isCrossed } from './shapes';

/** The coastline of Britain, Ireland and northern France, and the border in Ireland. */
export const landFeatures = lazy(
  () => readJson('land.geo.json').features as [Feature<MultiPolygon>, Feature<MultiLineString>],
);

type Side = [from: Position, to: Position];

/** The edges of the coastline by tenth of a degree of latitude, so that a lookup checks only a few. */
const sidesByLatitude = lazy(() => {
  const bands = new Map<number, Side[]>();
  for (const [ring] of landFeatures()[0].geometry.coordinates as Position[][][]) {
    for (const [at, from] of ring!.slice(0, -1).entries()) {
      const to = ring![at + 1]!;
      const last = bandOf(Math.max(from[1], to[1]));
      for (let band = bandOf(Math.min(from[1], to[1])); band <= last; band++) {
        const sides = bands.get(band) ?? [];
        bands.set(band, sides);
        sides.push([from, to]);
      }
    }
  }
  return bands;
});

const bandOf = (lat: number) => Math.floor(lat * 10);

export function isOnLand(place: Position) {
  const sides = sidesByLatitude().get(bandOf(place[1])) ?? [];
  return sides.filter(([from, to]) => isCrossed(from, to, place)).length % 2 === 1;
}
