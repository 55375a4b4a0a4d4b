import { secureStore } from '@/platform/secureStore';

/** A user's id in the form that may name keys, files and folders. */
export type AccountStorageOwner = string;

/** Names what the key store holds for one account alone. */
export type AccountScopedKey = string;

/** The id in that form, or null. */
export function normaliseAccountStorageOwner(value: unknown): AccountStorageOwner | null {
  const owner = String(value ?? '').trim();
  return /^[\w-]{1,128}$/.test(owner) ? owner : null;
}

export function accountScopedStorageKey(owner: unknown, name: string): AccountScopedKey | null {
  const safeOwner = normaliseAccountStorageOwner(owner);
  const safeName = name.trim();
  return safeOwner && /^[\w.-]{1,160}$/.test(safeName) ? `scarrowden.account.${safeOwner}.${safeName}` : null;
}

/** What the key store holds, with a failed read counted as nothing. */
export const readStored = (key: string): Promise<string | null> => secureStore.get(key).catch(() => null);

export async function currentAccountStorageOwner(): Promise<AccountStorageOwner | null> {
  return normaliseAccountStorageOwner(await readStored('user_id'));
}

/** Without a signed-in account there is no key: nothing per account is then read or written. */
export async function currentAccountScopedStorageKey(name: string): Promise<AccountScopedKey | null> {
  return accountScopedStorageKey(await currentAccountStorageOwner(), name);
}

/** The stored session token; a failed read and an emptied key count as signed out. */
export const readSessionToken = async () => (await readStored('api_token')) || null;
