import { readDateText, readNonNegative, readPositiveId, readTime } from '@/lib/api/read';
import { listOf, type Read, recordReader, text, trimmedText } from '@/lib/api/record';

const MAX_AT_ONCE = 5000;

/** An activity that the service has just imported, with all that the review shows. */
const readImported = recordReader(
  {
    id: readPositiveId,
    name: trimmedText(500),
    activityType: text(100),
    startTime: readDateText,
    /** Photos taken between the start and this time may belong to the activity. "" when unknown. */
    endTime: (value) => readDateText(value) ?? '',
    /** Metres. */
    distance: readNonNegative,
    ascent: (value) => (value == null ? null : readNonNegative(value)),
    /** Seconds. */
    duration: readNonNegative,
    /** The line as the service sends it. */
    mapPoints: text(2_000_000),
  },
  'id',
  'name',
  'startTime',
);

export type ImportedActivity = Read<typeof readImported>;

/** Reads one activity. A missing end is calculated from the start and the duration. */
export function normaliseImportedActivity(value: unknown): ImportedActivity | null {
  const activity = readImported(value);
  if (!activity || activity.endTime) return activity;
  // An absurd duration gives an invalid date.
  const end = readTime(Date.parse(activity.startTime) + activity.duration * 1000);
  return { ...activity, endTime: end === null ? '' : new Date(end).toISOString() };
}

export const normaliseImportedActivities = listOf(MAX_AT_ONCE, readImported);
