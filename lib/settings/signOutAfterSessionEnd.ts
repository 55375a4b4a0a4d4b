import { type ApiReply, isCustomerSafeErrorMessage } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';

/** The service's message after a success, or the fallback if that message isn't fit for users. */
export async function messageOr(reply: ApiReply, fallback: string): Promise<string> {
  const { message } = asObject(await reply.json().catch(() => null));
  return isCustomerSafeErrorMessage(message) ? message.trim() : fallback;
}

/**
 * Signs this phone out after the service has ended the session. If the phone can't delete the session, a
 * separate alert says so. Does nothing if somebody has signed in again in the meantime.
 */
export async function signOutAfterSessionEnd(
  token: string | null,
  signOut: () => Promise<void>,
  granted?: { title: string; message: string },
) {
  if ((await readSessionToken()) !== token) return;
  const hasLeft = await signOut().then(
    () => true,
    () => false,
  );
  if (granted) await dialog.tell(granted.title, granted.message);
  if (!hasLeft) {
    await dialog.tell(
      'Could not sign out on this phone',
      'Your old session is still stored here. Restart Scarrowden and sign in again.',
    );
  }
}
