import { apiJson } from '@/lib/api/client';
import { asObject, isObject } from '@/lib/api/read';
import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

const readKey = () => currentAccountScopedStorageKey('activities_private_by_default');

let choicesSoFar = 0;

/** What the settings have just saved counts at once, also for a walk that starts without signal. */
export async function rememberPrivateByDefault(isPrivate: boolean) {
  choicesSoFar += 1;
  const key = await readKey();
  if (key) await secureStore.set(key, String(isPrivate)).catch(() => {});
}

/**
 * Whether the user's new activities are private unless they say otherwise. Without an answer from the service
 * the account's last one counts, and private when there is none: a lost connection must not publish a walk.
 */
export async function getActivitiesPrivateByDefault(token: string | null | undefined): Promise<boolean> {
  if (!token) return false;
  // The account may change during the request, so the key is taken before.
  const key = await readKey();
  const askedAt = choicesSoFar;
  try {
    // Asked for on the side, also on the hill: a refusal must not end the session there.
    const options = { token, timeoutMs: 8000, redirectOnUnauthorized: false };
    const settings = await apiJson('/account/settings', options);
    // A late answer mustn't undo what has been saved since.
    if (!isObject(settings) || askedAt !== choicesSoFar) throw new Error('No settings that still hold.');
    const isPrivate = asObject(settings.visibility).activitiesPrivateByDefault === true;
    if (key) await secureStore.set(key, String(isPrivate)).catch(() => {});
    return isPrivate;
  } catch {
    return key === null || (await readStored(key)) !== 'false';
  }
}
