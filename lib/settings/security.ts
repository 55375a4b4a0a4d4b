import { jsonBody } from '@/lib/api/client';
import { requestAsUser } from '@/lib/session/asUser';
import { confirmSignOut, signOutWithoutAsking } from '@/lib/session/signOut';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { messageOr, signOutAfterSessionEnd } from './signOutAfterSessionEnd';

/** Changes the password. This signs out all phones, including this one. */
export async function changePassword(currentPassword: string, newPassword: string) {
  if (!(await confirmSignOut())) return;
  const token = await readSessionToken();
  const reply = await requestAsUser(
    '/account/change-password',
    jsonBody({ currentPassword, newPassword }, 'PATCH'),
  );
  const message = await messageOr(reply, 'For safety, sign in again with your new password.');
  await signOutAfterSessionEnd(token, signOutWithoutAsking, { title: 'Password changed', message });
}

export async function signOutEverywhere() {
  if (!(await confirmSignOut())) return;
  const token = await readSessionToken();
  await requestAsUser('/account/sign-out-all', { method: 'POST' });
  await signOutAfterSessionEnd(token, signOutWithoutAsking);
}

/** Resolves to a message for the user. */
export async function mailPasswordLink() {
  const reply = await requestAsUser('/account/reset-password', { method: 'POST' });
  return messageOr(reply, 'Check your inbox for the secure password link.');
}
