import {
  cutText,
  isObject,
  type JsonObject,
  readAmount,
  readNumber,
  readRecords,
  readText,
  readTime,
} from '@/lib/api/read';

/** An activity that the service has just made of something from elsewhere, as it is reviewed. */
export interface ImportedActivity {
  id: number;
  name: string;
  activityType: string | null;
  startTime: string;
  /** Photos between the two times may belong to it. */
  endTime: string;
  /** Metres. */
  distance: number;
  ascent: number | null;
  /** Seconds. */
  duration: number;
  /** The line as the service sends it. */
  mapPoints: string | null;
}

const MOST_AT_ONCE = 5000;

function readImported(value: JsonObject): ImportedActivity | null {
  const id = readNumber(value.id) ?? 0;
  const name = readText(value.name, 500);
  const start = readTime(cutText(value.startTime, 100));
  if (!Number.isSafeInteger(id) || id <= 0 || !name || start === null) return null;
  const duration = readAmount(value.duration);
  // An absurd duration leads beyond all dates.
  const end = readTime(cutText(value.endTime, 100)) ?? readTime(start + duration * 1000) ?? start;
  return {
    id,
    name,
    activityType: cutText(value.activityType, 100),
    startTime: new Date(start).toISOString(),
    endTime: new Date(end).toISOString(),
    distance: readAmount(value.distance),
    ascent: value.ascent == null ? null : readAmount(value.ascent),
    duration,
    mapPoints: cutText(value.mapPoints, 2_000_000),
  };
}

export const normaliseImportedActivity = (value: unknown): ImportedActivity | null =>
  isObject(value) ? readImported(value) : null;

export const normaliseImportedActivities = (list: unknown): ImportedActivity[] =>
  readRecords(list, MOST_AT_ONCE, readImported);
