import { metresBetween } from '../country/distances';
import type { Position } from '../country/grid';
import { isOnLand } from '../country/land';
import { pathNetwork, type WayKind, withSteps } from '../country/pathNetwork';

/** "trail" accepts a longer route to avoid roads, "shortest" doesn't. */
export type Preference = 'trail' | 'balanced' | 'shortest';

const COSTS: Record<Preference, Record<WayKind, number>> = {
  trail: { path: 1, lane: 1.3, road: 2.2, main: 4 },
  balanced: { path: 1, lane: 1.05, road: 1.3, main: 2 },
  shortest: { path: 1, lane: 1, road: 1, main: 1.05 },
};

/** The map has few paths, so routes may also cross open ground. A metre there counts for more. */
const OFF_WAY_M = 1500;
const FAR_OFF_WAY_M = 3000;
const OFF_WAY_COST = 2.2;
const MAX_ACROSS_M = 6000;
/** Roughly how many points near a place are tried for joining the path network. */
const JOINING_PLACES = 60;

/** A priority queue of points, cheapest first. */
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
  /** Points that the route has already used. They cost more, so that the route comes back another way. */
  walked?: ReadonlySet<number>;
}

const WALKED_COST = 5;

interface Search extends Choice {
  /** Possible first points, each with the cost of getting there. */
  starts: Map<number, number>;
  /** Possible last points, each with the remaining cost from there. */
  ends: Map<number, number>;
  goal: Position;
}

/** The cheapest route from any start to any end (A*), or null when they aren't connected. */
function cheapestWay({ starts, ends, goal, preference = 'trail', walked }: Search) {
  const { places, steps } = pathNetwork();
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

/** The cheapest route between two points of the path network, or null when they aren't connected. */
export const cheapestPathBetween = (from: number, to: number, choice: Choice = {}) =>
  cheapestWay({
    ...choice,
    starts: new Map([[from, 0]]),
    ends: new Map([[to, 0]]),
    goal: pathNetwork().places[to]!,
  })?.way ?? null;

export const lengthOf = (line: Position[]) =>
  line.slice(1).reduce((sum, place, i) => sum + metresBetween(line[i]!, place), 0);

/** Points where a walker can join the path network from a place, with the cost of getting there. */
function joinings(place: Position): Map<number, number> {
  const { near } = pathNetwork();
  const around = near(place, OFF_WAY_M);
  const found = around.length ? around : near(place, FAR_OFF_WAY_M);
  const stride = Math.ceil(found.length / JOINING_PLACES);
  return new Map(
    found.filter((_, i) => i % stride === 0).map(({ at, metres }) => [at, metres * OFF_WAY_COST]),
  );
}

const LOOK_FOR_SEA_M = 500;

/** Elevation profiles assume evenly spaced points, so every line gets one this often. */
const POINT_EVERY_M = 65;

/** One leg of a route: along paths if possible, else across open ground. Null when the sea is in the way. */
export function legBetween(from: Position, to: Position, preference: Preference): Position[] | null {
  const straightM = metresBetween(from, to);
  const [starts, ends] = [joinings(from), joinings(to)];
  const found = starts.size && ends.size ? cheapestWay({ starts, ends, goal: to, preference }) : null;
  const isShortcut = straightM <= MAX_ACROSS_M && straightM * OFF_WAY_COST < (found?.cost ?? Infinity);
  // Outside the national parks the map has few paths, so a straight line over land is accepted.
  if (isShortcut || (!found && withSteps([from, to], LOOK_FOR_SEA_M).every(isOnLand)))
    return withSteps([from, to], POINT_EVERY_M);
  return found && withSteps([from, ...found.way.map((at) => pathNetwork().places[at]!), to], POINT_EVERY_M);
}
