import { seededRandom, seedOf } from './data';
import { METRES_PER_DEGREE } from './distances';
import type { Position } from './grid';

/** A position in metres on a flat plane, and a width. Good enough for shapes of a few kilometres. */
type Knot = [x: number, y: number, widthM: number];

function planeAround([lng, lat]: Position) {
  const across = METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180);
  return {
    to: ([toLng, toLat]: Position): [number, number] => [
      (toLng - lng) * across,
      (toLat - lat) * METRES_PER_DEGREE,
    ],
    from: ([x, y]: [number, number]): Position => [
      Number((lng + x / across).toFixed(5)),
      Number((lat + y / METRES_PER_DEGREE).toFixed(5)),
    ],
  };
}

/** A smooth curve through all knots (centripetal Catmull-Rom). It doesn't overshoot between distant knots. */
function curveThrough(knots: Knot[], steps: number): Knot[] {
  if (knots.length < 3) return knots;
  const mirrored = (end: Knot, next: Knot): Knot => [2 * end[0] - next[0], 2 * end[1] - next[1], end[2]];
  const all = [mirrored(knots[0]!, knots[1]!), ...knots, mirrored(knots.at(-1)!, knots.at(-2)!)];
  const curve: Knot[] = [];
  for (let at = 1; at < all.length - 2; at++) {
    const [a, b, c, d] = [all[at - 1]!, all[at]!, all[at + 1]!, all[at + 2]!];
    const gap = (from: Knot, to: Knot) => Math.sqrt(Math.hypot(to[0] - from[0], to[1] - from[1])) || 1e-6;
    const tb = gap(a, b);
    const tc = tb + gap(b, c);
    const td = tc + gap(c, d);
    for (let step = 0; step < steps; step++) {
      const t = tb + ((tc - tb) * step) / steps;
      const mix = (from: Knot, to: Knot, start: number, end: number): Knot => {
        const share = (t - start) / (end - start);
        const rest = 1 - share;
        return [
          from[0] * rest + to[0] * share,
          from[1] * rest + to[1] * share,
          from[2] * rest + to[2] * share,
        ];
      };
      const [ab, bc, cd] = [mix(a, b, 0, tb), mix(b, c, tb, tc), mix(c, d, tc, td)];
      curve.push(mix(mix(ab, bc, 0, tc), mix(bc, cd, tb, td), tb, tc));
    }
  }
  curve.push(knots.at(-1)!);
  return curve;
}

/** Bends each stretch between two knots, again and again, until all stretches are short. */
function meander(knots: Knot[], amount: number, straightM: number, random: () => number): Knot[] {
  const bent = knots.flatMap((knot, at): Knot[] => {
    const next = knots[at + 1];
    if (!next) return [knot];
    const [dx, dy] = [next[0] - knot[0], next[1] - knot[1]];
    if (Math.hypot(dx, dy) < straightM) return [knot];
    const aside = amount * (random() * 2 - 1);
    const middle: Knot = [knot[0] + dx / 2 - dy * aside, knot[1] + dy / 2 + dx * aside, knot[2]];
    return [knot, middle];
  });
  return bent.length === knots.length ? bent : meander(bent, amount, straightM, random);
}

/** A winding line through the places. The same name always gives the same line. */
export function windingLine(name: string, places: Position[], amount: number, straightM: number): Position[] {
  const plane = planeAround(places[0]!);
  const knots = places.map((place): Knot => [...plane.to(place), 0]);
  const bent = meander(knots, amount, straightM, seededRandom(seedOf(name)));
  return curveThrough(bent, 2).map(([x, y]) => plane.from([x, y]));
}

