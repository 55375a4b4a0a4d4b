import { apiJson } from '@/lib/api/client';
import { asObject, isObject } from '@/lib/api/read';
import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

const readKey = () => currentAccountScopedStorageKey('activities_private_by_default');

let choicesSoFar = 0;

/** Stores a changed setting on the phone at once, for walks that start without signal. */
export async function rememberPrivateByDefault(isPrivate: boolean) {
  choicesSoFar += 1;
  const key = await readKey();
  if (key) await secureStore.set(key, String(isPrivate)).catch(() => {});
}

/**
 * Whether the user's new activities are private by default. If the service doesn't answer, the last known
 * setting counts. Without one they are private: a lost connection, or a token that the phone couldn't read,
 * must not publish a walk.
 */
export async function getActivitiesPrivateByDefault(token: string | null | undefined): Promise<boolean> {
  if (!token) return true;
  // Get the key before the request: the account may change while it runs.
  const key = await readKey();
  const askedAt = choicesSoFar;
  try {
    // This runs in the background, perhaps during a walk, when a 401 must not end the session.
    const options = { token, timeoutMs: 8000, redirectOnUnauthorized: false };
    const settings = await apiJson('/account/settings', options);
    // A late answer must not overwrite a setting that was saved after the request began.
    if (!isObject(settings) || askedAt !== choicesSoFar) throw new Error('No settings that still hold.');
    const isPrivate = asObject(settings.visibility).activitiesPrivateByDefault === true;
    if (key) await secureStore.set(key, String(isPrivate)).catch(() => {});
    return isPrivate;
  } catch {
    return key === null || (await readStored(key)) !== 'false';
  }
}
