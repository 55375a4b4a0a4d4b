import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { offlinePacks } from '@/platform/offlinePacks';
import { appendOfflineMapDebugLog } from './diagnostics';
import { normalizeErrorMessage } from './downloadErrors';
import { toPackName } from './mapPack';
import { readOwnerRegistry, resolvePackOwner } from './packOwners';
import type { Downloads } from './packRecords';

/** Removes an area in any state, even one that only the phone's map store knows. */
export async function removeArea({ records, watch }: Downloads, name: string): Promise<void> {
  const pack = records.get(name);
  watch.forget(name);
  records.requestCancellation(name);
  if (!pack?.id && records.isCreating(name)) {
    // The store is still creating the area, so it can't be deleted yet. The cancellation stays set, and `createPack`
    // deletes the area as soon as it exists.
    records.remove(name);
    return;
  }
  void appendOfflineMapDebugLog(`Removing offline pack: ${name}`);
  try {
    const id = pack ? pack.id : await findStoredId(name, records.activeOwnerId);
    if (id) await deleteNativePack(id, name);
    records.remove(name);
  } catch (error) {
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Could not remove offline pack ${name}: ${text}`);
    throw new Error(`Could not remove this offline map area. ${text}`);
  } finally {
    records.clearCancellation(name);
  }
}

/** Deletes an area from the phone's map store. It's no error if the area is already gone. */
export async function deleteNativePack(id: string, name: string): Promise<void> {
  void appendOfflineMapDebugLog(`Deleting offline pack from native DB: ${name}`);
  try {
    await offlinePacks.delete(id);
  } catch (error) {
    if (await nativePackExists(id)) throw error;
    void appendOfflineMapDebugLog(`Native offline pack already gone, cleaning local state: ${name}`);
  }
}

/** Also returns true if the store can't be read. */
async function nativePackExists(id: string): Promise<boolean> {
  try {
    return (await offlinePacks.list()).some((pack) => pack.id === id);
  } catch (error) {
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Could not confirm native pack existence (${id}): ${text}`);
    return true;
  }
}

async function findStoredId(name: string, activeOwner: string | null): Promise<string | undefined> {
  const owner = activeOwner ?? (await currentAccountStorageOwner());
  const stored = await offlinePacks.list();
  const registry = await readOwnerRegistry();
  const isWanted = (pack: (typeof stored)[number]) =>
    toPackName(pack) === name && owner !== null && resolvePackOwner(pack, registry) === owner;
  return stored.find(isWanted)?.id;
}
