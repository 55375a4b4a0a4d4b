import { isObject, type JsonObject, readFigure } from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/geo';
import {
  FELL_CLASSIFICATION_PRIORITY,
  type FellClassificationFlags,
  isTruthyClassificationFlag,
} from '@/lib/hills/classifications';

/** Readers of what the records of activities have in common. A place that is missing isn't 0, which is one. */
export function readLatitude(value: unknown): number | null {
  const degrees = readFigure(value) ?? undefined;
  return isLatitude(degrees) ? degrees : null;
}

export function readLongitude(value: unknown): number | null {
  const degrees = readFigure(value) ?? undefined;
  return isLongitude(degrees) ? degrees : null;
}

/** The hill lists whose flags are set; the others are left out. */
export const readListFlags = (fell: JsonObject): FellClassificationFlags =>
  Object.fromEntries(
    FELL_CLASSIFICATION_PRIORITY.filter((flag) => isTruthyClassificationFlag(fell[flag])).map((flag) => [
      flag,
      true,
    ]),
  );

/** Applies a reader to a JSON object; anything else is null. */
export const readerOf =
  <Part>(read: (raw: JsonObject) => Part) =>
  (raw: unknown): Part | null =>
    isObject(raw) ? read(raw) : null;
