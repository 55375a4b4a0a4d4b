import { type ApiReply, isCustomerSafeErrorMessage } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';

/** What the service says of a success, when it is fit to show. */
export async function messageOr(reply: ApiReply, fallback: string): Promise<string> {
  const { message } = asObject(await reply.json().catch(() => null));
  return isCustomerSafeErrorMessage(message) ? message.trim() : fallback;
}

/**
 * Signs the phone out after the service has ended the session as the user wished. If the phone can't forget the
 * session, it says so apart from what the service has done. Somebody who has signed in meanwhile stays signed in.
 */
export async function leaveSession(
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
      'Could not sign out here',
      'This phone could not forget the old session. Restart the app and sign in again.',
    );
  }
}
