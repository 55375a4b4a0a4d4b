import { readFileSync } from 'node:fs';

export const readShipped = (file: string) => readFileSync(new URL(`../data/${file}`, import.meta.url));

const read = (file: string) => readShipped(file).toString('utf8');

export const readJson = (file: string) => JSON.parse(read(file));

/** The lines of a data file, without comments and blank lines. */
export const readLines = (file: string) =>
  read(file)
    .split('\n')
    .filter((line) => line.trim() && !line.startsWith(';'));

export const fieldsOf = (line: string) => line.split('|').map((field) => field.trim());

/** Calls `make` on first use and keeps the result, so that the service starts quickly. */
export function lazy<Thing>(make: () => Thing): () => Thing {
  let made: { thing: Thing } | undefined;
  return () => {
    made ??= { thing: make() };
    return made.thing;
  };
}

/** Random numbers from 0 to 1, the same sequence in every run (mulberry32). */
export function seededRandom(seed: number) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

export const seedOf = (text: string) =>
  [...text].reduce((hash, letter) => (Math.imul(hash, 31) + letter.codePointAt(0)!) | 0, 7);
