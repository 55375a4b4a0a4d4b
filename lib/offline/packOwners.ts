import { isObject, parseJson } from '@/lib/api/read';
import { normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import type { StoredOfflinePack } from '@/platform/offlinePacks.types';
import { secureStore } from '@/platform/secureStore';
import { isTrackedPackName, toPackName } from './mapPack';

const REGISTRY_KEY = 'scarrowden.offline-pack-owners.v1';

/** Maps area names to accounts, for saved areas whose metadata doesn't name an owner. */
type OfflinePackOwnerRegistry = Map<string, string>;

/**
 * Returns null if the registry can't be read. The owners are then unknown, so no area may be assigned to an account.
 */
export async function readOwnerRegistry(): Promise<OfflinePackOwnerRegistry | null> {
  let text: string | null;
  try {
    text = await secureStore.get(REGISTRY_KEY);
  } catch {
    return null;
  }
  const registry: OfflinePackOwnerRegistry = new Map();
  const stored = parseJson(text);
  for (const [name, value] of Object.entries(isObject(stored) ? stored : {})) {
    const owner = normaliseAccountStorageOwner(value);
    if (owner && isTrackedPackName(name)) registry.set(name, owner);
  }
  return registry;
}

/**
 * Returns the account that owns the area. An area without an owner is assigned to `claimFor` and added to the registry.
 */
export function resolvePackOwner(
  pack: StoredOfflinePack,
  registry: OfflinePackOwnerRegistry | null,
  claimFor?: string,
): string | null {
  if ('ownerId' in pack.metadata) return normaliseAccountStorageOwner(pack.metadata.ownerId);
  const name = toPackName(pack);
  if (claimFor && registry && !registry.has(name)) registry.set(name, claimFor);
  return registry?.get(name) ?? null;
}

/** Returns the stored areas that belong to the account. Areas without an owner are assigned to it. */
export async function packsOwnedBy(owner: string, stored: StoredOfflinePack[]): Promise<StoredOfflinePack[]> {
  const registry = await readOwnerRegistry();
  const textOf = () => JSON.stringify(Object.fromEntries(registry ?? []));
  const before = textOf();
  const owned = stored.filter((pack) => resolvePackOwner(pack, registry, owner) === owner);
  const names = new Set(stored.map(toPackName));
  for (const name of registry?.keys() ?? []) if (!names.has(name)) registry?.delete(name);
  if (textOf() !== before) await secureStore.set(REGISTRY_KEY, textOf());
  return owned;
}
