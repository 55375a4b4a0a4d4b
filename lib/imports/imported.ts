import { readAmount, readDateText, readPositiveId, readTime } from '@/lib/api/read';
import { listOf, type Read, recordReader, text, trimmed } from '@/lib/api/record';

const MOST_AT_ONCE = 5000;

/** An activity that the service has just made of something from elsewhere, as it is reviewed. */
const readImported = recordReader(
  {
    id: readPositiveId,
    name: trimmed(500),
    activityType: text(100),
    startTime: readDateText,
    /** Photos between the two times may belong to it. "" when it isn't known. */
    endTime: (value) => readDateText(value) ?? '',
    /** Metres. */
    distance: readAmount,
    ascent: (value) => (value == null ? null : readAmount(value)),
    /** Seconds. */
    duration: readAmount,
    /** The line as the service sends it. */
    mapPoints: text(2_000_000),
  },
  'id',
  'name',
  'startTime',
);

export type ImportedActivity = Read<typeof readImported>;

/** One that comes without an end has it from how long it took. */
export function normaliseImportedActivity(value: unknown): ImportedActivity | null {
  const activity = readImported(value);
  if (!activity || activity.endTime) return activity;
  // An absurd duration leads beyond all dates.
  const end = readTime(Date.parse(activity.startTime) + activity.duration * 1000);
  return { ...activity, endTime: end === null ? '' : new Date(end).toISOString() };
}

export const normaliseImportedActivities = listOf(MOST_AT_ONCE, readImported);
