import { isObject, parseJson } from '@/lib/api/read';
import { readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

const HOUR_MS = 3_600_000;

/** How long the first, second and third "Update later" lasts. There is no fourth. */
export const UPDATE_DEFERRAL_INTERVALS_MS = [HOUR_MS, 4 * HOUR_MS, 24 * HOUR_MS];

export const MAX_DEFERRAL_COUNT = UPDATE_DEFERRAL_INTERVALS_MS.length;

const KEY = 'scarrowden_update_defer_state_v1';

/** The update that the user defers: a version and where to get it. */
interface RequiredVersion {
  minVersion: string;
  updateUrl: string;
}

interface UpdateDeferralRecord extends RequiredVersion {
  /** Deferrals used, this one included. */
  deferCount: number;
  createdAt: number;
  expiresAt: number;
}

const isRecord = (value: unknown): value is UpdateDeferralRecord =>
  isObject(value) &&
  ['minVersion', 'updateUrl'].every((field) => typeof value[field] === 'string') &&
  ['deferCount', 'createdAt', 'expiresAt'].every((field) => typeof value[field] === 'number');

export const forgetDeferral = () => secureStore.remove(KEY).catch(() => {});

/** The last deferral of this update, even an expired one, because the next one is counted from it. */
export async function readDeferral(required: RequiredVersion): Promise<UpdateDeferralRecord | null> {
  const record = parseJson(await readStored(KEY));
  const isSame =
    isRecord(record) && record.minVersion === required.minVersion && record.updateUrl === required.updateUrl;
  return isSame ? record : null;
}

/** Defers the update once more. Resolves to the new count, or to null if all deferrals are used up. */
export async function recordDeferral({ minVersion, updateUrl }: RequiredVersion): Promise<number | null> {
  const used = (await readDeferral({ minVersion, updateUrl }))?.deferCount ?? 0;
  if (used >= MAX_DEFERRAL_COUNT) return null;
  const createdAt = Date.now();
  const intervalMs = UPDATE_DEFERRAL_INTERVALS_MS[used] ?? UPDATE_DEFERRAL_INTERVALS_MS.at(-1)!;
  const record: UpdateDeferralRecord = {
    minVersion,
    updateUrl,
    deferCount: used + 1,
    createdAt,
    expiresAt: createdAt + intervalMs,
  };
  await secureStore.set(KEY, JSON.stringify(record)).catch(() => {});
  return record.deferCount;
}
