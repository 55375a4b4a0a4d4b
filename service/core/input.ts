import type { Context } from 'hono';
import { Refusal } from './http';

export type Fields = Record<string, unknown>;

export const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const UNREADABLE = 'The request could not be read.';

/**
 * On a slow connection the body arrives long after the request began. Check permissions only after this call,
 * because they may change in the meantime.
 */
export async function readBody(context: Context): Promise<Fields> {
  const body = await context.req.json().catch(() => null);
  if (!isFields(body)) throw new Refusal(400, UNREADABLE);
  return body;
}

/** The fields and files of a form. */
export const readForm = (context: Context) =>
  context.req.parseBody().catch(() => {
    throw new Refusal(400, UNREADABLE);
  });

/** Returns the value if it is a text of 1 to `max` characters, and throws a refusal otherwise. */
export function text(value: unknown, max: number, refusal: string): string {
  if (typeof value !== 'string' || !value.trim() || value.length > max) throw new Refusal(400, refusal);
  return value;
}

/** Returns the value if it is a text, and an empty text otherwise. */
export const asText = (value: unknown): string => (typeof value === 'string' ? value : '');

/** Turns a report into JSON of at most `max` characters, to store it unchanged. */
export function asJson(value: unknown, max: number, refusal: string): string {
  let json = '';
  try {
    json = JSON.stringify(value) ?? '';
  } catch {
    // The value is nested too deeply for JSON.stringify.
  }
  if (!json || json.length > max) throw new Refusal(400, refusal);
  return json;
}

/** Returns the value if it is a number of 0 or more, and throws a refusal otherwise. */
export function amount(value: unknown, refusal: string): number {
  if (typeof value !== 'number' || !Number.isFinite(value) || value < 0) throw new Refusal(400, refusal);
  return value;
}

export const isId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) > 0;

const MAX_PAGE_SIZE = 100;

/** Reads "page" (from 1) and "limit" from the query. */
export function readPage(context: Context) {
  const page = Number(context.req.query('page') ?? 1);
  const limit = Number(context.req.query('limit') ?? 30);
  if (!isId(page) || !isId(limit) || limit > MAX_PAGE_SIZE) {
    throw new Refusal(400, 'That page does not exist.');
  }
  return {
    /** For "LIMIT ? OFFSET ?". The extra row shows whether there is another page. */
    range: [limit + 1, (page - 1) * limit] as const,
    take<Row>(rows: Row[]) {
      const hasMore = rows.length > limit;
      return {
        rows: rows.slice(0, limit),
        pagination: { page, hasMore, nextPage: hasMore ? page + 1 : null },
      };
    },
  };
}
