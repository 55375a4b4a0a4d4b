/** Readers of data from outside: the service's replies, stored files, links. None of them throws. */

export type JsonObject = Record<string, unknown>;

export const DEFAULT_LIST_BOUND = 10_000;

/** A JSON object: neither null nor a list. */
export const isObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const asObject = (value: unknown): JsonObject => (isObject(value) ? value : {});

/** The first `limit` characters of a string, which may be ""; null for anything else. */
export const asText = (value: unknown, limit?: number): string | null =>
  typeof value === 'string' ? value.slice(0, limit) : null;

/** Like `asText`, but null for "", too. */
export const asNonEmptyText = (value: unknown, limit: number): string | null => asText(value, limit) || null;

/** The record without its undefined fields. */
export const omitUndefined = <Fields extends object>(fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Fields;

export function parseJson(text: string | null | undefined): unknown {
  if (!text) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

const DECIMAL = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;

/**
 * Reads a number, which the service sometimes sends as a string. Blank strings, null and false give 0, true
 * gives 1. Anything else that isn't a finite decimal number gives undefined.
 */
export function readNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined;
  if (value === null || typeof value === 'boolean') return Number(value);
  if (typeof value !== 'string') return undefined;
  const text = value.trim();
  if (text === '') return 0;
  return DECIMAL.test(text) && Number.isFinite(Number(text)) ? Number(text) : undefined;
}

/** A number that may be missing: null, booleans and blank strings give null, where `readNumber` gives 0. */
export const readOptionalNumber = (value: unknown): number | null =>
  typeof value === 'number' || asText(value)?.trim() ? (readNumber(value) ?? null) : null;

/** A height, a distance, a count: never negative, and 0 when unknown. */
export const readNonNegative = (value: unknown): number => Math.max(0, readNumber(value) ?? 0);

/** A whole number, never negative and at most `max`. Unknown gives 0. */
export const readCount = (value: unknown, max = Infinity): number =>
  Math.min(max, Math.floor(readNonNegative(value)));

/** The first `limit` characters of the trimmed string; null for blank strings and anything else. */
export function readText(value: unknown, limit: number): string | null {
  if (typeof value !== 'string') return null;
  return value.trim().slice(0, limit) || null;
}

/** An identifier as text: the service sends some as numbers. */
export function readId(value: unknown, limit = 300): string | null {
  return typeof value === 'number' ? String(value) : readText(value, limit);
}

/** A record's numeric id: a whole number from 1, which may come as a string. Null for anything else. */
export function readPositiveId(value: unknown): number | null {
  const id = readNumber(value);
  return Number.isSafeInteger(id) && id! > 0 ? id! : null;
}

/** Converts a date string or a timestamp to milliseconds since 1970. Null if it isn't a valid date. */
export function readTime(value: unknown): number | null {
  if (typeof value !== 'string' && typeof value !== 'number') return null;
  const time = new Date(value).getTime();
  return Number.isNaN(time) ? null : time;
}

/** The string itself if it is a valid date, otherwise null. */
export const readDateText = (value: unknown): string | null =>
  readTime(asText(value)) === null ? null : asText(value, 100);

function bounded<Entry>(
  value: unknown,
  bound: unknown,
  isWanted: (entry: unknown) => entry is Entry,
): Entry[] {
  const limit =
    typeof bound === 'number' && Number.isFinite(bound) ? Math.max(0, Math.trunc(bound)) : DEFAULT_LIST_BOUND;
  const kept: Entry[] = [];
  if (!Array.isArray(value)) return kept;
  for (const entry of value) {
    if (kept.length >= limit) break;
    if (isWanted(entry)) kept.push(entry);
  }
  return kept;
}

/** The first `bound` objects of a list. Other entries are skipped and don't count. */
export const boundedObjectArray = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND) =>
  bounded(value, bound, isObject);

export const boundedStringArray = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND) =>
  bounded(value, bound, (entry): entry is string => typeof entry === 'string');

/** Reads the first `bound` objects of a list. Those for which `read` returns null are left out, but count. */
export const readRecords = <Entry>(
  value: unknown,
  bound: number,
  read: (entry: JsonObject, index: number) => Entry | null,
): Entry[] =>
  boundedObjectArray(value, bound)
    .map(read)
    .filter((entry) => entry !== null);
