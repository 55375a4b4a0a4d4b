import { arrivingLinkRoute } from '@/lib/navigation/launch';
import { authSession } from '@/platform/authSession';
import { navigation } from '@/platform/navigation';

/** Every link that the phone hands to the app comes through here before the router sees it. */
export async function redirectSystemPath({ path, initial }: { path: string; initial: boolean }) {
  if (await authSession.passOn(path)) return null;
  const route = arrivingLinkRoute(path, initial);
  if (initial || !route) return route;
  // If the router opened the route, it would go back to an open page of the same kind. That closes the pages
  // above it, without asking about unsaved changes.
  navigation.push(route);
  return null;
}
