import type { JsonObject } from '@/lib/api/read';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { notifications } from '@/platform/notifications';
import type { NotificationTap } from '@/platform/notifications.types';
import { secureStore } from '@/platform/secureStore';
import { normaliseNativeNotificationDestination } from './destinations';

const OPENING_TAP = 'scarrowden_opening_tap';

/**
 * True for a tap that has opened the app before. When Android closes the app and starts it again later, it reports
 * that tap once more.
 */
const isOld = async ({ key }: NotificationTap) => key === (await readStored(OPENING_TAP));

/**
 * The tap on a notification that opened the app, or null. Call this once at the start and share the result,
 * because following a tap clears the phone's record of it.
 */
export async function readOpeningTap(): Promise<NotificationTap | null> {
  const tap = await notifications.lastTap().catch(() => null);
  return tap && Object.keys(tap.data).length > 0 && !(await isOld(tap)) ? tap : null;
}

/**
 * Opens the page that the notification is about. A signed-out user has to sign in first and then gets there.
 */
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

// For this long after the start, a second report of the same tap is ignored. Nobody taps a notification twice
// in this time and expects two screens.
const START_MS = 3000;

/**
 * Opens the page for the tap that started the app, and for every later tap. The phone reports the first tap
 * twice, so repeated keys are ignored, but only at the start: an ongoing notification stays when it is tapped, and
 * can be tapped again later. Returns a function that stops this.
 */
export function handleNotificationTaps(openingTap: Promise<NotificationTap | null>): () => void {
  const startedAt = Date.now();
  const seenAtStart = new Set<string>();
  let isFollowing = true;

  async function follow(tap: NotificationTap | null) {
    if (!tap) return;
    if (Date.now() - startedAt < START_MS) {
      if (seenAtStart.has(tap.key)) return;
      seenAtStart.add(tap.key);
      // `readOpeningTap` must look up the old tap before this stores the new one.
      await openingTap;
      if (await isOld(tap)) return;
      secureStore.set(OPENING_TAP, tap.key).catch(() => {});
    }
    if (isFollowing) handleNotificationResponse(tap);
  }

  const stopListening = notifications.onTap(follow);
  void openingTap.then(follow);
  return () => {
    isFollowing = false;
    stopListening();
  };
}
