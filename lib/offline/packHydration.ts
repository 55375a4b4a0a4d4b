import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { offlinePacks } from '@/platform/offlinePacks';
import type { StoredOfflinePack } from '@/platform/offlinePacks.types';
import { appendOfflineMapDebugLog } from './diagnostics';
import { normalizeErrorMessage } from './downloadErrors';
import { packFieldsOf } from './downloadWatch';
import { describedPack, isTrackedPackName, isUnfinished, type OfflineMapPack, toPackName } from './mapPack';
import { packsOwnedBy } from './packOwners';
import type { Downloads } from './packRecords';
import { offlinePackComplete } from './packStyles';

const UNREADABLE = 'Could not read pack status: ';

/**
 * The error that ended an area's download. An unreadable status doesn't count, because the status is being read again.
 */
const failureOf = (pack?: OfflineMapPack): string | null =>
  pack?.error?.startsWith(UNREADABLE) ? null : (pack?.error ?? null);

/** Reads the account's areas from the phone's map store and resumes unfinished downloads. */
export async function hydratePacks(
  { records, watch }: Downloads,
  owner: string,
  isLatest: () => boolean,
): Promise<void> {
  const before = records.held();
  const stored = (await offlinePacks.list()).filter((pack) => isTrackedPackName(toPackName(pack)));
  const owned = await packsOwnedBy(owner, stored);
  const read = await Promise.all(owned.map((pack) => hydratePack(pack, before.get(toPackName(pack)))));

  const isSameAccount = (await currentAccountStorageOwner()) === owner && records.activeOwnerId === owner;
  if (!isLatest() || !isSameAccount) return;
  records.merge(read, new Set(stored.map(toPackName)), before);

  await Promise.all(
    owned.map(async (pack) => {
      const name = toPackName(pack);
      const held = records.get(name);
      if (!held || !isUnfinished(held)) return;
      try {
        await watch.observeNativePack(name, owner, pack);
      } catch (error) {
        const text = normalizeErrorMessage(error);
        void appendOfflineMapDebugLog(`Could not observe resumed offline pack ${name}: ${text}`);
      }
    }),
  );

  async function hydratePack(pack: StoredOfflinePack, previous?: OfflineMapPack): Promise<OfflineMapPack> {
    const name = toPackName(pack);
    const known = { ...describedPack(pack), name };
    try {
      let status = await pack.status();
      let resumeError: string | null = null;
      if (status.state === 'inactive' && !offlinePackComplete(status) && !failureOf(previous)) {
        resumeError = await watch.maybeResumePack(name, pack);
        status = await pack.status();
      }
      const figures = packFieldsOf(status);
      return {
        ...known,
        ...figures,
        bounds: pack.bounds,
        error: figures.complete ? null : (resumeError ?? failureOf(previous)),
        statusMessage: figures.complete || resumeError ? null : (previous?.statusMessage ?? null),
      };
    } catch (error) {
      const text = normalizeErrorMessage(error);
      void appendOfflineMapDebugLog(`Could not hydrate offline pack: ${name} (${text})`);
      // A complete area still works, even if its status can't be read at the moment.
      if (previous?.complete) return previous;
      return {
        ...known,
        percentage: 0,
        sizeBytes: 0,
        complete: false,
        styleURL: null,
        bounds: null,
        error: UNREADABLE + text,
        statusMessage: null,
      };
    }
  }
}
