import { asObject, readDateText, readNonNegative, readRecords, readTime } from '@/lib/api/read';
import { idAsText, type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { renewRouteLibrary } from '@/lib/routes/routeLibrary';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { colours } from '@/lib/ui/theme';
import { activityPath } from './requests';

const MAX_BINNED = 5000;
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const BIN_MS = 7 * DAY_MS;

/** An activity in the bin, where it stays for a week. */
const readDeleted = recordReader(
  {
    id: idAsText,
    name: trimmedText(500),
    /** Distance and ascent are in metres, duration in seconds. */
    distance: readNonNegative,
    duration: readNonNegative,
    ascent: readNonNegative,
    activityType: rawText(100),
    deletedAt: (value) => readDateText(value) ?? new Date().toISOString(),
  },
  'id',
  'name',
);

export type DeletedActivity = Read<typeof readDeleted>;

export const normaliseBin = (reply: unknown): DeletedActivity[] =>
  readRecords(asObject(reply).binRoutes, MAX_BINNED, readDeleted);

export const loadBin = async (signal: AbortSignal) =>
  normaliseBin(await fetchJsonAsUser('/account/gpx', { signal }));

/** How much time an activity has left in the bin. The colour warns when it is short. */
export function binCountdown(deletedAt: string, now = Date.now()) {
  const passedMs = now - (readTime(deletedAt) ?? now);
  const leftMs = Math.max(0, BIN_MS - passedMs);
  const [days, hours] = [Math.ceil(leftMs / DAY_MS), Math.ceil(leftMs / HOUR_MS)];
  const countdownLabel =
    days > 1 ? `${days} days until deleted` : hours > 1 ? `${hours}h left` : 'Deletes soon';
  return {
    countdownLabel,
    urgencyColor: days <= 1 ? colours.error : days <= 3 ? colours.warning : colours.muted,
    /** How much of the week has passed, from 0 to 1. */
    passed: Math.min(1, Math.max(0, passedMs / BIN_MS)),
  };
}

export async function restoreLibraryActivity(id: string) {
  await requestAsUser(activityPath(id, '/restore'), { method: 'POST' });
  activityEdits.restore(id);
  activityAdded.emit();
  renewRouteLibrary();
}

export const deleteLibraryActivityForever = (id: string) =>
  requestAsUser(activityPath(id, '/permanent-delete'), { method: 'POST', deletes: true });
