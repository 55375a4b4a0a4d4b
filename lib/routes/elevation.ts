import { isObject, readNumber } from '@/lib/api/read';

/** `readNumber` turns null and blank texts into 0, but a missing height must not read as sea level. */
const readHeight = (value: unknown): number | undefined =>
  typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
    ? readNumber(value)
    : undefined;

/** One height in metres for each requested point, or null if any is missing. */
export function normaliseElevationResponse(reply: unknown, pointCount: number): number[] | null {
  const heights = isObject(reply) ? reply.elevation : null;
  if (!Array.isArray(heights) || heights.length !== pointCount) return null;
  const read = heights.map(readHeight);
  return read.every((height) => height !== undefined) ? (read as number[]) : null;
}
