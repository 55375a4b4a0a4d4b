import {
  asObject,
  asText,
  cutText,
  isObject,
  type JsonObject,
  readCount,
  readId,
  readPositiveId,
  readRecords,
  readText,
} from './read';

/** Of the record's members, each with the way it is read. A reader may also look at the members beside it. */
type Members = Record<string, (value: unknown, beside: JsonObject) => unknown>;

/** The empty type at its end has editors and the compiler's messages show the members, not how they are read. */
type Described<All extends Members, Needed extends keyof All> = {
  [Name in keyof All]: Name extends Needed ? NonNullable<ReturnType<All[Name]>> : ReturnType<All[Name]>;
} & {};

/**
 * A record described once: how its members are read also says what they are. Null for anything that is no object, and
 * where a needed member is missing.
 */
export function recordReader<All extends Members, Needed extends keyof All = never>(
  members: All,
  ...needed: Needed[]
) {
  const readers = Object.entries(members);
  return (value: unknown): Described<All, Needed> | null => {
    if (!isObject(value)) return null;
    const record: JsonObject = {};
    for (const [name, read] of readers) record[name] = read(value[name], value);
    const isWhole = needed.every((name) => (record[name as string] ?? null) !== null);
    return isWhole ? (record as Described<All, Needed>) : null;
  };
}

/** The record that such a reader gives. */
export type Read<Reader extends (value: unknown) => unknown> = NonNullable<ReturnType<Reader>>;

/** A part that stands there even when it is missing from the reply: its members are then read as missing ones. */
export function part<All extends Members>(members: All) {
  const read = recordReader(members);
  return (value: unknown) => read(asObject(value))!;
}

export const flag = (value: unknown) => value === true;
export const unlessFalse = (value: unknown) => value !== false;
export const id = (value: unknown) => readId(value, 200);
export const count = (value: unknown) => readCount(value);

/** The number of a record as lists know it: as a text. */
export const listedId = (value: unknown) => readPositiveId(value)?.toString() ?? null;

interface TextReader {
  (limit?: number): (value: unknown) => string | null;
  (limit: number, otherwise: string): (value: unknown) => string;
}

/** Of texts up to a limit, with what stands in for a missing one. */
const textsBy = (read: (value: unknown, limit: number) => string | null) =>
  ((limit = Infinity, otherwise: string | null = null) =>
    (value: unknown) =>
      read(value, limit) ?? otherwise) as TextReader;

/** As it was written: "" is a text too. */
export const written = textsBy(asText);
/** As it was written, but "" is a missing text. */
export const text = textsBy(cutText);
/** Without the blanks around it. */
export const trimmed = textsBy(readText);

/** What somebody or something is called. It is cut first: a word behind 500 blanks is no name. */
export const named =
  (otherwise: string, limit = 500) =>
  (value: unknown) =>
    cutText(value, limit)?.trim() || otherwise;

export const listOf =
  <Entry>(most: number, read: (entry: JsonObject, index: number) => Entry | null) =>
  (value: unknown): Entry[] =>
    readRecords(value, most, read);
