import type { Position } from '../maps/grid';
import { metresBetween, type WayKind, ways } from './ways';

/** "trail" would rather walk further than on tarmac; "shortest" doesn't mind. */
export type Preference = 'trail' | 'balanced' | 'shortest';

const COSTS: Record<Preference, Record<WayKind, number>> = {
  trail: { path: 1, lane: 1.3, road: 2.2, main: 4 },
  balanced: { path: 1, lane: 1.05, road: 1.3, main: 2 },
  shortest: { path: 1, lane: 1, road: 1, main: 1.05 },
};

/** How far off a way somebody may set out. */
const OFF_WAY_M = 3000;
const OFF_WAY_COST = 2.5;
/** Ways on the map are few: rather than round half a fell, one walks across it. */
const MOST_DETOUR = 3;
const ACROSS_M = 4000;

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

/** The cheapest way between two points of the ways, or null when they aren't connected. */
export function waysBetween(from: number, to: number, { preference = 'trail', walked }: Choice = {}) {
  const { places, steps } = ways();
  const costs = COSTS[preference];
  const goal = places[to]!;
  const spent = new Map([[from, 0]]);
  const cameFrom = new Map<number, number>();
  const done = new Set<number>();
  const heap = createHeap();
  heap.push(from, metresBetween(places[from]!, goal));
  for (let next = heap.pop(); next; next = heap.pop()) {
    const { at } = next;
    if (at === to) {
      const way = [to];
      for (let back = cameFrom.get(to); back !== undefined; back = cameFrom.get(back)) way.push(back);
      return way.reverse();
    }
    if (done.has(at)) continue;
    done.add(at);
    for (const step of steps[at]!) {
      const again = walked?.has(step.to) ? WALKED_COST : 1;
      const cost = spent.get(at)! + step.metres * costs[step.kind] * again;
      if (cost >= (spent.get(step.to) ?? Infinity)) continue;
      spent.set(step.to, cost);
      cameFrom.set(step.to, at);
      heap.push(step.to, cost + metresBetween(places[step.to]!, goal));
    }
  }
  return null;
}

export const lengthOf = (line: Position[]) =>
  line.slice(1).reduce((sum, place, i) => sum + metresBetween(line[i]!, place), 0);

/** One leg on foot: along the ways where they lead there, across open ground where they don't. Null over the sea. */
export function legBetween(from: Position, to: Position, preference: Preference): Position[] | null {
  const { places, near } = ways();
  const straightM = metresBetween(from, to);
  const across = straightM <= ACROSS_M ? [from, to] : null;
  const [start, end] = [near(from, OFF_WAY_M)[0], near(to, OFF_WAY_M)[0]];
  if (!start || !end) return across;
  if ((start.metres + end.metres) * OFF_WAY_COST > straightM * MOST_DETOUR) return across ?? [from, to];
  const way = waysBetween(start.at, end.at, { preference });
  if (!way) return across;
  const line = [from, ...way.map((at) => places[at]!), to];
  return across && lengthOf(line) > straightM * MOST_DETOUR + 300 ? across : line;
}
