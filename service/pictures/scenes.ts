import { seededRandom, seedOf } from '../country/data';
import { metresBetween, placeTowards } from '../country/distances';
import type { Position } from '../country/grid';
import { type KnownHill, knownHills } from '../country/hills';
import { HOURS, type Hour, WEATHERS, type Weather } from './light';

export interface Scene {
  /** The viewpoint, and the hill that it looks at. */
  from: Position;
  towards: Position;
  hour: Hour;
  weather: Weather;
  seed: number;
}

const [NEAREST_M, FARTHEST_M] = [2500, 12_000];
/** The distance of the viewpoint when there is no other hill to look from. */
const BESIDE_M = 5000;
/** Moves the viewpoint a little towards the target, off the flat top, for a clearer view. */
const BELOW_THE_TOP = 0.05;

/** Hills with a good view of this one. */
function viewpoints(target: KnownHill): KnownHill[] {
  return knownHills().filter((hill) => {
    const metres = metresBetween(hill.position, target.position);
    return metres > NEAREST_M && metres < FARTHEST_M && hill.metres > 0.45 * target.metres;
  });
}

/**
 * The scene that a name stands for, always the same. The parts of the name are separated by dots: first a
 * hill, then a time of day and a weather, in any order. Missing and unknown parts are chosen at random.
 * Example: "helvellyn.dawn.2".
 */
export function sceneOf(name: string): Scene {
  const parts = name.split('.');
  const random = seededRandom(seedOf(name));
  const pick = <Item>(items: Item[]) => items[Math.floor(random() * items.length)]!;
  const choose = <Item>(table: Record<string, Item>) =>
    table[parts.find((part) => Object.hasOwn(table, part)) ?? pick(Object.keys(table))]!;

  const target = knownHills().find(({ slug }) => slug === parts[0]) ?? pick(knownHills());
  const from =
    pick(viewpoints(target))?.position ?? placeTowards(target.position, BESIDE_M, random() * 2 * Math.PI);
  return {
    from: [
      from[0] + BELOW_THE_TOP * (target.position[0] - from[0]),
      from[1] + BELOW_THE_TOP * (target.position[1] - from[1]),
    ],
    towards: target.position,
    hour: choose(HOURS),
    weather: choose(WEATHERS),
    seed: Math.floor(random() * 2 ** 30),
  };
}
