import { metresBetween, placeTowards } from '../country/distances';
import type { Position } from '../country/grid';
import { places } from '../country/ground';
import { heightAt } from '../country/heights';
import { pathNetwork } from '../country/pathNetwork';
import { cheapestPathBetween, lengthOf, type Preference } from './search';

const BEARINGS = 12;
const TRIES = 3;
/** Paths wind, so a route is about this much longer than the straight lines between its corners. */
const WINDING = 1.45;
const LOOK_AROUND_M = 1200;
const TO_THE_WAY_M = 3000;
const MAX_OFF_TARGET = 0.35;
const MAX_RETRACED = 0.45;
const MAX_ALTERNATIVES = 5;
/** Routes that go back the same way are only offered when there are fewer alternatives than this. */
const ENOUGH_ALTERNATIVES = 3;

export interface WalkWish {
  targetM: number;
  preference: Preference;
  /** Whether the route should go over summits instead of along valleys. */
  likesHills: boolean;
}

export interface GeneratedWalk {
  line: Position[];
  /** The points where the route starts, turns and ends. */
  corners: Position[];
  metres: number;
  /** The share of the route that is walked twice. */
  retraced: number;
}

/** A point of the path network near a place: the highest one for routes over hills, otherwise the lowest. */
function cornerNear(place: Position, likesHills: boolean): number | null {
  const around = pathNetwork().near(place, LOOK_AROUND_M);
  const candidates = around.filter((_, i) => i % Math.ceil(around.length / 25) === 0);
  const chosen = candidates
    .map(({ at }) => ({ at, metres: heightAt(pathNetwork().places[at]!) * (likesHills ? 1 : -1) }))
    .sort((a, b) => b.metres - a.metres)[0];
  return chosen?.at ?? pathNetwork().near(place, TO_THE_WAY_M)[0]?.at ?? null;
}

/** A route through the corners in order. Where possible, it doesn't use the same path twice. */
function roundThrough(corners: number[], preference: Preference): GeneratedWalk | null {
  const walked = new Set<number>();
  const way: number[] = corners.slice(0, 1);
  let again = 0;
  for (let i = 1; i < corners.length; i++) {
    const leg = cheapestPathBetween(corners[i - 1]!, corners[i]!, { preference, walked });
    if (!leg) return null;
    again += leg.slice(1, -1).filter((at) => walked.has(at)).length;
    for (const at of leg) walked.add(at);
    way.push(...leg.slice(1));
  }
  const line = way.map((at) => pathNetwork().places[at]!);
  if (line.length < 3) return null;
  return {
    line,
    corners: corners.map((at) => pathNetwork().places[at]!),
    metres: lengthOf(line),
    retraced: (2 * again) / line.length,
  };
}

const offTarget = ({ metres }: GeneratedWalk, targetM: number) => Math.abs(metres - targetM) / targetM;

/** Lower is better: close to the requested length, and little of it walked twice. */
const cost = (round: GeneratedWalk, { targetM }: WalkWish) => offTarget(round, targetM) + round.retraced;

const isNearTarget = (round: GeneratedWalk | null, { targetM }: WalkWish): round is GeneratedWalk =>
  round !== null && offTarget(round, targetM) <= MAX_OFF_TARGET;

/** The share of a route that is also part of another one. */
function shared(round: GeneratedWalk, other: GeneratedWalk): number {
  const known = new Set(other.line.map(String));
  return round.line.filter((place) => known.has(String(place))).length / round.line.length;
}

function bestOf(rounds: (GeneratedWalk | null)[], wish: WalkWish): GeneratedWalk[] {
  const chosen: GeneratedWalk[] = [];
  const fitting = rounds.filter((round) => isNearTarget(round, wish));
  for (const round of fitting.sort((a, b) => cost(a, wish) - cost(b, wish))) {
    const isNew = chosen.every((other) => shared(round, other) < 0.7);
    const most = round.retraced <= MAX_RETRACED ? MAX_ALTERNATIVES : ENOUGH_ALTERNATIVES;
    if (isNew && chosen.length < most) chosen.push(round);
  }
  return chosen;
}

/** Round walks from a place, in different directions. */
export function loopsFrom(start: Position, wish: WalkWish): GeneratedWalk[] {
  const home = pathNetwork().near(start, TO_THE_WAY_M)[0]?.at;
  if (home === undefined) return [];
  const bearings = Array.from({ length: BEARINGS }, (_, k) => (k * 2 * Math.PI) / BEARINGS);
  const thereAndBack = bearings.map((bearing) => {
    const far = placeTowards(start, wish.targetM / 2 / WINDING, bearing);
    const turn = cornerNear(far, wish.likesHills);
    return turn === null ? null : roundThrough([home, turn, home], wish.preference);
  });
  const rounds = bearings.map((bearing) => {
    let best: GeneratedWalk | null = null;
    let sideM = wish.targetM / 3 / WINDING;
    for (let round = 0; round < TRIES; round++) {
      const turns = [bearing, bearing + Math.PI / 3].map((angle) =>
        cornerNear(placeTowards(start, sideM, angle), wish.likesHills),
      );
      if (turns.includes(null)) break;
      const found = roundThrough([home, ...(turns as number[]), home], wish.preference);
      if (!found) break;
      if (!best || cost(found, wish) < cost(best, wish)) best = found;
      if (offTarget(found, wish.targetM) < 0.1) break;
      sideM *= Math.max(0.5, Math.min(2, wish.targetM / found.metres));
    }
    return best;
  });
  return bestOf([...rounds, ...thereAndBack], wish);
}

export interface FromPlace extends GeneratedWalk {
  /** The village where the route starts. */
  from: string;
}

/** Walks to a place from the villages around it, there and back or one way. */
export function walksTo(destination: Position, wish: WalkWish, isOneWay: boolean): FromPlace[] {
  const goal = pathNetwork().near(destination, TO_THE_WAY_M)[0]?.at;
  if (goal === undefined) return [];
  const reachM = wish.targetM / (isOneWay ? 1 : 2) / 1.3;
  const starts = places()
    .map((place) => ({ ...place, metres: metresBetween(place.position, destination) }))
    .filter(({ metres }) => metres > 500 && metres < reachM * 1.6)
    .sort((a, b) => Math.abs(a.metres - reachM) - Math.abs(b.metres - reachM))
    .slice(0, 8);
  const names = new Map<GeneratedWalk, string>();
  const rounds = starts.map(({ name, position }) => {
    const home = pathNetwork().near(position, TO_THE_WAY_M)[0]?.at;
    if (home === undefined) return null;
    const round = roundThrough(isOneWay ? [home, goal] : [home, goal, home], wish.preference);
    if (round) names.set(round, name);
    return round;
  });
  return bestOf(rounds, wish).map((round) => ({ ...round, from: names.get(round)! }));
}
