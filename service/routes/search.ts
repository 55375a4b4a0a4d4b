import { metresBetween } from '../country/distances';
import type { Position } from '../country/grid';
import { isOnLand } from '../country/land';
import { type WayKind, ways, withSteps } from '../country/ways';

/** "trail" would rather walk further than on tarmac; "shortest" doesn't mind. */
export type Preference = 'trail' | 'balanced' | 'shortest';

const COSTS: Record<Preference, Record<WayKind, number>> = {
  trail: { path: 1, lane: 1.3, road: 2.2, main: 4 },
  balanced: { path: 1, lane: 1.05, road: 1.3, main: 2 },
  shortest: { path: 1, lane: 1, road: 1, main: 1.05 },
};

/** Ways on the map are few: one leaves them where it saves enough, and then every metre counts for more. */
const OFF_WAY_M = 1500;
const FAR_OFF_WAY_M = 3000;
const OFF_WAY_COST = 2.2;
const MOST_ACROSS_M = 6000;
/** Places to join the ways at are tried in so many distances. */
const JOINING_PLACES = 60;

/** Points waiting to be looked at, the cheapest first. */
function createHeap() {
  const items: { at: number; cost: number }[] = [];
  const isLess = (a: number, b: number) => items[a]!.cost < items[b]!.cost;
  const swap = (a: number, b: number) => {
    [items[a], items[b]] = [items[b]!, items[a]!];
  };
  return {
    push(at: number, cost: number) {
      let place = items.push({ at, cost }) - 1;
      while (place > 0 && isLess(place, (place - 1) >> 1)) {
        swap(place, (place - 1) >> 1);
        place = (place - 1) >> 1;
      }
    },
    pop() {
      const top = items[0];
      const last = items.pop();
      if (top === last || !last) return top;
      items[0] = last;
      for (let place = 0; ; ) {
        let least = place;
        for (const child of [2 * place + 1, 2 * place + 2]) {
          if (child < items.length && isLess(child, least)) least = child;
        }
        if (least === place) return top;
        swap(place, least);
        place = least;
      }
    },
  };
}

interface Choice {
  preference?: Preference;
  /** Points that have been walked already: coming back by another way is worth a detour. */
  walked?: ReadonlySet<number>;
}

const WALKED_COST = 5;

interface Search extends Choice {
  /** Points to begin at, each with what it costs to get there. */
  starts: Map<number, number>;
  /** Points to end at, each with what is left from there. */
  ends: Map<number, number>;
  goal: Position;
}

/** The cheapest way from any of the starts over any of the ends, or null when they aren't connected. */
function cheapestWay({ starts, ends, goal, preference = 'trail', walked }: Search) {
  const { places, steps } = ways();
  const costs = COSTS[preference];
  const spent = new Map(starts);
  const cameFrom = new Map<number, number>();
  const done = new Set<number>();
  const heap = createHeap();
  for (const [at, cost] of starts) heap.push(at, cost + metresBetween(places[at]!, goal));
  let best = { at: -1, cost: Infinity };
  for (let next = heap.pop(); next && next.cost < best.cost; next = heap.pop()) {
    const { at } = next;
    if (done.has(at)) continue;
    done.add(at);
    const sofar = spent.get(at)!;
    const whole = sofar + (ends.get(at) ?? Infinity);
    if (whole < best.cost) best = { at, cost: whole };
    for (const step of steps[at]!) {
      const again = walked?.has(step.to) ? WALKED_COST : 1;
      const cost = sofar + step.metres * costs[step.kind] * again;
      if (cost >= (spent.get(step.to) ?? Infinity)) continue;
      spent.set(step.to, cost);
      cameFrom.set(step.to, at);
      heap.push(step.to, cost + metresBetween(places[step.to]!, goal));
    }
  }
  if (best.at < 0) return null;
  const way = [best.at];
  for (let back = cameFrom.get(best.at); back !== undefined; back = cameFrom.get(back)) way.push(back);
  return { way: way.reverse(), cost: best.cost };
}

/** The cheapest way between two points of the ways, or null when they aren't connected. */
export const waysBetween = (from: number, to: number, choice: Choice = {}) =>
  cheapestWay({
    ...choice,
    starts: new Map([[from, 0]]),
    ends: new Map([[to, 0]]),
    goal: ways().places[to]!,
  })?.way ?? null;

export const lengthOf = (line: Position[]) =>
  line.slice(1).reduce((sum, place, i) => sum + metresBetween(line[i]!, place), 0);

/** Where the ways can be joined from a place, with what it costs to walk there. */
function joinings(place: Position): Map<number, number> {
  const { near } = ways();
  const around = near(place, OFF_WAY_M);
  const found = around.length ? around : near(place, FAR_OFF_WAY_M);
  const stride = Math.ceil(found.length / JOINING_PLACES);
  return new Map(
    found.filter((_, i) => i % stride === 0).map(({ at, metres }) => [at, metres * OFF_WAY_COST]),
  );
}

const LOOK_FOR_SEA_M = 500;

/** Profiles take the points of a line to be evenly spaced, on open ground too. */
const POINT_EVERY_M = 65;

/** One leg on foot: along the ways where they lead there, across open ground where they don't. Null over the sea. */
export function legBetween(from: Position, to: Position, preference: Preference): Position[] | null {
  const straightM = metresBetween(from, to);
  const [starts, ends] = [joinings(from), joinings(to)];
  const found = starts.size && ends.size ? cheapestWay({ starts, ends, goal: to, preference }) : null;
  const isShortcut = straightM <= MOST_ACROSS_M && straightM * OFF_WAY_COST < (found?.cost ?? Infinity);
  // Far from the parks the map draws few ways.
  if (isShortcut || (!found && withSteps([from, to], LOOK_FOR_SEA_M).every(isOnLand)))
    return withSteps([from, to], POINT_EVERY_M);
  return found && withSteps([from, ...found.way.map((at) => ways().places[at]!), to], POINT_EVERY_M);
}
