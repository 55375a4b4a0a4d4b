import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { createAccountFiles } from '@/lib/storage/accountFiles';
import { digests } from '@/platform/digests';
import { type ActivityDetail, normaliseActivityDetail } from './activityDetail';
import { type ActivityRecords, readParts } from './activityParts';

/** All that the page of one activity shows. */
export interface ActivitySnapshot extends ActivityRecords {
  activity: ActivityDetail;
}

const MEBIBYTE = 1024 ** 2;

const kept = createAccountFiles({
  folder: 'scarrowden-activity-cache-v1',
  version: 1,
  maxBytes: 8 * MEBIBYTE,
  pruned: { names: /^activity-[\da-f]{64}\.json$/i, most: 40, mostBytes: 48 * MEBIBYTE },
});

const nameOf = async (id: string) => `activity-${await digests.sha256Hex(id)}.json`;

/** The last ones are at hand without a look at the disk: back and forth between a feed and its walks. */
const recent = new Map<string, ActivitySnapshot>();
const MOST_RECENT = 8;
whenAccountChanges(() => recent.clear());

/** The account's own copy, or null. */
export async function readCachedActivity(id: string): Promise<ActivitySnapshot | null> {
  const atHand = recent.get(id);
  if (atHand) return atHand;
  const record = await kept.read(await nameOf(id));
  const activity = record?.activityId === id ? normaliseActivityDetail(record.activity) : null;
  return activity?.id === id ? { activity, ...readParts(record) } : null;
}

export async function keepActivity(snapshot: ActivitySnapshot) {
  const { activity, gpx, ...rest } = snapshot;
  const { id, mapPoints } = activity;
  recent.delete(id);
  recent.set(id, snapshot);
  if (recent.size > MOST_RECENT) recent.delete(recent.keys().next().value!);
  // Most have the same line again: a long walk would take twice as long to write.
  const isSameLine = gpx?.mapPoints?.line.length === mapPoints?.line.length;
  const figures = gpx && isSameLine ? { ...gpx, mapPoints: null } : gpx;
  await kept.write(await nameOf(id), { activityId: id, activity, ...rest, gpx: figures });
}

export async function forgetActivity(id: string) {
  recent.delete(id);
  await kept.remove(await nameOf(id));
}