/** The outline of a lake or a wood, from its middle line and the widths along it. */
export function shoreAround(
  name: string,
  middle: { place: Position; widthM: number }[],
  roughness: number,
): Position[] {
  const random = seededRandom(seedOf(name));
  const plane = planeAround(middle[0]!.place);
  let knots = middle.map(({ place, widthM }): Knot => [...plane.to(place), widthM]);
  if (knots.length === 1) {
    const [x, y, widthM] = knots[0]!;
    const turn = random() * Math.PI;
    const [dx, dy] = [Math.cos(turn) * widthM * 0.15, Math.sin(turn) * widthM * 0.15];
    knots = [
      [x - dx, y - dy, widthM * 0.9],
      [x + dx, y + dy, widthM * 0.8],
    ];
  }
  if (knots.length === 2) {
    const [from, to] = [knots[0]!, knots[1]!];
    knots.splice(1, 0, [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2, ((from[2] + to[2]) / 2) * 1.1]);
  }
  const phases = [random(), random(), random()].map((phase) => phase * 2 * Math.PI);
  const wobble = (turn: number) =>
    1 +
    roughness * phases.reduce((sum, phase, at) => sum + Math.sin(turn * (at + 1) + phase) / (at + 1.5), 0);

  const spine = curveThrough(knots, 8);
  const left: [number, number][] = [];
  const right: [number, number][] = [];
  for (const [at, [x, y, widthM]] of spine.entries()) {
    const [before, after] = [spine[Math.max(0, at - 1)]!, spine[Math.min(spine.length - 1, at + 1)]!];
    const heading = Math.atan2(after[1] - before[1], after[0] - before[0]);
    const along = (at / spine.length) * 2 * Math.PI;
    const isEnd = at === 0 || at === spine.length - 1;
    // The ends are round: half a circle from one side to the other.
    const turns = isEnd ? [90, 60, 30, 0] : [90];
    const outward = at === 0 ? Math.PI : 0;
    for (const side of [1, -1]) {
      const points = turns.map((turn): [number, number] => {
        const spread = (turn * Math.PI) / 180;
        const angle = outward ? heading + Math.PI - side * spread : heading + side * spread;
        const reach = (widthM / 2) * wobble(along + side * 2);
        return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)];
      });
      const bank = side === 1 ? left : right;
      bank.push(...(at === 0 ? points.reverse() : points));
    }
  }
  const ring = [...left, ...right.reverse()].map(plane.from);
  return rounded([...ring, ring[0]!]);
}

/** Rounds the corners of a closed ring (Chaikin), so that a coarse coastline looks natural. */
export function rounded(ring: Position[]): Position[] {
  const soft = ring.slice(0, -1).flatMap(([lng, lat], at): Position[] => {
    const [nextLng, nextLat] = ring[at + 1]!;
    return [
      [lng * 0.75 + nextLng * 0.25, lat * 0.75 + nextLat * 0.25],
      [lng * 0.25 + nextLng * 0.75, lat * 0.25 + nextLat * 0.75],
    ];
  });
  return [...soft, soft[0]!];
}

export function boxAround(points: Position[]): [west: number, south: number, east: number, north: number] {
  let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [x, y] of points) {
    [west, east] = [Math.min(west, x), Math.max(east, x)];
    [south, north] = [Math.min(south, y), Math.max(north, y)];
  }
  return [west, south, east, north];
}

/** Whether a line from the place to the east crosses this edge. Inside a ring, it crosses an odd number. */
export const isCrossed = ([fromLng, fromLat]: Position, [toLng, toLat]: Position, [lng, lat]: Position) =>
  fromLat > lat !== toLat > lat && lng < fromLng + ((toLng - fromLng) * (lat - fromLat)) / (toLat - fromLat);

export const isInside = (ring: Position[], place: Position) =>
  ring.slice(1).filter((to, at) => isCrossed(ring[at]!, to, place)).length % 2 === 1;

const BESIDE_M = 50;

/** The nearest point on the shore of a lake, moved a little further onto the land. */
export function besideShore(ring: Position[], place: Position): Position {
  const plane = planeAround(place);
  const shore = ring.map(plane.to).map(([x, y]) => ({ x, y, away: Math.hypot(x, y) }));
  const { x, y, away } = shore.reduce((near, point) => (point.away < near.away ? point : near));
  const further = 1 + BESIDE_M / (away || 1);
  return plane.from([x * further, y * further]);
}
