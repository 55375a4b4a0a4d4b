/** Readers of data from outside: the service's replies, stored files, links. None of them throws. */

export type JsonObject = Record<string, unknown>;

export const DEFAULT_LIST_BOUND = 10_000;

/** A JSON object: neither null nor a list. */
export const isObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const asObject = (value: unknown): JsonObject => (isObject(value) ? value : {});

/** The first `limit` units of a text as it came, also of "", or null for anything else. */
export const asText = (value: unknown, limit?: number): string | null =>
  typeof value === 'string' ? value.slice(0, limit) : null;

/** The same, but null for "" too. */
export const cutText = (value: unknown, limit: number): string | null => asText(value, limit) || null;

/** The record without its undefined fields. */
export const withoutAbsent = <Fields extends object>(fields: Fields): Fields =>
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
 * The service writes some numbers as texts. Blank texts, null and false read as 0, true as 1; anything that is
 * no decimal number, infinities included, gives undefined.
 */
export function readNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined;
  if (value === null || typeof value === 'boolean') return Number(value);
  if (typeof value !== 'string') return undefined;
  const text = value.trim();
  if (text === '') return 0;
  return DECIMAL.test(text) && Number.isFinite(Number(text)) ? Number(text) : undefined;
}

/** A figure that may be missing: null, flags and blank texts are none, where `readNumber` has 0. */
export const readFigure = (value: unknown): number | null =>
  typeof value === 'number' || asText(value)?.trim() ? (readNumber(value) ?? null) : null;

/** A height, a distance, a count: never negative, and 0 when unknown. */
export const readAmount = (value: unknown): number => Math.max(0, readNumber(value) ?? 0);

/** How many there are of something. */
export const readCount = (value: unknown, most = Infinity): number =>
  Math.min(most, Math.floor(readAmount(value)));

/** The first `limit` units of a trimmed text, or null for anything else and for blank texts. */
export function readText(value: unknown, limit: number): string | null {
  if (typeof value !== 'string') return null;
  return value.trim().slice(0, limit) || null;
}

/** An identifier as text: the service sends some as numbers. */
export function readId(value: unknown, limit = 300): string | null {
  return typeof value === 'number' ? String(value) : readText(value, limit);
}

/** The number of a record: a whole one from 1 on, also when it comes as a text. Null for anything else. */
export function readPositiveId(value: unknown): number | null {
  const id = readNumber(value);
  return Number.isSafeInteger(id) && id! > 0 ? id! : null;
}

/** Milliseconds since the epoch of a date text or number, or null. */
export function readTime(value: unknown): number | null {
  if (typeof value !== 'string' && typeof value !== 'number') return null;
  const time = new Date(value).getTime();
  return Number.isNaN(time) ? null : time;
}

/** A text that names a moment, or null. */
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

/** The first objects of a list, at most the bound; other entries don't count. */
export const boundedObjectArray = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND) =>
  bounded(value, bound, isObject);

export const boundedStringArray = (value: unknown, bound: unknown = DEFAULT_LIST_BOUND) =>
  bounded(value, bound, (entry): entry is string => typeof entry === 'string');

/**
 * Records from a list. The bound counts the objects that are read, also those that give no record, and the index
 * counts them too.
 */
export const readRecords = <Entry>(
  value: unknown,
  bound: number,
  read: (entry: JsonObject, index: number) => Entry | null,
): Entry[] =>
  boundedObjectArray(value, bound)
    .map(read)
    .filter((entry) => entry !== null);
