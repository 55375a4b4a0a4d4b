import { cutText, isObject, type JsonObject, readId, readRecords } from './read';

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

export const flag = (value: unknown) => value === true;
export const unlessFalse = (value: unknown) => value !== false;
export const id = (value: unknown) => readId(value, 200);

/** Cut at the limit; what stands in for a missing or empty text is null unless it is given. */
export function text(limit: number): (value: unknown) => string | null;
export function text(limit: number, otherwise: string): (value: unknown) => string;
export function text(limit: number, otherwise: string | null = null) {
  return (value: unknown) => cutText(value, limit) ?? otherwise;
}

/** The same without blanks around it. */
export const named =
  (otherwise: string, limit = 500) =>
  (value: unknown) =>
    cutText(value, limit)?.trim() || otherwise;

export const listOf =
  <Entry>(most: number, read: (entry: JsonObject, index: number) => Entry | null) =>
  (value: unknown): Entry[] =>
    readRecords(value, most, read);
