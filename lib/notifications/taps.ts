import type { JsonObject } from '@/lib/api/read';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { notifications } from '@/platform/notifications';
import type { NotificationTap } from '@/platform/notifications.types';
import { normaliseNativeNotificationDestination } from './destinations';

/**
 * The tap that opened the app, or null. Ask once at the start and hand the answer to whoever needs it: following a
 * tap clears the phone's record of it.
 */
export async function readOpeningTap(): Promise<NotificationTap | null> {
  const tap = await notifications.lastTap().catch(() => null);
  return tap && Object.keys(tap.data).length > 0 ? tap : null;
}

/** Opens what the notification is about, or the sign-in screen with the way there. */
export async function navigateFromNotificationData(data: JsonObject, title: string | null): Promise<void> {
  const destination = normaliseNativeNotificationDestination(data, title);
  if (!destination) return;
  if (await readSessionToken()) navigation.push(destination);
  else openSignIn(normaliseAuthReturnRoute(destination));
}

export function handleNotificationResponse({ data, title }: NotificationTap) {
  void navigateFromNotificationData(data, title);
  notifications.forgetLastTap().catch(() => {});
}

// Nobody taps the same notification twice in this time and expects more than one screen.
const START_MS = 3000;

/**
 * Follows the tap that opened the app and every later one. Phones report the first of them a second time to whoever
 * listens; a later tap counts even when its notification has the name of an earlier one. Returns the operation that
 * ends the following.
 */
export function followNotificationTaps(openingTap: Promise<NotificationTap | null>): () => void {
  const startedAt = Date.now();
  const seenAtStart = new Set<string>();
  let isFollowing = true;

  function follow(tap: NotificationTap | null) {
    if (!tap || !isFollowing) return;
    if (Date.now() - startedAt < START_MS) {
      if (seenAtStart.has(tap.key)) return;
      seenAtStart.add(tap.key);
    }
    handleNotificationResponse(tap);
  }

  const stopListening = notifications.onTap(follow);
  void openingTap.then(follow);
  return () => {
    isFollowing = false;
    stopListening();
  };
}
