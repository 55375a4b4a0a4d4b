import {
  asNonEmptyText,
  asObject,
  asText,
  isObject,
  type JsonObject,
  readCount,
  readId,
  readPositiveId,
  readRecords,
  readText,
} from './read';

/** For each member of a record, the function that reads it. `beside` is the object that the member is in. */
type Members = Record<string, (value: unknown, beside: JsonObject) => unknown>;

/** The empty type at the end makes editors and error messages list the members with their types. */
type RecordOf<All extends Members, Needed extends keyof All> = {
  [Name in keyof All]: Name extends Needed ? NonNullable<ReturnType<All[Name]>> : ReturnType<All[Name]>;
} & {};

/**
 * Makes a function that reads one kind of record. The record's type follows from the functions that read its
 * members. The result is null if the value isn't an object, or if a needed member is missing.
 */
export function recordReader<All extends Members, Needed extends keyof All = never>(
  members: All,
  ...needed: Needed[]
) {
  const readers = Object.entries(members);
  return (value: unknown): RecordOf<All, Needed> | null => {
    if (!isObject(value)) return null;
    const record: JsonObject = {};
    for (const [name, read] of readers) record[name] = read(value[name], value);
    const isWhole = needed.every((name) => (record[name as string] ?? null) !== null);
    return isWhole ? (record as RecordOf<All, Needed>) : null;
  };
}

/** The type of the records that a reader returns. */
export type Read<Reader extends (value: unknown) => unknown> = NonNullable<ReturnType<Reader>>;

/** Like `recordReader`, but never null. If the object is missing, its members are read as missing. */
export function recordOrEmpty<All extends Members>(members: All) {
  const read = recordReader(members);
  return (value: unknown) => read(asObject(value))!;
}

export const isTrue = (value: unknown) => value === true;
export const isNotFalse = (value: unknown) => value !== false;
export const id = (value: unknown) => readId(value, 200);
export const count = (value: unknown) => readCount(value);

/** A record's numeric id as a string, which is how lists identify it. */
export const idAsText = (value: unknown) => readPositiveId(value)?.toString() ?? null;

interface TextReader {
  (limit?: number): (value: unknown) => string | null;
  (limit: number, otherwise: string): (value: unknown) => string;
}

/** Makes readers for text, with a limit on its length and a value for missing text. */
const textReader = (read: (value: unknown, limit: number) => string | null) =>
  ((limit = Infinity, otherwise: string | null = null) =>
    (value: unknown) =>
      read(value, limit) ?? otherwise) as TextReader;

/** Text exactly as it was sent. "" is kept. */
export const rawText = textReader(asText);
/** Text exactly as it was sent, but "" counts as missing. */
export const text = textReader(asNonEmptyText);
/** Text without spaces at its ends. Blank text counts as missing. */
export const trimmedText = textReader(readText);

/** A name. Unlike `trimmedText`, this applies the limit before it removes spaces. */
export const named =
  (otherwise: string, limit = 500) =>
  (value: unknown) =>
    asNonEmptyText(value, limit)?.trim() || otherwise;

export const listOf =
  <Entry>(max: number, read: (entry: JsonObject, index: number) => Entry | null) =>
  (value: unknown): Entry[] =>
    readRecords(value, max, read);
