import { secureStore } from '@/platform/secureStore';

/** The signed-in user's id in the form that may name keys, files and folders, or null. */
export function normaliseAccountStorageOwner(value: unknown): string | null {
  const owner = String(value ?? '').trim();
  return /^[\w-]{1,128}$/.test(owner) ? owner : null;
}

export function accountScopedStorageKey(owner: unknown, name: string): string | null {
  const safeOwner = normaliseAccountStorageOwner(owner);
  const safeName = name.trim();
  return safeOwner && /^[\w.-]{1,160}$/.test(safeName) ? `scarrowden.account.${safeOwner}.${safeName}` : null;
}

/** What the key store holds, with a failed read counted as nothing. */
export const readStored = (key: string): Promise<string | null> => secureStore.get(key).catch(() => null);

export async function currentAccountStorageOwner(): Promise<string | null> {
  return normaliseAccountStorageOwner(await readStored('user_id'));
}

/** Without a signed-in account there is no key: nothing per account is then read or written. */
export async function currentAccountScopedStorageKey(name: string): Promise<string | null> {
  return accountScopedStorageKey(await currentAccountStorageOwner(), name);
}

/** The stored session token; a failed read and an emptied key count as signed out. */
export const readSessionToken = async () => (await readStored('api_token')) || null;
