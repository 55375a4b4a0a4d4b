import { parseUrl } from '@/lib/api/address';
import type { RecoveryStatus } from '@/lib/recording/types';
import { appLinkRoute, signInRoute } from './returnRoutes';

/** Where the app opens when nothing else decides: an unfinished recording comes first. */
export const authenticatedLaunchRoute = (recovery: RecoveryStatus): string =>
  recovery === 'none' ? '/(tabs)/' : '/record';

/** The answer to a Google sign-in goes straight to the screen that waits for it. */
function googleCallbackRoute(link: string | null): string | null {
  const address = link === null ? null : parseUrl(link);
  if (address?.protocol !== 'scarrowdenapp:') return null;
  const path = address.hostname + address.pathname;
  return /^\/*auth\/google\/?$/.test(path) ? `/auth/google${address.search}` : null;
}

interface Launch {
  token: string | null;
  /** The link that opened the app. */
  link: string | null;
  openedByNotification: boolean;
  /** Asked only when it decides: no link waits for the recording. */
  recovery: () => Promise<RecoveryStatus>;
  /** Whether another screen has been opened since. */
  hasGoneOn: () => boolean;
}

/** The route that takes the start screen's place, or null when that one stays or something else decides. */
export async function launchRoute({ token, link, openedByNotification, recovery, hasGoneOn }: Launch) {
  if (googleCallbackRoute(link)) return null;
  const route = appLinkRoute(link);
  if (!token) return route && signInRoute(route);
  if (route || openedByNotification) return route;
  const status = await recovery();
  // The tabs are there already. If the user has pressed one meanwhile, it stays open.
  return status === 'none' || hasGoneOn() ? null : authenticatedLaunchRoute(status);
}

/**
 * Where a link leads that the phone hands to the app: web pages can send any link. A refused one does what the
 * app's icon does: it opens the app at its start, or brings it to the front as it was.
 */
export function arrivingLinkRoute(link: string, isOpeningApp: boolean): string | null {
  return googleCallbackRoute(link) ?? appLinkRoute(link) ?? (isOpeningApp ? '/' : null);
}
