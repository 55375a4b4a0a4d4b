import { seededRandom, seedOf } from '../country/data';
import { placeTowards } from '../country/distances';
import type { Position } from '../country/grid';
import { moveOutOfLakes } from '../country/ground';
import type { KnownHill } from '../country/hills';
import { isOnLand } from '../country/land';
import { windingLine } from '../country/shapes';
import type { Place } from './walks';

const VALLEY_M = 160;
const KNOTS_A_LEG = 8;
const LOOKS = 24;
const MAX_TRIES = 60;

const isDry = (place: Position) => isOnLand(place) && moveOutOfLakes([place])[0] === place;

/** Whether the straight line between two places stays out of the sea and the lakes. */
const isDryWay = (from: Position, to: Position) =>
  Array.from({ length: LOOKS }, (_, at): Position => {
    const share = at / (LOOKS - 1);
    return [from[0] + share * (to[0] - from[0]), from[1] + share * (to[1] - from[1])];
  }).every(isDry);

/** A route over the hills in order. It starts in the valley and comes back to the same place another way. */
export function routeOverHills(hills: KnownHill[], name: string): Place[] {
  const random = seededRandom(seedOf(name));
  const [first, last] = [hills[0]!, hills.at(-1)!];
  const somewhere = () => placeTowards(first.position, 2200 + 1000 * random(), random() * 2 * Math.PI);
  const starts = Array.from({ length: MAX_TRIES }, somewhere);
  const start =
    starts.find((place) => isDryWay(place, first.position) && isDryWay(last.position, place)) ?? starts[0]!;
  const ground = Math.min(VALLEY_M, first.metres / 3);
  const onTheWayBack: Position = [
    (last.position[0] + start[0]) / 2 + 0.008,
    (last.position[1] + start[1]) / 2 - 0.004,
  ];
  return joined(name, [
    { position: start, metres: ground },
    ...hills,
    { position: onTheWayBack, metres: (last.metres + ground) / 2.4 },
    { position: start, metres: ground },
  ]);
}

/** A route round a hill, below its top. */
export function routeAroundHill(hill: KnownHill, name: string): Place[] {
  const turn = seededRandom(seedOf(name))() * 2 * Math.PI;
  const stops = [0, 1, 2, 3, 4, 5, 0].map((stop) => ({
    position: placeTowards(hill.position, 900 + 350 * Math.sin(stop * 2.1), turn + (stop * Math.PI) / 3),
    metres: hill.metres * (0.45 + 0.08 * Math.sin(stop)),
  }));
  return joined(name, stops);
}

/** Joins the stops with winding paths that dip a little between two tops. */
function joined(name: string, stops: Pick<KnownHill, 'position' | 'metres'>[]): Place[] {
  return stops.slice(0, -1).flatMap((from, leg) => {
    const to = stops[leg + 1]!;
    const line = moveOutOfLakes(windingLine(`${name} ${leg}`, [from.position, to.position], 0.12, 300));
    const dip = 0.22 * Math.min(from.metres, to.metres);
    const step = Math.max(1, Math.ceil(line.length / KNOTS_A_LEG));
    const knots = line.filter((_, at) => at % step === 0);
    return knots.map(([lng, lat], at): Place => {
      const share = at / knots.length;
      const metres = from.metres + share * (to.metres - from.metres) - dip * Math.sin(share * Math.PI);
      return [lat, lng, Math.max(5, metres)];
    });
  });
}
