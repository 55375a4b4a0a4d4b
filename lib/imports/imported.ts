import {
  cutText,
  isObject,
  type JsonObject,
  readAmount,
  readDateText,
  readPositiveId,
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
  /** Photos between the two times may belong to it. "" when it isn't known. */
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
  const [id, name, startTime] = [
    readPositiveId(value.id),
    readText(value.name, 500),
    readDateText(value.startTime),
  ];
  if (!id || !name || !startTime) return null;
  return {
    id,
    name,
    activityType: cutText(value.activityType, 100),
    startTime,
    endTime: readDateText(value.endTime) ?? '',
    distance: readAmount(value.distance),
    ascent: value.ascent == null ? null : readAmount(value.ascent),
    duration: readAmount(value.duration),
    mapPoints: cutText(value.mapPoints, 2_000_000),
  };
}

/** One that comes without an end has it from how long it took. */
export function normaliseImportedActivity(value: unknown): ImportedActivity | null {
  const activity = isObject(value) ? readImported(value) : null;
  if (!activity || activity.endTime) return activity;
  // An absurd duration leads beyond all dates.
  const end = readTime(Date.parse(activity.startTime) + activity.duration * 1000);
  return { ...activity, endTime: end === null ? '' : new Date(end).toISOString() };
}

export const normaliseImportedActivities = (list: unknown): ImportedActivity[] =>
  readRecords(list, MOST_AT_ONCE, readImported);
