import {
  asObject,
  asText,
  type JsonObject,
  readAmount,
  readDateText,
  readPositiveId,
  readRecords,
  readText,
  readTime,
} from '@/lib/api/read';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import { colours } from '@/lib/ui/theme';
import { activityPath } from './requests';

/** An activity in the bin, where it stays for a week. */
export interface DeletedActivity {
  id: string;
  name: string;
  /** Metres, seconds and metres. */
  distance: number;
  duration: number;
  ascent: number;
  activityType?: string;
  deletedAt: string;
}

const MOST_BINNED = 5000;
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const BIN_MS = 7 * DAY_MS;

function readDeleted(entry: JsonObject): DeletedActivity | null {
  const [id, name] = [readPositiveId(entry.id), readText(entry.name, 500)];
  if (!id || !name) return null;
  const activityType = asText(entry.activityType, 100);
  return {
    id: String(id),
    name,
    distance: readAmount(entry.distance),
    duration: readAmount(entry.duration),
    ascent: readAmount(entry.ascent),
    ...(activityType !== null && { activityType }),
    deletedAt: readDateText(entry.deletedAt) ?? new Date().toISOString(),
  };
}

export const normaliseBin = (reply: unknown): DeletedActivity[] =>
  readRecords(asObject(reply).binRoutes, MOST_BINNED, readDeleted);

export const loadBin = async (signal: AbortSignal) =>
  normaliseBin(await askAsUser('/account/gpx', { signal }));

/** How long an activity stays in the bin, and how pressing that is. */
export function binCountdown(deletedAt: string, now = Date.now()) {
  const passedMs = now - (readTime(deletedAt) ?? now);
  const leftMs = Math.max(0, BIN_MS - passedMs);
  const [days, hours] = [Math.ceil(leftMs / DAY_MS), Math.ceil(leftMs / HOUR_MS)];
  const label = days > 1 ? `${days} days until deleted` : hours > 1 ? `${hours}h left` : 'Deletes soon';
  return {
    label,
    colour: days <= 1 ? colours.error : days <= 3 ? colours.warning : colours.muted,
    /** The share of its week that is over. */
    passed: Math.min(1, Math.max(0, passedMs / BIN_MS)),
  };
}

export async function restoreFromBin(id: string) {
  await requestAsUser(activityPath(id, '/restore'), { method: 'POST' });
  activityEdits.restore(id);
  activityAdded.emit();
}

export const deleteForEver = (id: string) =>
  requestAsUser(activityPath(id, '/permanent-delete'), { method: 'POST', deletes: true });
