import { onAccountChange } from '@/lib/session/onAccountChange';
import { createAccountFiles } from '@/lib/storage/accountFiles';
import { digests } from '@/platform/digests';
import { type ActivityDetail, normaliseActivityDetail } from './activityDetail';
import { type ActivityRecords, readParts } from './activityParts';

/** Everything that an activity's page shows. */
export interface ActivityDetailSnapshot extends ActivityRecords {
  activity: ActivityDetail;
}

const MEBIBYTE = 1024 ** 2;

const kept = createAccountFiles({
  folder: 'scarrowden-activity-cache-v1',
  version: 1,
  maxBytes: 8 * MEBIBYTE,
  pruned: { names: /^activity-[\da-f]{64}\.json$/i, max: 40, maxBytes: 48 * MEBIBYTE },
});

const nameOf = async (id: string) => `activity-${await digests.sha256Hex(id)}.json`;

/** The latest few stay in memory, so that going back and forth between activities needs no disk. */
const recent = new Map<string, ActivityDetailSnapshot>();
const MAX_RECENT = 8;
onAccountChange(() => recent.clear());

/** The signed-in account's copy of an activity, or null. */
export async function readCachedActivityDetail(id: string): Promise<ActivityDetailSnapshot | null> {
  const atHand = recent.get(id);
  if (atHand) return atHand;
  const record = await kept.read(await nameOf(id));
  const activity = record?.activityId === id ? normaliseActivityDetail(record.activity) : null;
  return activity?.id === id ? { activity, ...readParts(record) } : null;
}

/** Parts missing from `news` keep their cached values. Without the activity itself, nothing is cached. */
export async function updateCachedActivityDetail(id: string, news: Partial<ActivityDetailSnapshot>) {
  const nothing = readParts(null);
  // Reading a long walk from disk is slow, and rarely needed: the page usually passes every part.
  const isWhole = ['activity', ...Object.keys(nothing)].every((part) => part in news);
  const { activity, ...parts } = {
    ...nothing,
    ...(isWhole ? null : await readCachedActivityDetail(id)),
    ...news,
  };
  if (activity?.id !== id) return;
  recent.delete(id);
  recent.set(id, { activity, ...parts });
  if (recent.size > MAX_RECENT) recent.delete(recent.keys().next().value!);
  // The GPX statistics usually repeat the activity's line. Writing a long one twice would take twice the
  // time.
  const { gpx } = parts;
  const isSameLine = gpx?.mapPoints?.line.length === activity.mapPoints?.line.length;
  const figures = gpx && isSameLine ? { ...gpx, mapPoints: null } : gpx;
  await kept.write(await nameOf(id), { activityId: id, activity, ...parts, gpx: figures });
}

export async function deleteCachedActivityDetail(id: string) {
  recent.delete(id);
  await kept.remove(await nameOf(id));
}
