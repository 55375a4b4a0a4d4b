import { parseUrl } from '@/lib/api/address';
import type { RecoveryStatus } from '@/lib/recording/types';
import { appLinkRoute, signInRoute } from './returnRoutes';

/** The first screen, unless a link or a notification opened the app. An unfinished recording comes first. */
export const authenticatedLaunchRoute = (recovery: RecoveryStatus): string =>
  recovery === 'none' ? '/(tabs)/' : '/record';

/** The route for a link that brings Google's answer to a sign-in; null for any other link. */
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
  /** Looks for an unfinished recording. Called only if needed, so that a link doesn't have to wait for it. */
  recovery: () => Promise<RecoveryStatus>;
}

/** The route to open instead of the start screen. Null if that stays, or if something else opens a screen. */
export async function launchRoute({ token, link, openedByNotification, recovery }: Launch) {
  if (googleCallbackRoute(link)) return null;
  const route = appLinkRoute(link);
  if (!token) return route && signInRoute(route);
  if (route || openedByNotification) return route;
  const status = await recovery();
  // Without an unfinished recording, the tabs stay. The user may have pressed one of them already.
  return status === 'none' ? null : authenticatedLaunchRoute(status);
}

/**
 * The route for a link that opens the app. Any web page can send such a link, so only known routes are
 * accepted. A refused link works like the app's icon: it starts the app, or brings it to the front as it was.
 */
export function arrivingLinkRoute(link: string, isOpeningApp: boolean): string | null {
  return googleCallbackRoute(link) ?? appLinkRoute(link) ?? (isOpeningApp ? '/' : null);
}
