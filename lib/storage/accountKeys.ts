import { secureStore } from '@/platform/secureStore';

/** A user's id, checked to be safe in the names of keys, files and folders. */
export type AccountStorageOwner = string;

/** A name in the key store that belongs to one account. */
export type AccountScopedKey = string;

/** Returns the id if it is safe to use in names, or null. */
export function normaliseAccountStorageOwner(value: unknown): AccountStorageOwner | null {
  const owner = String(value ?? '').trim();
  return /^[\w-]{1,128}$/.test(owner) ? owner : null;
}

export function accountScopedStorageKey(owner: unknown, name: string): AccountScopedKey | null {
  const safeOwner = normaliseAccountStorageOwner(owner);
  const safeName = name.trim();
  return safeOwner && /^[\w.-]{1,160}$/.test(safeName) ? `scarrowden.account.${safeOwner}.${safeName}` : null;
}

/** Reads a value from the key store. A failed read gives null. */
export const readStored = (key: string): Promise<string | null> => secureStore.get(key).catch(() => null);

export async function currentAccountStorageOwner(): Promise<AccountStorageOwner | null> {
  return normaliseAccountStorageOwner(await readStored('user_id'));
}

/** Null if nobody is signed in: then there is no account to read or write anything for. */
export async function currentAccountScopedStorageKey(name: string): Promise<AccountScopedKey | null> {
  return accountScopedStorageKey(await currentAccountStorageOwner(), name);
}

/** The stored session token; a failed read and an emptied key count as signed out. */
export const readSessionToken = async () => (await readStored('api_token')) || null;
