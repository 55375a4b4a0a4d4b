import { seededRandom, seedOf } from '../country/data';
import { metresBetween, placeTowards } from '../country/distances';
import type { Position } from '../country/grid';
import { type KnownHill, knownHills } from '../country/hills';
import { HOURS, type Hour, WEATHERS, type Weather } from './light';

export interface Scene {
  /** Where the painter stands, and what for. */
  from: Position;
  towards: Position;
  hour: Hour;
  weather: Weather;
  seed: number;
}

const [NEAREST_M, FARTHEST_M] = [2500, 12_000];
/** A lonely hill is looked at from the open country round it. */
const BESIDE_M = 5000;
/** Some way down from the top, where the ground falls away and the view opens. */
const BELOW_THE_TOP = 0.05;

/** The hills that one would climb to look at this one. */
function viewpoints(target: KnownHill): KnownHill[] {
  return knownHills().filter((hill) => {
    const metres = metresBetween(hill.position, target.position);
    return metres > NEAREST_M && metres < FARTHEST_M && hill.metres > 0.45 * target.metres;
  });
}

/**
 * The scene that a name stands for, always the same. The name's parts are separated by dots: a hill to look at, then
 * an hour and a weather, in any order. What is missing, and anything else, is left to chance: "helvellyn.dawn.2".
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
