import { isCustomerSafeErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { requestAsUser } from '@/lib/session/asUser';
import { handleGoogleAuth } from '@/lib/session/google';
import { confirmSignOut, signOutWithoutAsking } from '@/lib/session/signOut';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import type { AccountSettings } from './accountSettings';
import { signOutAfterSessionEnd } from './signOutAfterSessionEnd';

/** How the user confirms their identity before the deletion. Null without a password or Google. */
export type IdentityProof = 'password' | 'google' | null;

export const identityProofFor = ({ hasPassword, authProviders }: AccountSettings): IdentityProof =>
  hasPassword ? 'password' : authProviders.includes('google') ? 'google' : null;

/** Signs in with Google again. "other" means that the user is now signed in to a different account. */
export async function verifyWithGoogle(): Promise<'same' | 'other' | { error?: string }> {
  const before = await readStored('user_id');
  const { success, error } = await handleGoogleAuth(null, { navigate: false });
  if (!success) return { error };
  const isSame = before && before === (await readStored('user_id')) && (await readSessionToken());
  return isSame ? 'same' : 'other';
}

/**
 * Asks the service to delete the account, and signs this phone out. Resolves to null once that is done or if
 * the user cancels, otherwise to the service's reason for refusing.
 */
export async function deleteAccount(password?: string) {
  if (!(await confirmSignOut())) return null;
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
  await signOutAfterSessionEnd(token, () => signOutWithoutAsking(token), {
    title: 'Deletion scheduled',
    message: shown(message, 'Your account is hidden and scheduled for permanent removal after 30 days.'),
  });
  return null;
}
