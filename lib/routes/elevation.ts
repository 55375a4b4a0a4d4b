import { isObject, readOptionalNumber } from '@/lib/api/read';

/** One height in metres for each requested point, or null if any is missing. */
export function normaliseElevationResponse(reply: unknown, pointCount: number): number[] | null {
  const heights = isObject(reply) ? reply.elevation : null;
  if (!Array.isArray(heights) || heights.length !== pointCount) return null;
  const read = heights.map(readOptionalNumber);
  return read.every((height) => height !== null) ? read : null;
}
