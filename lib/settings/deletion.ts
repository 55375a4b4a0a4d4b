import { isCustomerSafeErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { requestAsUser } from '@/lib/session/asUser';
import { handleGoogleAuth } from '@/lib/session/google';
import { maySignOut, signOutHere } from '@/lib/session/signOut';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import type { AccountSettings } from './accountSettings';
import { leaveSession } from './leaveSession';

/** How somebody proves who they are: with what they sign in with. */
export type Proof = 'password' | 'google' | null;

export const proofOf = ({ hasPassword, authProviders }: AccountSettings): Proof =>
  hasPassword ? 'password' : authProviders.includes('google') ? 'google' : null;

/** Signs in with Google afresh. "other" when that was another account, which is then the one signed in. */
export async function verifyWithGoogle(): Promise<'same' | 'other' | { error?: string }> {
  const before = await readStored('user_id');
  const { success, error } = await handleGoogleAuth(null, { navigate: false });
  if (!success) return { error };
  const isSame = before && before === (await readStored('user_id')) && (await readSessionToken());
  return isSame ? 'same' : 'other';
}

/**
 * Null once the account is on its way out and this phone signed out, or when the user would rather stay; else what the
 * service had against it.
 */
export async function deleteAccount(password?: string) {
  if (!(await maySignOut())) return null;
  const token = await readSessionToken();
  const reply = await requestAsUser('/account/delete', {
    ...jsonBody({ confirm: 'DELETE MY ACCOUNT', ...(password !== undefined && { password }) }, 'DELETE'),
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  const { code, error, message } = asObject(await reply.json().catch(() => null));
  const shown = (text: unknown, fallback: string) =>
    isCustomerSafeErrorMessage(text) ? text.trim() : fallback;
  if (!reply.ok) {
    return {
      error: shown(error, 'We could not schedule account deletion. Please try again.'),
      isUnproven: code === 'MOBILE_REAUTH_REQUIRED',
    };
  }
  await leaveSession(token, () => signOutHere(token), {
    title: 'Deletion scheduled',
    message: shown(message, 'Your account is hidden and scheduled for permanent removal after 30 days.'),
  });
  return null;
}
