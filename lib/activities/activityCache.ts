import { isObject } from '@/lib/api/read';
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

/** The account's own copy, or null. */
export async function readCachedActivity(id: string): Promise<ActivitySnapshot | null> {
  const record = await kept.read(await nameOf(id));
  const activity =
    record?.activityId === id && isObject(record) ? normaliseActivityDetail(record.activity) : null;
  return activity?.id === id ? { activity, ...readParts(record) } : null;
}

export const keepActivity = async (snapshot: ActivitySnapshot) =>
  kept.write(await nameOf(snapshot.activity.id), { activityId: snapshot.activity.id, ...snapshot });

export const forgetActivity = async (id: string) => kept.remove(await nameOf(id));
